// Conditions on recent events, on the state of the battle, and on chance.
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/count_skills.h"

namespace {

// --- Recent events

bool SkillConditionOnAttacked(const Question& q) {
    const int compare = q.row.int_param1;
    const bool isShareOfHp = q.row.int_param2 >= 1;
    const AttackResultPerTarget* taken = q.moment.takenDamageInfo;
    if (!taken) return false;
    // From 1 up, int_param2 selects real damage as a share of the host's maximum hit points; below
    // that, direct damage as an absolute number. The limit must use the same unit: 0.2 is a fifth
    // of the hit points in the first case, but a fraction of one point in the second.
    const float value = isShareOfHp ? taken->TotalRealDamage / q.host.GetRealMaxHp() : taken->TotalDirectDamage;
    return Compare(compare, value, q.row.float_param1);
}

// Serves four condition types and reads the type from the row to choose the number. MadeHit has no
// case of its own, so another type registered for this function would also compare hits unless it
// gets a case.
bool SkillConditionCheckAttackResultInLastComponent(const Question& q) {
    const int compare = q.row.int_param1, value = q.row.int_param2;
    if (!q.LastResults()) return false;
    const SingleAttackResult& attack = q.LastResults()->AttackResults;
    switch (SkillConditionType(q.row.type)) {
        case SkillConditionType::MadeKill: return Compare(compare, q.LastResults()->KilledTargetsCount(), value);
        case SkillConditionType::MadeDamage: return Compare(compare, Truncate(attack.TotalRealDamage), value);
        case SkillConditionType::MadeCritical: return Compare(compare, attack.CriticalCount, value);
        default: return Compare(compare, attack.HitCount, value);
    }
}

// Takes the kills from the result of the skill use, whereas MadeKill reads those of the last
// component. Without a last component it fails, even if the row asks for 0 kills.
bool SkillConditionCheckMadeKillInSkill(const Question& q) {
    const int compare = q.row.int_param1, value = q.row.int_param2;
    return q.lastComponent && Compare(compare, q.use->result->KilledTargetsCount(), value);
}

// The first two parameters name the buff, so the comparison moves to int_param3 and the value to
// int_param4. The removal check below uses the same layout.
bool SkillConditionCheckBuffAddedInLastComponent(const Question& q) {
    const int buffId = q.row.int_param1, tag = q.row.int_param2, value = q.row.int_param4;
    const auto compare = ValueCompareType(q.row.int_param3);
    return q.LastResults() && q.LastResults()->DoesAddedSpecifiedBuffs(buffId, tag, compare, value);
}

bool SkillConditionCheckBuffRemovedInLastComponent(const Question& q) {
    const int buffId = q.row.int_param1, tag = q.row.int_param2, value = q.row.int_param4;
    const auto compare = ValueCompareType(q.row.int_param3);
    return q.LastResults() && q.LastResults()->DoesRemovedSpecifiedBuffs(buffId, tag, compare, value);
}

bool SkillConditionCheckLastComponentCondition(const Question& q) {
    const int mode = q.row.int_param1;  // 0: passes if the previous component's conditions passed, 1: if they failed
    return q.LastResults() && mode == (q.LastResults()->IsConditionsPass ? 0 : 1);
}

bool SkillConditionCheckLastComponentHaveTargets(const Question& q) {
    return q.LastResults() && q.LastResults()->IsConditionsPass && !q.lastComponent->TargetListForActions.empty();
}

// Example: 300 direct damage to a ship with a maximum of 1200 gives 0.25, which is compared with
// float_param1.
bool CompareShareOfHp(const skill_condition_raw& row, const AttackResultPerTarget& taken, const ShipObject& ship) {
    const int compare = row.int_param1;
    return Compare(compare, taken.TotalDirectDamage / ship.GetRealMaxHp(), row.float_param1);
}

bool SkillConditionCheckSkillDamageMade(const Question& q) {
    if (!q.moment.actionResult) return false;
    // One ship that fits is enough. Each is measured against its own maximum, and the damage is
    // not added up over the ships.
    for (const auto& [ship, taken] : q.moment.actionResult->AttackResults.PerTargetDamage)
        if (CompareShareOfHp(q.row, taken, *ship)) return true;
    return false;
}

bool SkillConditionCheckDamageReceivedBySkill(const Question& q) {
    return q.moment.takenDamageInfo && q.host.IsAlive() && CompareShareOfHp(q.row, *q.moment.takenDamageInfo, q.host);
}

bool IsAreaAttack(const BattleSkillData* skill) { return skill && skill->CheckIsAoeAttackSkill(); }

bool SkillConditionCheckIsAoeAttack(const Question& q) {
    // With an action result at hand, the triggering skill decides. Otherwise the host's default
    // skill takes its place, but only if it was used.
    if (q.moment.actionResult) return IsAreaAttack(q.TriggeringSkill());
    const BattleSkillData* skill = q.host.SkillManager().DefaultSkill();
    return IsAreaAttack(skill) && skill->WasUsed();
}

bool SkillConditionCheckIsDefaultSkill(const Question& q) {
    return q.TriggeringSkill() && q.TriggeringSkill()->IsDefaultSkill;
}

// Keeps only ships that were not hit before in this battle. Sunk ships always pass and are not recorded.
struct FirstHitCondition : SkillConditionBase {
    // Filters the list in place and records the living ships that pass, so the check itself uses
    // up a ship's first hit. Example: with ship 2 recorded, the living ships 2, 3, 3 become a
    // single 3, because the first 3 is recorded before the second is looked at.
    void CheckTargets(std::optional<Ships>& targets) {
        if (!targets || targets->empty()) return;
        // Created on first use, because SkillConditionCheckIsFirstTimeHit takes a null pointer as
        // the sign that it can still join another condition's record.
        if (!mHitTargets) mHitTargets = std::make_shared<std::vector<int>>();
        Ships firstHit;
        for (ShipObject* ship : *targets) {
            if (ship->IsAlive() && std::ranges::count(*mHitTargets, ship->ShipInBattleIndex())) continue;
            if (ship->IsAlive()) mHitTargets->push_back(ship->ShipInBattleIndex());
            firstHit.push_back(ship);
        }
        targets = std::move(firstHit);
    }

    std::shared_ptr<std::vector<int>> mHitTargets;
};

struct SkillConditionCheckIsFirstTimeHit : FirstHitCondition {
    bool CheckCondition(const Question& q) override {
        const bool onlyForDefaultSkill = q.row.int_param1 == 1;
        // Must come before CheckTargets, which would create a separate record and so prevent the
        // sharing for good.
        if (q.lastComponent && !mHitTargets && IsAreaAttack(q.host.SkillManager().DefaultSkill()))
            ShareHitsWith(*q.lastComponent->component);
        // If the row limits the condition to the default skill, other skills leave the list and
        // the record alone and pass with any list that isn't empty.
        if (!onlyForDefaultSkill || SkillConditionCheckIsDefaultSkill(q)) CheckTargets(q.targets);
        return q.targets && !q.targets->empty();
    }

    void ShareHitsWith(const ShipSkillComponent& component) {
        // This empty record stays in use if the component has no condition of the same kind; if it
        // has several, the last one decides. The pointer is copied, not the list, so hits recorded
        // by one condition are known to the other.
        mHitTargets = std::make_shared<std::vector<int>>();
        for (const auto& condition : component.Conditions())
            if (const auto* same = dynamic_cast<const SkillConditionCheckIsFirstTimeHit*>(condition.get()))
                mHitTargets = same->mHitTargets;
    }
};

struct SkillConditionCheckIsFirstAttackWithCondition : FirstHitCondition {
    enum Attacks { kAny, kOnlyArea, kOnlySingle };

    bool CheckCondition(const Question& q) override {
        const int attacks = q.row.int_param1;
        // An attack of the wrong kind returns before the record is touched, so it doesn't use up a
        // ship's first hit. Without a triggering skill, the attack counts as kOnlySingle.
        if (attacks != kAny && attacks != (IsAreaAttack(q.TriggeringSkill()) ? kOnlyArea : kOnlySingle)) return false;
        CheckTargets(q.targets);
        return q.targets && !q.targets->empty();
    }
};

// --- State of the battle

bool SkillConditionCheckWeather(const Question& q) {
    return Battle().WeatherController().CurrentWeatherType() == q.row.int_param1;
}

bool SkillConditionCheckTime(const Question& q) {
    return Battle().WeatherController().CurrentDayTimeType() == q.row.int_param1;
}

bool SkillConditionCurrentActionTurnCount(const Question& q) {
    const int lowest = q.row.int_param1, highest = q.row.int_param2;
    const bool isOfHost = q.row.int_param3 > 0;
    const auto passes = [=](const ShipObject& ship) {
        const int turns = ship.Data().CurrentActionTurnCount;
        // Both limits are inclusive, and a highest of 0 or less means no upper limit: 2 and 3 pass
        // in turns 2 and 3, while 2 and 0 pass from turn 2 on.
        return turns >= lowest && (highest <= 0 || turns <= highest);
    };
    return isOfHost ? passes(q.host) : q.Keep(passes, false);
}

bool SkillConditionCheckCheckInExtraTurn(const Question& q) {
    const int sourceActionId = q.row.int_param1;
    return GamePlay().IsInExtraTurn && (sourceActionId < 1 || GamePlay().ExtraTurnSourceId == sourceActionId);
}

// An int_param1 below 1 inverts the test. Outside a skill use, the ship's state counts as Normal.
// Without a skill the result is false, inverted or not.
bool CheckState(const Question& q, const ShipObject& ship) {
    const bool mustBeIt = q.row.int_param1 >= 1;
    const auto wanted = BattleSkillStateOnTarget(q.row.int_param3);
    const auto state = q.use ? q.use->GetCurrentSkillState(&ship) : BattleSkillStateOnTarget::Normal;
    return q.skill && (state == wanted) == mustBeIt;
}

bool SkillConditionCheckCurrentSkillState(const Question& q) {
    const int mode = q.row.int_param2;
    return q.OfTargetsOrHost(
        mode, [&](const ShipObject& ship) { return CheckState(q, ship); }, false);
}

// Passes if no target has a skill on cooldown.
bool SkillConditionCheckSkillCooldown(const Question& q) {
    const auto isCoolingDown = [](const ShipObject* ship) {
        return FirstOf(ship->SkillManager().BattleSkills(), [](auto* skill) { return skill->CurrentCD >= 1; });
    };
    // Searches for a counterexample, so a missing or empty list passes.
    return !q.targets || !FirstOf(*q.targets, isCoolingDown);
}

bool SkillConditionCheckCheckCountValueComponent(const Question& q) {
    const int compare = q.row.int_param1, value = q.row.int_param2;
    const int lowestId = q.row.int_param3, highestId = q.row.int_param4;
    const auto skills = CountSkillsOf(q.host, lowestId, highestId);
    // If several skills are found for the id range, only the last in the list counts. Without one
    // the value is 0, which is still compared, so a row that asks for 0 can pass.
    return Compare(compare, skills.empty() ? 0 : skills.back()->CurCount, value);
}

// --- Chance

float WithExtraTriggerRate(const Question& q, float rate) {
    return rate + q.host.SkillManager().GetExtraBuffTriggerRate(q.component);
}

// Rolls for each target and removes those that fail. Without a list of targets, rolls once.
bool RollForTargets(const Question& q, float rate) {
    if (!q.targets) return Roll() <= rate;
    q.Keep([=](const ShipObject&) { return Roll() <= rate; }, true);
    // The result is true even if each roll failed; the failures show only in the shortened list. A
    // caller that needs a target must check the list itself.
    return true;
}

bool RollRateOfSkill(const Question& q, float rateOfSkill) {
    const float perMultiple = q.row.float_param2;
    float rate = WithExtraTriggerRate(q, rateOfSkill);
    // Example: a rate of 0.2 with 0.1 per multiple and a MultipleValue of 3 gives 0.2 + 0.1 * 3 =
    // 0.5. Outside a skill use the multiple counts as 1, which gives 0.3. The extra trigger rate
    // of the host is already included and is not multiplied.
    if (perMultiple > 0.001f) rate += perMultiple * (q.use ? q.use->MultipleValue : 1);
    return RollForTargets(q, rate);
}

bool SkillConditionTriggerRate(const Question& q) {
    return RollForTargets(q, WithExtraTriggerRate(q, q.row.float_param1));
}

// The base rate comes from the skill, so the row only supplies the addition per multiple.
// TriggerRate above does the reverse: it takes the rate from float_param1 and has no multiple.
bool SkillConditionSkillTriggerRate1(const Question& q) {
    return q.skill && RollRateOfSkill(q, q.skill->GetTriggerRate1());
}

bool SkillConditionSkillTriggerRate2(const Question& q) {
    return q.skill && RollRateOfSkill(q, q.skill->GetTriggerRate2());
}

// Links each condition type to its code. Plain functions serve conditions without memory; the two
// entries with a struct type keep their record of ships hit between checks.
const ConditionFamily kBattleConditions{
    Condition(SkillConditionType::OnAttacked, SkillConditionOnAttacked),
    Condition(SkillConditionType::MadeKill, SkillConditionCheckAttackResultInLastComponent),
    Condition(SkillConditionType::MadeDamage, SkillConditionCheckAttackResultInLastComponent),
    Condition(SkillConditionType::MadeCritical, SkillConditionCheckAttackResultInLastComponent),
    Condition(SkillConditionType::MadeHit, SkillConditionCheckAttackResultInLastComponent),
    Condition(SkillConditionType::MadeKillInSkill, SkillConditionCheckMadeKillInSkill),
    Condition(SkillConditionType::MadeBuffAdded, SkillConditionCheckBuffAddedInLastComponent),
    Condition(SkillConditionType::MadeBuffRemoved, SkillConditionCheckBuffRemovedInLastComponent),
    Condition(SkillConditionType::CheckLastComponentCondition, SkillConditionCheckLastComponentCondition),
    Condition(SkillConditionType::CheckLastComponentHaveTargets, SkillConditionCheckLastComponentHaveTargets),
    Condition(SkillConditionType::CheckSkillDamageMade, SkillConditionCheckSkillDamageMade),
    Condition(SkillConditionType::CheckDamageReceivedBySkill, SkillConditionCheckDamageReceivedBySkill),
    Condition(SkillConditionType::CheckIsAoeAttack, SkillConditionCheckIsAoeAttack),
    Condition(SkillConditionType::CheckIsDefaultSkill, SkillConditionCheckIsDefaultSkill),
    Condition<SkillConditionCheckIsFirstTimeHit>(SkillConditionType::CheckIsFirstTimeHit),
    Condition<SkillConditionCheckIsFirstAttackWithCondition>(SkillConditionType::CheckIsFirstAttackWithCondition),
    Condition(SkillConditionType::CheckWeather, SkillConditionCheckWeather),
    Condition(SkillConditionType::CheckTime, SkillConditionCheckTime),
    Condition(SkillConditionType::CheckCurrentActionTurnCount, SkillConditionCurrentActionTurnCount),
    Condition(SkillConditionType::CheckInExtraTurn, SkillConditionCheckCheckInExtraTurn),
    Condition(SkillConditionType::CheckCurrentSkillState, SkillConditionCheckCurrentSkillState),
    Condition(SkillConditionType::CheckSkillCooldown, SkillConditionCheckSkillCooldown),
    Condition(SkillConditionType::CheckCountValue, SkillConditionCheckCheckCountValueComponent),
    Condition(SkillConditionType::TriggerRate, SkillConditionTriggerRate),
    Condition(SkillConditionType::TriggerRate1InSkillInfo, SkillConditionSkillTriggerRate1),
    Condition(SkillConditionType::TriggerRate2InSkillInfo, SkillConditionSkillTriggerRate2),
};

}  // namespace
