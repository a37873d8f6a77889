// The result of a battle, and the server's rewards.
#pragma once

#include <optional>
#include <vector>

#include "battle/rules/battle_ship_data.h"
#include "items/item_list.h"
#include "protocol/battle/battle_team.pb.h"

struct BattleResultBase {
    virtual ~BattleResultBase() = default;

    bool IsBattleEnd = false;
    bool IsPlayerVictory = false, IsPlayerSurrendered = false, IsTimeout = false;
    bool IsReportLost = false;  // the server has refused the report or not answered, so there are no rewards
    float BattleTime = 0;       // seconds of real time, not of game time
    int BattleTurnCount = 0;
    int PlayerSurvivalShipCount = 0;
    std::optional<protocol::BattleDropsShowInfo> BattleRewardsInfo;  // from the server's answer to the battle report

    // Gets the rewards as items for the result windows. Returns false if there are no items to show.
    bool TryCollectDropItems(protocol::BattleModeType modeType, bool isPlayerWin, bool isMultiBattle,
                             CommonItemList& itemDataList, std::vector<protocol::CrewInfo>& autoSellCrews,
                             CommonItemList& firstWinRewards) const;

private:
    bool TryCollectDoomTowerDropItems(bool isPlayerWin, CommonItemList& itemDataList) const;
};

struct PveBattleResult : BattleResultBase {
    std::vector<CampaignEnemyShipInfo> KilledNpcList;  // contains revived ships twice if they were sunk again
    int StarCount = 0;

    int KilledEnemyCount() const { return static_cast<int>(KilledNpcList.size()); }
};

struct FleetBossPveBattleResult : PveBattleResult {};
struct PvpRaidBattleResult : BattleResultBase {};
struct FleetSiegeBattleResult : BattleResultBase {};
