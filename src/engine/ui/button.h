// A clickable component. Its controller "button" has the pages 0 up, 1 down or selected, 2 grayed, 3 selected + grayed.
#pragma once

#include "base/names.h"
#include "engine/ui/component.h"

namespace ui {

ENUM(ButtonKind, Common, Check, Radio)  // a check toggles; a radio stays selected until another one is

class Button : public Component {
public:
    Button();

    ButtonKind kind = ButtonKind::Common;
    std::string sound;  // played on a tap; empty for the stage's default sound

    static Button* Around(Object* part);  // the button that contains the part, or null

    bool Selected() const { return mSelected; }
    void SetSelected(bool selected);  // without onChanged, which only the deselected radio button raises
    Event<> onChanged;                // raised before the click that selects the button

    // Selects the radio button exactly while the controller of its parent shows this page.
    void TieToPage(Controller* controller, int page);
    // Acts like a tap; with the look, the button is also shown going down and up.
    void FireClick(bool withLook = false);

    // Those of the children "title" and "icon".
    const std::string& GetText() const override;
    void SetText(const std::string& text) override;
    const std::string& GetIcon() const override;
    void SetIcon(const std::string& url) override;
    Color GetColor() const override;  // the title's
    void SetColor(const Color& color) override;

    void SetGrayed(bool grayed) override;
    void BindMembers() override;
    void BeforeClick() override;

private:
    void FollowPage();
    void ShowState();
    void SetDown(bool down);
    void OnTouchBegin(EventContext& context);
    void OnTouchMove(EventContext& context);
    void Select(bool selected);

    Controller* mStates = nullptr;
    Controller* mController = nullptr;  // of a radio button
    int mPage = 0;
    bool mSelected = false, mDown = false;
};

}  // namespace ui
