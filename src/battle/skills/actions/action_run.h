// One run of an action: all that it knows, and the steps that many actions share.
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
    ShipObject* const host;  // null for the skill of a maze module
    SkillUse& use;
    const ComponentRun& component;
    const Ships& targets;  // at least one; sunk ones too, and a ship may come twice

    SkillActionResult& result;
    const SkillActionResult& lastResult;      // of the component before; empty for the first
    const SkillActionResult* const trigger;   // of what made the passive fire; may be null
    const DamageInfo* answeredHit = nullptr;  // or heal, that made it fire; a sub-action is not told
    float value = 0;                          // for the action's own use, from one phase to the next
    bool isCountedElsewhere = false;          // in the statistics: by the actions and skills that it has started
    bool skipsPostAction = false;             // set by the effect: the run finishes with it

    BattleBuff* CasterBuff() const { return skill.CasterBuff; }
    ShipObject* CasterShip() const { return skill.CasterBuff ? skill.CasterBuff->BuffCater : host; }

    // --- On whom it acts
    Ships Receivers(bool hostOnly) const { return hostOnly ? Without({host}, nullptr) : targets; }
    bool IsWeak(const ShipObject* ship, bool ignoreWeakState = false) const {
        return use.CheckCurrentSkillStateIsWeak(ship, ignoreWeakState);
    }
    bool Affects(const ShipObject* ship, bool ignoreWeakState = false) const {
        return ship->IsAlive() && !IsWeak(ship, ignoreWeakState);
    }

    // --- Damage and healing
    DamageInfo NewHit(ShipObject* target, float damage, bool isDirect) const;  // of the skill's types
    DamageInfo NewHeal(ShipObject* target, float amount) const;
    // Each applies the record, counts it in the result and tells the hub.
    void Hit(DamageInfo& info);  // from the host, through sharing, defence and cap
    void Deal(DamageInfo& info, ShipObject* source, const TakeOptions& options = {});  // as it is
    void Record(const DamageInfo& info);                                               // only counts it

    // --- The end of an attack: life steal, and the passives of both sides
    void TryTriggerPassiveOnAttackEnd();
    void TryTriggerPassiveOnOnceAttackEnd(ShipObject* target);  // after each hit, for ships that answer each

    // --- Multipliers. int_param5 says whether a count is the multiplier, or each adds float_param1 to 1.
    float MultipleFrom(float count) const { return row.int_param5 == 0 ? count : 1 + row.float_param1 * count; }
    float CappedMultipleFrom(float count) const;  // at most float_param2, if that is set
    void SetMultiple(float count) { use.MultipleValue = MultipleFrom(count); }

    // --- Passives, follow-up skills and other actions
    void Trigger(ShipObject* ship, Timing timing, BattleBuff* relatedBuff = nullptr);  // with this result
    void UseSkill(BattleSkillData& other, SkillUseRequest request, Callback<void(SharedResult)> onComplete);
    // Another action of the same component, on the same targets. Its result becomes part of this one.
    void StartSubAction(SkillActionBase& subAction, Callback<void()> onFinished);

private:
    void TryTriggerPassive(const Ships& ships);
    void StealLifeAndCutMaximum();

    const ComponentRun* mLastComponent;
    std::vector<int> mAnsweredKinds;  // of ships that answer each hit, and so not the whole attack
    PerShip<float> mSettledDamage;    // for which life was stolen already
};

// Unless the ship is protected from that.
void CutMaximumOf(ShipObject& ship, float amount);

// 0 is the player's side, 1 the enemy's, 2 both, whoever asks.
Ships FixedSide(int side);
