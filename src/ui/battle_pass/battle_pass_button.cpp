/*
 * Opens the task window on its battle pass tab when the button is clicked, and decides when the
 * tab's red point shows. The red point keeps no state of its own. Two events of the pass service,
 * new points and a claimed reward, make it refresh.
 */
#include "ui/battle_pass/battle_pass_button.h"

#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Button_BattlePass.h"
#include "ui/tasks/task_window.h"

UIBattlePassEventButtonView::UIBattlePassEventButtonView() = default;

void UIBattlePassEventButtonView::Init() {
    mMain->onClick.Add(this, [] {
        const auto onShown = Unguarded([](UITaskWindow* tasks) {
            if (tasks) tasks->SetBattlePassTab();
        });
        UIWindowManager::Instance().NavToShowWindow<UITaskWindow>(onShown);
    });
}

bool BattlePassTabRedPointController::GetVisible() {
    return Service<BattlePassService>().IsExistBattlePassRewardNotReceive();
}

void BattlePassTabRedPointController::OnRegister() {
    auto& service = Service<BattlePassService>();
    service.OnUpdateBattlePassActivityPointsNtf.Add(this, &BattlePassTabRedPointController::Refresh);
    // The lambda drops the event's arguments, which Refresh doesn't need. It is added under
    // `this`, so Remove(this) in OnRemove finds it too.
    service.OnTakeActivityBattlePassPointAwardAckMsgRsp.Add(this, [this](auto, int) { Refresh(); });
}

void BattlePassTabRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<BattlePassService>().OnUpdateBattlePassActivityPointsNtf.Remove(this);
    Service<BattlePassService>().OnTakeActivityBattlePassPointAwardAckMsgRsp.Remove(this);
}
