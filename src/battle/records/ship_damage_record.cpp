#include "battle/records/ship_damage_record.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"

void BattleStatisticsShipDamageRecord::UpdateShipSkillActionResult(const SkillActionResult& result) {
    const SingleAttackResult& attack = result.AttackResults;
    totalHealing += Truncate<uint32_t>(result.HealingResults.TotalHealing);
    totalShotCount += attack.ShotCount;
    totalHitCount += attack.HitCount;
    criticalCount += attack.CriticalCount;
    missedCount += attack.MissedCount;
    totalDirectDamage += Truncate<uint32_t>(attack.TotalRealDamage);
    totalCriticalDamage += Truncate<uint32_t>(attack.TotalCriticalDamage);
    totalKilledCount += result.KilledTargetsCount();
    for (const ShipObject* ship : result.KilledTargets) ++KilledShips[ship->Row().id];
    totalRevivedCount += result.RevivedTargetsCount();
    totalBuffCasted += result.AddedBuffsCount();
    totalBuffDispelled += result.DispelledBuffsCount();
}

void BattleStatisticsShipDamageRecord::UpdateOnTokenHealOrDamage(const DamageInfo& info) {
    const auto amount = Truncate<uint32_t>(info.RealDamage);
    if (info.IsHeal) {
        totalTokenHealing += amount;
        return;
    }
    ++totalTokenShootCount;
    ++(info.IsHit ? totalTokenHitCount : totalTokenMissedCount);
    if (!info.IsHit) return;
    totalTokenDamage += amount;
    if (!info.IsCritical) return;
    ++totalTokenCriticalCount;
    totalTokenCriticalDamage += amount;
}

void BattleStatisticsShipDamageRecord::UpdateOnShipAction(bool isFleetBoss) {
    ++TotalActionTurnCount;
    if (isFleetBoss || Battle().Info().ModeType != protocol::BattleModeFleetBoss) ++battleRound;
}
