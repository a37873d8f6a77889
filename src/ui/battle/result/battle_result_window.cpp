/*
 * Gives result windows their shared behaviour: a call to the server on each show, greying of
 * buttons once a mode has closed, and exits that also give up the battle window.
 */
#include "ui/battle/result/battle_result_window.h"

#include "engine/ui/touches.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_window.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/framework/ui_window_manager.h"

void UIBattleResultWindow::OnShow() {
    UIWindow::OnShow();
    Service<FleetService>().TryNotifyServerToCheckOnlineTime();
    ui::Touches::Instance().SetSeveral(false);
}

void UIBattleResultWindow::GreyOnceModeHasClosed(std::initializer_list<common::UI_Button_BattleWithValue*> ways) {
    if (!UIBattleWindow::TextOfEnd()) return;
    for (common::UI_Button_BattleWithValue* way : ways) way->SetExtraEnough(false);
}

// The mark on the battle window comes before the callback, because it only matters when that
// window hides, which `way` may bring about.
void UIBattleResultWindow::LeaveForGood(const Callback<void()>& way) {
    if (auto* hud = UIWindowManager::Instance().GetWindow<UIBattleWindow>()) hud->SetShouldDestroyOnHide(true);
    way();
}
