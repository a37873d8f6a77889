// Base class of small windows that appear next to a touched object and close with the next touch.
#pragma once

#include "engine/ui/event_context.h"
#include "ui/framework/ui_window.h"

class UIToastWindowBase : public UIWindow {
public:
    using UIWindow::UIWindow;

    void OnClickDeviceBackButton() override;  // closes the window, like a touch outside

protected:
    void OnShow() override;
    void OnHide() override;
    virtual void RegisterBlankClick();
    virtual void UnregisterBlankClick();
    virtual void OnBlankClicked(ui::EventContext& context);
};

// Touches on the tip's panel don't close it.
class UIPlacedTipWindow : public UIToastWindowBase {
public:
    using UIToastWindowBase::UIToastWindowBase;

    // Aligns two points: the first number of each pair is the position on the target, the second on the panel, from 0
    // to 1. The panel stays within the screen.
    void SetPosition(const ui::Object& target, const Vector2& horizontalAlign, const Vector2& verticalAlign);

protected:
    void SetPanel(ui::Object* panel) { mPlacedPanel = panel; }
    void OnBlankClicked(ui::EventContext& context) override;

private:
    ui::Object* mPlacedPanel = nullptr;
};
