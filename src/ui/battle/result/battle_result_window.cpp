#include "ui/battle/result/battle_result_window.h"

#include "engine/ui/stage.h"
#include "ui/battle/battle_window.h"
#include "ui/framework/ui_window_manager.h"

void UIBattleResultWindow::OnShow() {
    UIWindow::OnShow();
    // TODO(FleetBossDataManager): FleetService::TryNotifyServerToCheckOnlineTime.
    ui::Stage::Instance().SetMultiTouch(false);
}

void UIBattleResultWindow::LeaveForGood(const Callback<void()>& way) {
    if (auto* hud = UIWindowManager::Instance().GetWindow<UIBattleWindow>()) hud->SetShouldDestroyOnHide(true);
    way();
}
