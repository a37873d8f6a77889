// A component that is tapped. Its controller "button" shows the state: page 0 up, 1 down or selected, 2 grayed, 3
// selected and grayed.
#pragma once

#include "base/names.h"
#include "engine/ui/component.h"

namespace ui {

ENUM(ButtonKind, Common, Check, Radio)  // a check stays down; a radio until another one is

class Button : public Component {
public:
    Button();

    ButtonKind kind = ButtonKind::Common;
    std::string sound;  // played on a tap; empty for the stage's default one

    static Button* Around(Object* part);  // null when it belongs to none

    bool Selected() const { return mSelected; }
    void SetSelected(bool selected);  // no onChanged for this button; the radio button that loses it hears one
    Event<> onChanged;                // before the click that selected it is heard

    // The radio button is selected exactly while its parent's controller shows this page.
    void TieToPage(Controller* controller, int page);
    // As if it was tapped; with the look, it is seen going down and up.
    void FireClick(bool withLook = false);

    // Its child "title", and its child "icon".
    const std::string& GetText() const override;
    void SetText(const std::string& text) override;
    const std::string& GetIcon() const override;
    void SetIcon(const std::string& url) override;
    Color GetColor() const override;  // of the title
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
