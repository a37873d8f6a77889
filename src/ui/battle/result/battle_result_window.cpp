#include "ui/battle/result/battle_result_window.h"

#include "engine/ui/stage.h"

void UIBattleResultWindow::OnShow() {
    UIWindow::OnShow();
    // TODO(FleetService): TryNotifyServerToCheckOnlineTime.
    ui::Stage::Instance().SetMultiTouch(false);
}

void UIBattleResultWindow::LeaveForGood(const Callback<void()>& way) {
    // TODO(UIBattleWindow): if there is one, SetShouldDestroyOnHide(true).
    way();
}
