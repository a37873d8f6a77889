// What the ships of both sides have done in one battle, as of the end of its last wave: for the result windows, and
// summed up for the server.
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

// Who a ship was when it was first seen.
struct BattleStatisticsShipInfo {
    explicit BattleStatisticsShipInfo(const ShipObject& ship);

    bool IsPveEnemy;
    int InBattleId, SlotIndex;
    int ShipId;  // of its kind
    int ShipLevel, ShipRank;
    bool IsShipLevelMax, IsShipRankMax;
    std::vector<BattleRecordShipSkillInfo> SkillInfoList;  // each skill once
};

struct BattleStatisticsShipRecord {
    BattleStatisticsShipInfo ShipInfo;
    BattleStatisticsShipDamageRecord ShipDamageInfo;
};

struct BattleStatisticsInfo {
    struct RoundInfo {
        int RoundIndex, TotalTurnCount;
    };
    using TeamRecords = std::map<int, BattleStatisticsShipRecord>;  // by the ships' indexes in the battle

    protocol::BattleModeType BattleMode{};
    float BattleTime = 0;
    bool IsAlwaysAutoPlay = true;  // until the player taps a target
    std::vector<RoundInfo> RoundInfoList;
    TeamRecords PlayerTeamRecords, EnemyTeamRecords;  // the ships of earlier waves stay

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
    void CollectShipStatisticsForThisRound();  // of the running battle

    protocol::BattleStatisticsNtfMsg GetPlayerBattleStatisticsMsg(const BattleInfoBase& lastBattleInfo) const;
    protocol::BattleStatisticsNtfMsg GetEnemyBattleStatisticsMsg() const;  // only the counters

private:
    BattleStatisticsInfo mBattleStatisticsInfo;
};
