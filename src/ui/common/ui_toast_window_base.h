// The base of small windows that stand next to what the player has touched, and close with the next touch.
#pragma once

#include "engine/ui/event_context.h"
#include "ui/framework/ui_window.h"

class UIToastWindowBase : public UIWindow {
public:
    using UIWindow::UIWindow;

protected:
    void OnShow() override;
    void OnHide() override;
    virtual void RegisterBlankClick();
    virtual void UnregisterBlankClick();
    virtual void OnBlankClicked(ui::EventContext& context);
};
