#include "ui/battle_pass/battle_pass_button.h"

#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "ui/battle_pass/battle_pass_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Button_BattlePass.h"

UIBattlePassEventButtonView::UIBattlePassEventButtonView() = default;

void UIBattlePassEventButtonView::Init() {
    mMain->onClick.Add(this, [] {
        // TODO(UITaskWindow): navigate to it, and SetBattlePassTab; that lists the passes.
        const auto& passes = Service<BattlePassService>().BattlePassActivityModelList();
        if (!passes.empty()) UIWindowManager::Instance().NavToShowWindow<UIBattlePassWindow>(passes.front().activityId);
    });
}

bool BattlePassTabRedPointController::GetVisible() {
    return Service<BattlePassService>().IsExistBattlePassRewardNotReceive();
}

void BattlePassTabRedPointController::OnRegister() {
    auto& service = Service<BattlePassService>();
    service.OnUpdateBattlePassActivityPointsNtf.Add(this, &BattlePassTabRedPointController::Refresh);
    service.OnTakeActivityBattlePassPointAwardAckMsgRsp.Add(this, [this](auto, int) { Refresh(); });
}

void BattlePassTabRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<BattlePassService>().OnUpdateBattlePassActivityPointsNtf.Remove(this);
    Service<BattlePassService>().OnTakeActivityBattlePassPointAwardAckMsgRsp.Remove(this);
}
