// The result of a raid: the statistics of both teams, then the player's rank and loot. Also sends the battle's report.
#pragma once

#include "ui/battle/result/battle_result_window.h"

class PvpRaidBattleInfo;
struct raid_rank_info_raw;

namespace battle {
class UI_Battle_Result_Raid;
}

class UIRaidBattleResultWindow : public WindowOf<battle::UI_Battle_Result_Raid, UIBattleResultWindow> {
public:
    void OnContinueClick();
    void OnBackClick();

private:
    void Init() override;
    void OnShow() override;
    void InitializeBattleResult();
    void ShowRank();
    void ShowCaptains();
    void OnFinishAckMsg();
    void ShowRewardItems();

    std::shared_ptr<PvpRaidBattleInfo> mPvpRaidBattleInfo;
    const raid_rank_info_raw* mBeforeRankInfoRaw = nullptr;
};
