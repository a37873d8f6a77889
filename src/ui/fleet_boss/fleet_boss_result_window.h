// The result of a battle against the fleet's boss.
#pragma once

#include "items/common_item_data.h"
#include "ui/battle/result/battle_result_window.h"

// Forward declarations are enough for these types, because the window names them only through
// references and pointers.
class FleetBossBattleInfo;
struct FleetBossDifficultyData;

namespace battle {
class UI_Battle_Result_FleetBoss;
}

namespace protocol {
class ChallengeFleetBossStartAckMsg;
}

// Its members are private, so the overrides are reached through the base classes.
class UIFleetBossBattleResultWindow : public WindowOf<battle::UI_Battle_Result_FleetBoss, UIBattleResultWindow> {
private:
    void Init() override;
    void OnShow() override;
    void OnDestroy() override;
    void InitializeBattleResult();
    void InitShipCard(const FleetBossBattleInfo& battle);
    // Takes the arguments that listeners of OnFleetBossBattleStartRspListener get.
    void OnBattleStartReplayRsp(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                const FleetBossDifficultyData* boss);

    // --- The currency for attacks
    void UpdateCostRes();
    void OnTimerUpdate();
    void ShowSupplyWindow();
    void OnItemClick(ui::EventContext& context);

    // Shared ownership keeps the item data alive while this window holds it.
    std::shared_ptr<CommonItemData> mCostRes;
};
