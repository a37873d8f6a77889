// Statistics about the ships of both sides, updated at the end of each wave, for the result window and the server.
#pragma once

#include <map>
#include <vector>

#include "battle/records/ship_damage_record.h"

class BattleInfoBase;

namespace protocol {
enum BattleModeType : int;
}

struct BattleRecordShipSkillInfo {
    int SkillInfoId = 0, SkillLevel = 0, SkillUseCount = 0;
};

// Data of a ship at its first appearance in the battle.
struct BattleStatisticsShipInfo {
    explicit BattleStatisticsShipInfo(const ShipObject& ship);

    bool IsPveEnemy;
    int InBattleId, SlotIndex;
    int ShipId;  // row id in ship_info
    int ShipLevel, ShipRank;
    bool IsShipLevelMax, IsShipRankMax;
    std::vector<BattleRecordShipSkillInfo> SkillInfoList;  // without duplicates
};

struct BattleStatisticsShipRecord {
    BattleStatisticsShipInfo ShipInfo;
    BattleStatisticsShipDamageRecord ShipDamageInfo;
};

struct BattleStatisticsInfo {
    struct RoundInfo {
        int RoundIndex, TotalTurnCount;
    };
    using TeamRecords = std::map<int, BattleStatisticsShipRecord>;  // key: index of the ship in the battle

    protocol::BattleModeType BattleMode{};
    float BattleTime = 0;
    bool IsAlwaysAutoPlay = true;  // false once the player has tapped a target
    std::vector<RoundInfo> RoundInfoList;
    TeamRecords PlayerTeamRecords, EnemyTeamRecords;  // including ships of earlier waves

    int TotalTurnCount() const;
    void UpdateBattleRound(int roundIndex, int totalTurnCount, float totalBattleTime);
    void UpdateShipStatistics(ShipObject& ship);
    BattleStatisticsShipDamageRecord GetPlayerShipBattleStatistics() const { return SumOf(PlayerTeamRecords); }
    BattleStatisticsShipDamageRecord GetEnemyShipBattleStatistics() const { return SumOf(EnemyTeamRecords); }

private:
    static BattleStatisticsShipDamageRecord SumOf(const TeamRecords& records);
};

class BattleStatistics {
public:
    explicit BattleStatistics(protocol::BattleModeType mode) { mBattleStatisticsInfo.BattleMode = mode; }

    BattleStatisticsInfo& BattleStatisticsInfoInfo() { return mBattleStatisticsInfo; }
    void CollectShipStatisticsForThisRound();

    protocol::BattleStatisticsNtfMsg GetPlayerBattleStatisticsMsg(const BattleInfoBase& lastBattleInfo) const;
    protocol::BattleStatisticsNtfMsg GetEnemyBattleStatisticsMsg() const;

private:
    BattleStatisticsInfo mBattleStatisticsInfo;
};
