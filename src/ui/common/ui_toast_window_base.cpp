#include "ui/common/ui_toast_window_base.h"

#include "engine/ui/stage.h"

void UIToastWindowBase::OnShow() {
    UIWindow::OnShow();
    RegisterBlankClick();
}

void UIToastWindowBase::OnHide() {
    UIWindow::OnHide();
    UnregisterBlankClick();
}

void UIToastWindowBase::RegisterBlankClick() {
    ui::Stage::Instance().onTouchBegin.Add(this, &UIToastWindowBase::OnBlankClicked);
}

void UIToastWindowBase::UnregisterBlankClick() { ui::Stage::Instance().onTouchBegin.Remove(this); }

void UIToastWindowBase::OnBlankClicked(ui::EventContext&) { Hide(); }
