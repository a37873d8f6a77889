// Statistics of a ship in a battle. Amounts are truncated to integers before they are added.
#pragma once

#include <cstdint>
#include <map>

#include "battle/rules/battle_types.h"

struct HealingResult;
struct SingleAttackResult;

namespace protocol {
class BattleStatisticsNtfMsg;
}

struct BattleStatisticsShipDamageRecord {
    uint32_t totalShotCount = 0, totalHitCount = 0, criticalCount = 0, missedCount = 0;
    uint32_t totalKilledCount = 0, totalRevivedCount = 0, totalBuffCasted = 0, totalBuffDispelled = 0;
    uint32_t totalDirectDamage = 0, totalCriticalDamage = 0, totalHealing = 0;

    // "Token" means "taken": damage and heals from other ships.
    uint32_t totalTokenShootCount = 0, totalTokenHitCount = 0, totalTokenCriticalCount = 0, totalTokenMissedCount = 0;
    uint32_t totalBeKilledCount = 0, totalBeRevivedCount = 0;
    uint32_t totalTokenDamage = 0, totalTokenCriticalDamage = 0, totalTokenHealing = 0;

    int TotalActionTurnCount = 0;
    uint32_t battleRound = 0;        // turns of this ship; in fleet boss battles, only the boss counts its turns
    std::map<int, int> KilledShips;  // key: id of a ship_info_raw; value: how many of these ships were sunk

    void UpdateShipSkillActionResult(const SkillActionResult& result);
    void UpdateShipDamage(const SingleAttackResult& attack);
    void UpdateShipHealing(const HealingResult& healing);
    void UpdateOnTokenHealOrDamage(const DamageInfo& info);
    void UpdateOnDead() { ++totalBeKilledCount; }
    void UpdateOnRevive() { ++totalBeRevivedCount; }
    void UpdateOnShipAction(bool isFleetBoss);

    void Combine(const BattleStatisticsShipDamageRecord& other);
    protocol::BattleStatisticsNtfMsg GenerateBattleStatisticsNtfMsg() const;
    void Dispose() { *this = {}; }
};
