// The base of small windows that stand next to what the player has touched, and close with the next touch.
#pragma once

#include "engine/ui/event_context.h"
#include "ui/framework/ui_window.h"

class UIToastWindowBase : public UIWindow {
public:
    using UIWindow::UIWindow;

    void OnClickDeviceBackButton() override;  // as a touch beside it

protected:
    void OnShow() override;
    void OnHide() override;
    virtual void RegisterBlankClick();
    virtual void UnregisterBlankClick();
    virtual void OnBlankClicked(ui::EventContext& context);
};

// One whose panel is put beside its target. A touch on the panel leaves it open.
class UIPlacedTipWindow : public UIToastWindowBase {
public:
    using UIToastWindowBase::UIToastWindowBase;

    // The first number of each pair is a place on the target, the second one on the panel, from 0 to 1: they meet
    // there, as far as the screen allows.
    void SetPosition(const ui::Object& target, const Vector2& horizontalAlign, const Vector2& verticalAlign);

protected:
    void SetPanel(ui::Object* panel) { mPlacedPanel = panel; }
    void OnBlankClicked(ui::EventContext& context) override;

private:
    ui::Object* mPlacedPanel = nullptr;
};
