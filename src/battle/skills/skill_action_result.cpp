/*
 * Collects what a skill did, first shot by shot and then result by result. UpdateResult adds one
 * DamageInfo to the totals and to the target's own entry, while the Combine methods merge finished
 * results, as ShipSkillComponent does for each action of a run. Kills, revivals and buffs are kept
 * as lists, from which the query methods derive counts and ships when asked.
 */
#include "battle/skills/skill_action_result.h"

#include <algorithm>

#include "battle/skills/buffs/battle_buff.h"

namespace {

// Counts buffs and not ships: two matching buffs on one ship give 2 here, but 1 in
// AddedSpecifiedBuffsShipCount.
int CountBuffs(const Buffs& buffs, int id, int tag) {
    return static_cast<int>(std::ranges::count_if(buffs, [=](auto* buff) { return buff->IsEqualIdAndTag(id, tag); }));
}

// Lists each host once, in the order of its first matching buff, and skips buffs without a host.
template <class Test>
Ships HostsOf(const Buffs& buffs, Test test) {
    Ships hosts;
    for (const BattleBuff* buff : buffs)
        if (test(*buff) && buff->BuffHost() && !std::ranges::count(hosts, buff->BuffHost()))
            hosts.push_back(buff->BuffHost());
    return hosts;
}

// `more` must be a different vector from `to`, because inserting a vector's own range into itself
// is undefined.
template <class T>
void AppendAll(std::vector<T>& to, const std::vector<T>& more) {
    to.insert(to.end(), more.begin(), more.end());
}

}  // namespace

// A miss changes only MissedCount and the direct flag. After a critical hit of 150, a normal hit
// of 50 and a miss, HitCount is 2, MissedCount 1, TotalRealDamage 200 and TotalCriticalDamage 150.
void AttackResultPerTarget::UpdateDamageInfo(const DamageInfo& info) {
    IsDirectlyAttacked |= info.IsDirectlyAttacked;
    ++(info.IsHit ? HitCount : MissedCount);
    if (!info.IsHit) return;
    TotalRealDamage += info.RealDamage;
    TotalDirectDamage += info.DirectDamage;
    TotalRealDamageBeforeBlock += info.RealDamageBeforeBlock;
    if (!info.IsCritical) return;
    ++CriticalCount;
    TotalCriticalDamage += info.RealDamage;
}

// Covers every field of the struct, so a new field needs a line here or it is lost when results
// are merged.
void AttackResultPerTarget::Combine(const AttackResultPerTarget& other) {
    TotalRealDamage += other.TotalRealDamage;
    TotalDirectDamage += other.TotalDirectDamage;
    TotalCriticalDamage += other.TotalCriticalDamage;
    TotalRealDamageBeforeBlock += other.TotalRealDamageBeforeBlock;
    HitCount += other.HitCount;
    CriticalCount += other.CriticalCount;
    MissedCount += other.MissedCount;
    IsDirectlyAttacked |= other.IsDirectlyAttacked;
}

void SingleAttackResult::UpdateResult(const DamageInfo& info) {
    // Done before the test for a hit, so that a ship that was only missed gets an entry too.
    PerTargetDamage.Of(info.Target).UpdateDamageInfo(info);
    ++ShotCount;
    ++(info.IsHit ? HitCount : MissedCount);
    if (!info.IsHit) return;
    TotalRealDamage += info.RealDamage;
    TotalDirectDamage += info.DirectDamage;
    // Sums RealDamage of direct attacks, whereas TotalDirectDamage sums the separate DirectDamage
    // value of every hit.
    if (info.IsDirectlyAttacked) TotalRealDirectDamage += info.RealDamage;
    if (!info.IsCritical) return;
    ++CriticalCount;
    TotalCriticalDamage += info.RealDamage;
}

void SingleAttackResult::CombineOtherResult(const SingleAttackResult& other) {
    ShotCount += other.ShotCount;
    HitCount += other.HitCount;
    CriticalCount += other.CriticalCount;
    MissedCount += other.MissedCount;
    TotalRealDamage += other.TotalRealDamage;
    TotalRealDirectDamage += other.TotalRealDirectDamage;
    TotalDirectDamage += other.TotalDirectDamage;
    TotalCriticalDamage += other.TotalCriticalDamage;
    for (const auto& [ship, taken] : other.PerTargetDamage) PerTargetDamage.Of(ship).Combine(taken);
}

// The amount healed arrives in RealDamage, so IsHeal must be tested first to keep ordinary damage
// out of the healing totals.
void HealingResult::UpdateResult(const DamageInfo& info) {
    if (!info.IsHeal) return;
    TotalHealing += info.RealDamage;
    PerTargetHeal.Of(info.Target) += info.RealDamage;
}

void HealingResult::CombineOtherResult(const HealingResult& other) {
    TotalHealing += other.TotalHealing;
    for (const auto& [ship, heal] : other.PerTargetHeal) PerTargetHeal.Of(ship) += heal;
}

void SkillActionResult::AddCountKilledTargets(ShipObject* ship) {
    if (ship) KilledTargets.push_back(ship);
}

void SkillActionResult::AddCountRevivedTargets(ShipObject* ship) {
    if (ship) RevivedTargets.push_back(ship);
}

void SkillActionResult::AddCountAddedBuff(BattleBuff* buff) {
    if (buff) AddedBuffs.push_back(buff);
    else ++ResistedBuffsCount;
}

// A ship is added once per removed buff, so one that loses three buffs appears three times in
// DispelledBuffsTargets. Buffs without a host make that list shorter than DispelledBuffs.
void SkillActionResult::AddCountRemovedBuff(BattleBuff* buff) {
    if (!buff) return;
    DispelledBuffs.push_back(buff);
    if (buff->BuffHost()) DispelledBuffsTargets.push_back(buff->BuffHost());
}

int SkillActionResult::AddedSpecifiedBuffsCount(int id, int tag) const { return CountBuffs(AddedBuffs, id, tag); }

int SkillActionResult::RemoveSpecifiedBuffsCount(int id, int tag) const { return CountBuffs(DispelledBuffs, id, tag); }

int SkillActionResult::AddedSpecifiedBuffsShipCount(int id, int tag) const {
    return static_cast<int>(HostsOf(AddedBuffs, [=](auto& buff) { return buff.IsEqualIdAndTag(id, tag); }).size());
}

// With no buff added at all the answer is false, even for a comparison that a count of 0 would
// pass. Once an unrelated buff was added, the count of 0 is really compared.
bool SkillActionResult::DoesAddedSpecifiedBuffs(int id, int tag, ValueCompareType compareType, int value) const {
    return !AddedBuffs.empty() && ValueCompareUtil::CompareValue(compareType, AddedSpecifiedBuffsCount(id, tag), value);
}

bool SkillActionResult::DoesRemovedSpecifiedBuffs(int id, int tag, ValueCompareType compareType, int value) const {
    return !DispelledBuffs.empty() &&
           ValueCompareUtil::CompareValue(compareType, RemoveSpecifiedBuffsCount(id, tag), value);
}

// Without onlyCritical this returns every ship that has an entry, including those that all shots
// missed.
Ships SkillActionResult::HitShips(bool onlyCritical) const {
    Ships ships;
    for (const auto& [ship, taken] : AttackResults.PerTargetDamage)
        if (!onlyCritical || taken.CriticalCount > 0) ships.push_back(ship);
    return ships;
}

Ships SkillActionResult::HostsOfAddedBuffs(bool isBuff) const {
    return HostsOf(AddedBuffs, [=](const BattleBuff& buff) { return buff.IsBuff() == isBuff; });
}

// Lists are appended and totals added, but the last four values come from whichever result is
// merged last, so a later 0 replaces an earlier 20. The three flags are left alone, which
// preserves the IsConditionsPass set by StartComponent.
void SkillActionResult::CombineActionResult(const SkillActionResult& other) {
    AppendAll(KilledTargets, other.KilledTargets);
    AppendAll(RevivedTargets, other.RevivedTargets);
    AppendAll(DispelledBuffsTargets, other.DispelledBuffsTargets);
    AppendAll(AddedBuffs, other.AddedBuffs);
    AppendAll(DispelledBuffs, other.DispelledBuffs);
    ResistedBuffsCount += other.ResistedBuffsCount;
    HealingResults.CombineOtherResult(other.HealingResults);
    // The first known skill wins, so a run that already names its skill keeps it.
    if (!Skill) Skill = other.Skill;
    AttackResults.CombineOtherResult(other.AttackResults);
    AddSkillCDCountValue = other.AddSkillCDCountValue;
    ReduceActionBarInEnemy = other.ReduceActionBarInEnemy;
    AddActionBarValue = other.AddActionBarValue;
    ReducedActionBarValue = other.ReducedActionBarValue;
}

void SkillActionResult::CopyActionResult(const SkillActionResult& other) {
    *this = other;
    // These describe how the source attack came about and are not carried over, while
    // IsConditionsPass is.
    IsCounterAttack = IsUnionAttack = false;
}
