/*
 * Shows a ship's blessing in a toast window by hosting a blessing info view. Init creates that
 * view and forwards its confirm event to the window's own callback, SetData passes the ship on,
 * and a click outside the panel hides the window.
 */
#include "ui/hangar/blessings/blessing_preview_window.h"

#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/blessings/blessing_info_view.h"
#include "ui/lobby/UI_BlessingInfoPreview.h"

void UIShipBlessingInfoPreviewWindow::Init() {
    UIWindow::Init();
    mShipBlessingInfoView = &UIViewManager::Instance().CreateView<UIShipBlessingInfoView>(mMain->m_SkillInfo);
    AddChild(*mShipBlessingInfoView, true);
    mShipBlessingInfoView->OnSkillSelectConfirm = Guard(this, [this] {
        // Must come before Hide, because OnHide clears this callback.
        OnSelectButtonClicked();
        Hide();
    });
}

void UIShipBlessingInfoPreviewWindow::OnHide() {
    UIToastWindowBase::OnHide();
    // Drops the caller's callback so that a later showing can't run it.
    OnSelectButtonClicked = nullptr;
}

void UIShipBlessingInfoPreviewWindow::SetData(const std::shared_ptr<ShipItemData>& ship, bool showButton) {
    using enum UIShipBlessingInfoView::UIType;
    mShipBlessingInfoView->SetData(ship, showButton ? JumpToBlessing : Preview);
}

void UIShipBlessingInfoPreviewWindow::OnBlankClicked(ui::EventContext& context) {
    if (!mMain->m_SkillInfo->Contains(context.position)) Hide();
}

WINDOW(UIShipBlessingInfoPreviewWindow)
