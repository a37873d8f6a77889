// Actions that count ships, buffs or similar, and multiply the effects of the skill by the result.
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/ship_filter.h"

namespace {

// --- Buffs on ships

Ships ShipsWhoseBuffsCount(const ActionRun& run) {
    // The first parameter picks the ships: 4 stands for the host alone, 3 for the targets, and
    // other values are passed to FixedSide. Targets and sides go through Living, so sunk ships
    // there add nothing.
    constexpr int kTargets = 3, kHost = 4;
    const int whose = run.row.int_param1;
    if (whose == kHost) return run.Receivers(true);
    return Living(whose == kTargets ? run.targets : FixedSide(whose));
}

// A positive buff id wins over the tag, so with id 501 and tag 7 just buff 501 is looked up. If
// neither is positive, the count is 0. With bool_param1 the result is a sum of turns instead of a
// number of buffs.
int BuffCountOn(const ShipObject* ship, const skill_action_raw& row) {
    const int buffId = row.int_param2, tag = row.int_param3;
    const bool countsTurns = row.bool_param1;
    const BattleBuffManager& buffs = ship->BuffManager();
    if (buffId > 0) return countsTurns ? buffs.GetBuffTotalDuration(buffId) : buffs.GetBuffTotalCount(buffId);
    if (tag > 0) return countsTurns ? buffs.GetBuffDurationWithTag(tag) : buffs.GetBuffCountWithTag(tag);
    return 0;
}

// The cap applies once, to the sum over the ships. If two ships have 3 and 2 matching buffs,
// CappedMultipleFrom gets 5.
void SkillActionSetMultipleByBuff(ActionRun& run) {
    const int count =
        SumOf(ShipsWhoseBuffsCount(run), [&](const ShipObject* ship) { return BuffCountOn(ship, run.row); });
    run.use.MultipleValue = run.CappedMultipleFrom(count);
}

// Here the ships are not added up: those with 3 and 2 buffs get separate values, each capped
// alone. Ships outside the chosen group get no value from this loop.
void SkillActionSetMultipleByTargetByBuff(ActionRun& run) {
    for (ShipObject* ship : ShipsWhoseBuffsCount(run))
        run.use.SetMultipleValueByTarget(ship, run.CappedMultipleFrom(BuffCountOn(ship, run.row)));
}

// --- Ships

void SkillActionSetMultipleBySurvivor(ActionRun& run) {
    run.SetMultiple(CountIf(FixedSide(run.row.int_param1), IsAlive));
}

// The side must not go through Living here, because that would drop the very ships to count.
void SkillActionSetMultipleByDead(ActionRun& run) { run.SetMultiple(CountIf(FixedSide(run.row.int_param1), IsDead)); }

Ships OwnOrRivalSide(const ActionRun& run) {
    // Without a host there is no side to choose, and the empty list makes the callers' totals 0.
    if (!run.host) return {};
    return run.row.int_param1 == 1 ? run.host->OwnSide() : run.host->RivalSide();
}

// Adds up a ratio per living ship, so the result grows with the number of damaged ships. This
// product is stored directly and does not pass through CappedMultipleFrom.
void SkillActionSetMultipleByLostMaxHp(ActionRun& run) {
    const float lost = SumOf(Living(OwnOrRivalSide(run)), [](const ShipObject* ship) {
        // The check keeps a ship whose maximum is 0 from causing a division by zero.
        return ship->GetRealMaxHp() > 0 ? ship->GetDecreasedMaxHp() / ship->GetRealMaxHp() : 0;
    });
    run.use.MultipleValue = lost * run.row.float_param1;
}

// This list is not reduced to living ships, so a sunk ship counts if the filter accepts it.
void SkillActionSetMultipleByShipBasic(ActionRun& run) {
    run.use.MultipleValue = run.CappedMultipleFrom(CountIf(OwnOrRivalSide(run), ShipFilter(run.row.string_param)));
}

// --- Results of an earlier step; each function returns a count

float SkillActionSetMultipleByAddBuff(const ActionRun& run) {
    const int buffId = run.row.int_param1, tag = run.row.int_param2;
    const bool countsShips = run.row.bool_param1, ofTrigger = run.row.bool_param2;
    // The trigger is a pointer and can be null, in which case the count is 0. The result of the
    // previous step is a member of the run, so it needs no such check.
    const SkillActionResult* done = ofTrigger ? run.trigger : &run.lastResult;
    if (!done) return 0;
    return countsShips ? done->AddedSpecifiedBuffsShipCount(buffId, tag) : done->AddedSpecifiedBuffsCount(buffId, tag);
}

float SkillActionSetMultipleByDispelBuff(const ActionRun& run) {
    const int buffId = run.row.int_param1, tag = run.row.int_param2;
    return run.lastResult.RemoveSpecifiedBuffsCount(buffId, tag);
}

float SkillActionSetMultipleByResistedBuff(const ActionRun& run) { return run.lastResult.ResistedBuffsCount; }

float SkillActionSetMultipleByCriticalOrKill(const ActionRun& run) {
    // Two action types share this function, and the type of the row decides which count applies.
    if (run.action.Type() == SkillActionType::SetMultipleByKilled) return run.lastResult.KilledTargetsCount();
    return run.lastResult.HitShips(true).size();
}

// The count was stored in run.value when the action started. Events during the waits before this
// call therefore do not change it.
void SetMultipleFromCount(ActionRun& run) { run.SetMultiple(run.value); }

void SkillActionResetMultipleValue(ActionRun& run) { run.use.ResetMultipleValue(); }

// Entries with two functions measure first and apply later; entries with one function do all their
// work when the effect is due.
const ActionFamily kMultiplierActions{
    Action(SkillActionType::SetMultipleByBuff, SkillActionSetMultipleByBuff),
    Action(SkillActionType::SetMultipleByTargetByBuff, SkillActionSetMultipleByTargetByBuff),
    Action(SkillActionType::SetMultipleBySurvivor, SkillActionSetMultipleBySurvivor),
    Action(SkillActionType::SetMultipleByDead, SkillActionSetMultipleByDead),
    Action(SkillActionType::SetMultipleByLostMaxHp, SkillActionSetMultipleByLostMaxHp),
    Action(SkillActionType::SetMultipleByShipBasic, SkillActionSetMultipleByShipBasic),
    Action(SkillActionType::SetMultipleByAddBuff, SkillActionSetMultipleByAddBuff, SetMultipleFromCount),
    Action(SkillActionType::SetMultipleByDispelBuff, SkillActionSetMultipleByDispelBuff, SetMultipleFromCount),
    Action(SkillActionType::SetMultipleByResistedBuff, SkillActionSetMultipleByResistedBuff, SetMultipleFromCount),
    Action(SkillActionType::SetMultipleByCriticalTargets, SkillActionSetMultipleByCriticalOrKill, SetMultipleFromCount),
    Action(SkillActionType::SetMultipleByKilled, SkillActionSetMultipleByCriticalOrKill, SetMultipleFromCount),
    Action(SkillActionType::ResetMultipleValue, SkillActionResetMultipleValue),
};

}  // namespace
