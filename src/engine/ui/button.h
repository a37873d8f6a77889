// A clickable component. Its controller "button" has the pages 0 up, 1 down or selected, 2 grayed, 3 selected + grayed.
#pragma once

#include "base/names.h"
#include "engine/ui/component.h"

namespace ui {

ENUM(ButtonKind, Common, Check, Radio)  // a tap toggles a Check; a Radio stays selected until another one is selected

class Button : public Component {
public:
    Button();

    ButtonKind kind = ButtonKind::Common;
    std::string sound;  // sound of a tap; empty for the stage's default sound

    static Button* Around(Object* part);  // the button that contains the part, or null

    bool Selected() const { return mSelected; }
    // Raises no event on this button; a radio button that gets deselected by it raises onChanged.
    void SetSelected(bool selected);
    Event<> onChanged;  // raised before the click that selects the button

    // Selects the radio button exactly while the controller of its parent shows this page.
    void TieToPage(Controller* controller, int page);
    // Acts like a tap; with the look, the button is also shown going down and up.
    void FireClick(bool withLook = false);

    // The text and the icon are those of the children "title" and "icon".
    const std::string& GetText() const override;
    void SetText(const std::string& text) override;
    const std::string& GetIcon() const override;
    void SetIcon(const std::string& url) override;
    Color GetColor() const override;  // returns the colour of the title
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
    Controller* mController = nullptr;  // controller that a radio button is tied to
    int mPage = 0;
    bool mSelected = false, mDown = false;
};

}  // namespace ui
