// A clickable component. The pages of its controller "button" define its look: 0 up, 1 down or selected, 2 grayed,
// 3 selected and grayed.
#pragma once

#include "base/names.h"
#include "engine/ui/component.h"

namespace ui {

ENUM(ButtonKind, Common, Check, Radio)  // a tap toggles a Check; a Radio stays selected until another is selected

class Button : public Component {
public:
    Button();

    ButtonKind kind = ButtonKind::Common;
    std::string sound;  // URL of the sound played by a click; empty: Stage::defaultClickSound

    static Button* Around(Object* part);  // the button that contains the part, or null

    bool Selected() const { return mSelected; }
    // Raises no event on this button, but a radio button deselected by it raises onChanged.
    void SetSelected(bool selected);
    // Raised when a click has changed Selected, before onClick, and when another page deselects the button.
    Event<> onChanged;

    // Selects the radio button while the controller shows this page, and deselects it on other pages.
    void TieToPage(Controller* controller, int page);
    // Acts like a tap. withLook also shows the button going down and up.
    void FireClick(bool withLook = false);

    const std::string& GetText() const override;
    void SetText(const std::string& text) override;
    const std::string& GetIcon() const override;
    void SetIcon(const std::string& url) override;
    Color GetColor() const override;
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
    Controller* mController = nullptr;
    int mPage = 0;
    bool mSelected = false, mDown = false;
};

}  // namespace ui
