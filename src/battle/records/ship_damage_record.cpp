/*
 * Adds up what a ship does and suffers in a battle, merges such records and turns them into a
 * network message. The result of a skill is split into its healing and its attacks, then kills,
 * revivals and buffs are added; damage and heals that the ship receives arrive one by one by a
 * separate path. Merging and reporting both walk one table of counters, so they cover the same
 * fields. The number of action turns and the map of sunk ships are not in that table and are
 * handled separately.
 */
#include "battle/records/ship_damage_record.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "protocol/battle/battle_statistics.pb.h"

namespace {

using Counters = BattleStatisticsShipDamageRecord;
using Notice = protocol::BattleStatisticsNtfMsg;

// Pairs each counter with the setter that reports it. A new counter needs a row here: without one
// it still counts, but Combine() and the message silently leave it out.
constexpr struct {
    uint32_t Counters::*value;
    void (Notice::*report)(uint32_t);
} kCounters[] = {
    {&Counters::totalShotCount, &Notice::set_total_shot_count},
    {&Counters::totalHitCount, &Notice::set_total_hit_count},
    {&Counters::criticalCount, &Notice::set_critical_count},
    {&Counters::missedCount, &Notice::set_missed_count},
    {&Counters::totalKilledCount, &Notice::set_total_killed_count},
    {&Counters::totalRevivedCount, &Notice::set_total_revived_count},
    {&Counters::totalBuffCasted, &Notice::set_total_buff_casted},
    {&Counters::totalBuffDispelled, &Notice::set_total_buff_dispelled},
    {&Counters::totalTokenShootCount, &Notice::set_total_token_shoot_count},
    {&Counters::totalTokenHitCount, &Notice::set_total_token_hit_count},
    {&Counters::totalTokenCriticalCount, &Notice::set_total_token_critical_count},
    {&Counters::totalTokenMissedCount, &Notice::set_total_token_missed_count},
    {&Counters::totalBeKilledCount, &Notice::set_total_be_killed_count},
    {&Counters::totalBeRevivedCount, &Notice::set_total_be_revived_count},
    {&Counters::totalDirectDamage, &Notice::set_total_direct_damage},
    {&Counters::totalCriticalDamage, &Notice::set_total_critical_damage},
    {&Counters::totalHealing, &Notice::set_total_healing},
    {&Counters::totalTokenDamage, &Notice::set_total_token_damage},
    {&Counters::totalTokenCriticalDamage, &Notice::set_total_token_critical_damage},
    {&Counters::totalTokenHealing, &Notice::set_total_token_healing},
    {&Counters::battleRound, &Notice::set_battle_round},
};

}  // namespace

// The fraction is dropped for each result, not for the sum: two results of 10.7 add 20, not 21.
void BattleStatisticsShipDamageRecord::UpdateShipHealing(const HealingResult& healing) {
    totalHealing += Truncate<uint32_t>(healing.TotalHealing);
}

void BattleStatisticsShipDamageRecord::UpdateShipDamage(const SingleAttackResult& attack) {
    totalShotCount += attack.ShotCount;
    totalHitCount += attack.HitCount;
    criticalCount += attack.CriticalCount;
    missedCount += attack.MissedCount;
    totalDirectDamage += Truncate<uint32_t>(attack.TotalRealDamage);
    totalCriticalDamage += Truncate<uint32_t>(attack.TotalCriticalDamage);
}

void BattleStatisticsShipDamageRecord::UpdateShipSkillActionResult(const SkillActionResult& result) {
    UpdateShipHealing(result.HealingResults);
    UpdateShipDamage(result.AttackResults);
    totalKilledCount += result.KilledTargetsCount();
    // Ships of the same kind share an entry, which starts at zero on first use: sinking two ships
    // with row id 7 gives 7 -> 2.
    for (const ShipObject* ship : result.KilledTargets) ++KilledShips[ship->Row().id];
    totalRevivedCount += result.RevivedTargetsCount();
    totalBuffCasted += result.AddedBuffsCount();
    totalBuffDispelled += result.DispelledBuffsCount();
}

// A critical hit of 120.9 adds one shot, one hit and one critical, and 120 to both damage totals.
// A miss adds only a shot and a miss, whatever its amount. A heal does not count as a shot.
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
    // In a fleet boss battle the calls for other ships raise only TotalActionTurnCount; in other
    // modes both counters rise together.
    if (isFleetBoss || Battle().Info().ModeType != protocol::BattleModeFleetBoss) ++battleRound;
}

// Adds to the present values, so combining the same record twice counts it twice.
void BattleStatisticsShipDamageRecord::Combine(const BattleStatisticsShipDamageRecord& other) {
    TotalActionTurnCount += other.TotalActionTurnCount;
    for (const auto& counter : kCounters) this->*counter.value += other.*counter.value;
    for (const auto& [kind, count] : other.KilledShips) KilledShips[kind] += count;
}

protocol::BattleStatisticsNtfMsg BattleStatisticsShipDamageRecord::GenerateBattleStatisticsNtfMsg() const {
    Notice notice;
    for (const auto& counter : kCounters) (notice.*counter.report)(this->*counter.value);
    for (const auto& [kind, count] : KilledShips) {
        // The submessage is created by the first entry, so it stays unset if nothing was sunk. The
        // entries are in ascending order of their keys, as the map is sorted.
        protocol::KvUint& entry = *notice.mutable_killed_ships_info()->add_key_value_pairs();
        entry.set_key(kind);
        entry.set_value(count);
    }
    return notice;
}
