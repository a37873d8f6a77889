/*
 * Holds the outcome of a skill as plain data that can be added up. SkillActionResult contains the
 * attack and healing totals, and each of these pairs its sums with a PerShip breakdown. Both
 * levels are updated together, so code that changes a total directly would make it disagree with
 * the entries per ship.
 */
#pragma once

#include <optional>
#include <utility>

#include "battle/rules/damage_info.h"
#include "config/value_compare.h"

// A value per ship, in the order in which the ships were added.
template <class Value>
struct PerShip : std::vector<std::pair<ShipObject*, Value>> {
    // Returns null for a ship without an entry and never adds one. The pointer is valid only until
    // the container next grows.
    const Value* Find(const ShipObject* ship) const {
        for (const auto& [each, value] : *this)
            if (each == ship) return &value;
        return nullptr;
    }
    // Adds a zero-initialized entry if the ship has none, so `Of(ship) += 5` works the first time.
    // Adding another ship can invalidate the reference.
    Value& Of(ShipObject* ship) {
        for (auto& [each, value] : *this)
            if (each == ship) return value;
        return this->emplace_back(ship, Value()).second;
    }
};

struct AttackResultPerTarget {
    // TotalCriticalDamage is a part of TotalRealDamage, so the two must not be added together.
    float TotalRealDamage = 0, TotalDirectDamage = 0, TotalCriticalDamage = 0, TotalRealDamageBeforeBlock = 0;
    int HitCount = 0, CriticalCount = 0, MissedCount = 0;
    bool IsDirectlyAttacked = false;

    // The flag is also set by direct attacks that missed, so it proves nothing without some real
    // damage.
    bool DoesMadeDirectDamage() const { return IsDirectlyAttacked && TotalRealDamage > 0; }
    void UpdateDamageInfo(const DamageInfo& info);
    void Combine(const AttackResultPerTarget& other);
};

struct SingleAttackResult {
    // UpdateResult counts each shot as either a hit or a miss, so ShotCount equals HitCount plus
    // MissedCount. Critical hits are counted among the hits.
    int ShotCount = 0, HitCount = 0, CriticalCount = 0, MissedCount = 0;
    float TotalRealDamage = 0, TotalRealDirectDamage = 0, TotalDirectDamage = 0, TotalCriticalDamage = 0;
    PerShip<AttackResultPerTarget> PerTargetDamage;  // includes ships that every shot missed

    void UpdateResult(const DamageInfo& info);
    void CombineOtherResult(const SingleAttackResult& other);
};

struct HealingResult {
    float TotalHealing = 0;
    PerShip<float> PerTargetHeal;

    void UpdateResult(const DamageInfo& info);
    void CombineOtherResult(const HealingResult& other);
};

struct SkillActionResult {
    explicit SkillActionResult(BattleSkillData* skill = nullptr) : Skill(skill) {}

    BattleSkillData* Skill;
    // These lists hold plain pointers and own nothing, so the ships and buffs must exist for as
    // long as the result is read. Duplicates are not filtered out.
    Ships KilledTargets, RevivedTargets, DispelledBuffsTargets;
    Buffs AddedBuffs, DispelledBuffs;
    int ResistedBuffsCount = 0;
    SingleAttackResult AttackResults;  // empty if nobody was attacked
    HealingResult HealingResults;

    // CombineActionResult overwrites these values instead of adding them.
    float ReducedActionBarValue = 0, AddActionBarValue = 0;
    int AddSkillCDCountValue = 0;
    ShipObject* ReduceActionBarInEnemy = nullptr;

    bool IsCounterAttack = false, IsUnionAttack = false, IsConditionsPass = false;

    int KilledTargetsCount() const { return static_cast<int>(KilledTargets.size()); }
    int RevivedTargetsCount() const { return static_cast<int>(RevivedTargets.size()); }
    int AddedBuffsCount() const { return static_cast<int>(AddedBuffs.size()); }
    int DispelledBuffsCount() const { return static_cast<int>(DispelledBuffs.size()); }

    void AddCountKilledTargets(ShipObject* ship);
    void AddCountRevivedTargets(ShipObject* ship);
    void AddCountAddedBuff(BattleBuff* buff);  // pass null if the buff was resisted
    void AddCountRemovedBuff(BattleBuff* buff);

    // An id or tag of 0 matches every buff.
    int AddedSpecifiedBuffsCount(int buffId, int buffTagId) const;
    int RemoveSpecifiedBuffsCount(int buffId, int buffTagId) const;
    int AddedSpecifiedBuffsShipCount(int buffId, int buffTagId) const;
    bool DoesAddedSpecifiedBuffs(int buffId, int buffTagId, ValueCompareType compareType, int value) const;
    bool DoesRemovedSpecifiedBuffs(int buffId, int buffTagId, ValueCompareType compareType, int value) const;

    Ships HitShips(bool onlyCritical = false) const;
    Ships HostsOfAddedBuffs(bool isBuff) const;  // without duplicates

    void CombineActionResult(const SkillActionResult& other);
    void CopyActionResult(const SkillActionResult& other);
    // Also sets Skill to null, after which CombineActionResult takes the skill of the next result
    // merged.
    void Clear() { *this = SkillActionResult(); }
};
