// One run of an action: its context, and steps shared by many actions.
#pragma once

#include "battle/battle.h"
#include "config/skill_action_raw.h"

class ActionRun : public Tracked, public std::enable_shared_from_this<ActionRun> {
    std::shared_ptr<SkillUse> mUse;
    SharedResult mResult;

public:
    ActionRun(SkillActionBase& action, std::shared_ptr<SkillUse> use, const ComponentRun& component,
              const ComponentRun* lastComponent);

    SkillActionBase& action;
    const skill_action_raw& row;
    BattleSkillData& skill;
    ShipObject* const host;  // null for skills of maze modules
    SkillUse& use;
    const ComponentRun& component;
    const Ships& targets;  // at least one ship; may include sunk ships and duplicates

    SkillActionResult& result;
    const SkillActionResult& lastResult;      // result of the skill's previous component; empty for the first one
    const SkillActionResult* const trigger;   // result that triggered this passive skill; null if there is none
    const DamageInfo* answeredHit = nullptr;  // hit or heal that triggered the passive; null for sub-actions
    float value = 0;                          // passes a value from one phase of the action to the next
    bool isCountedElsewhere = false;          // if true, the result is not added to the statistics
    bool skipsPostAction = false;

    BattleBuff* CasterBuff() const { return skill.CasterBuff; }
    ShipObject* CasterShip() const { return skill.CasterBuff ? skill.CasterBuff->BuffCater : host; }

    // --- Affected ships
    Ships Receivers(bool hostOnly) const { return hostOnly ? Without({host}, nullptr) : targets; }
    bool IsWeak(const ShipObject* ship, bool ignoreWeakState = false) const {
        return use.CheckCurrentSkillStateIsWeak(ship, ignoreWeakState);
    }
    bool Affects(const ShipObject* ship, bool ignoreWeakState = false) const {
        return ship->IsAlive() && !IsWeak(ship, ignoreWeakState);
    }

    // --- Damage and healing
    DamageInfo NewHit(ShipObject* target, float damage, bool isDirect) const;
    DamageInfo NewHeal(ShipObject* target, float amount) const;
    void Hit(DamageInfo& info);  // applies damage sharing, defence and the damage cap
    // Applies the damage or heal without damage sharing, defence or the damage cap.
    void Deal(DamageInfo& info, ShipObject* source, const TakeOptions& options = {});
    void Record(const DamageInfo& info);  // adds the hit to the result, without dealing damage

    // --- End of an attack: life steal, and the passives of both sides
    void TryTriggerPassiveOnAttackEnd();
    // Triggers the target's passives that react to each hit, not only to the whole attack.
    void TryTriggerPassiveOnOnceAttackEnd(ShipObject* target);

    // --- Multipliers. int_param5 decides whether a count is the multiplier, or adds float_param1 each to 1.
    float MultipleFrom(float count) const { return row.int_param5 == 0 ? count : 1 + row.float_param1 * count; }
    float CappedMultipleFrom(float count) const;  // like MultipleFrom, but at most float_param2 if that is set
    void SetMultiple(float count) { use.MultipleValue = MultipleFrom(count); }

    // --- Passives, follow-up skills and other actions
    void Trigger(ShipObject* ship, Timing timing, BattleBuff* relatedBuff = nullptr);
    void UseSkill(BattleSkillData& other, SkillUseRequest request, Callback<void(SharedResult)> onComplete);
    // Runs another action of the same component on the same targets, and adds its result to this one.
    void StartSubAction(SkillActionBase& subAction, Callback<void()> onFinished);

private:
    void TryTriggerPassive(const Ships& ships);
    void StealLifeAndCutMaximum();

    const ComponentRun* mLastComponent;
    std::vector<int> mAnsweredKinds;
    PerShip<float> mSettledDamage;
};

// Lowers the ship's maximum hit points, unless the ship is protected from such losses.
void CutMaximumOf(ShipObject& ship, float amount);

// 0 is the player's side, 1 the enemy's, 2 both, regardless of the skill owner's side.
Ships FixedSide(int side);
