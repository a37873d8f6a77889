/*
 * Gives buffs to ships, takes them away and passes them from ship to ship, as the action's row
 * demands. Removals hand RemoveBuff a search and a callback, and the callback records each buff
 * while it can still be read. Stealing and transferring first take a snapshot of the buffs found
 * and rebuild them on other ships through CopyBuff. The counts gathered in run.result are used
 * afterwards, to trigger the caster's passive or to set the skill's multiplier.
 */
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/ship_filter.h"
#include "services/tasks/client_tasks.h"

namespace {

// In real seconds, so that the player can read the added buffs.
constexpr float kPauseAfterBuff = 0.5f, kPauseBetweenBuffs = 0.3f;

// --- Adding

void AddBuffToReceivers(ActionRun& run, int buffId) {
    const int turns = run.row.int_param2;
    const bool hostOnly = run.row.int_param4 >= 1;
    for (ShipObject* ship : run.Receivers(hostOnly)) {
        // The death check is left out when only the owner receives the buff; weakness is checked
        // in both cases.
        if ((!hostOnly && IsDead(ship)) || run.IsWeak(ship, run.row.bool_param1)) continue;
        // The owner is passed twice, as the ship whose accuracy counts and as the caster. CopyBuff
        // passes two different ships here.
        BattleBuff* buff = ship->BuffManager().AddBuff(run.host, run.host, buffId, turns);
        if (run.host) run.host->SkillManager().TryExtendBuffDuration(buff);
        run.result.AddCountAddedBuff(buff);
    }
}

void TriggerOnCastBuff(ActionRun& run) {
    const Buffs& added = run.result.AddedBuffs;
    // Triggers at most once for an action, with the first buff that was added, however many ships
    // received one. If none was added, the passive stays silent.
    if (!added.empty()) run.Trigger(run.host, Timing::PassiveTriggerOnCastBuff, added.front());
}

Task<> SkillActionAddBuff(ActionRun& run) {
    const int buffId = run.row.int_param1;
    const bool finishesAtOnce = run.row.bool_param2;
    AddBuffToReceivers(run, buffId);
    TriggerOnCastBuff(run);
    // With bool_param2 set, the action ends without the pause.
    if (!finishesAtOnce) co_await RealSeconds(kPauseAfterBuff);
}

// Adds random buffs from the configured list, but none of them twice.
Task<> SkillActionRandomAddBuff(ActionRun& run) {
    std::vector<int> buffIds = IntsOf(run.row.string_param);
    // A configured 0 still means one draw. The loop also ends when the list runs empty, so 5 draws
    // from 3 ids add 3 buffs.
    const int draws = std::max(1, run.row.int_param1);
    for (int draw = 0; draw < draws && !buffIds.empty(); ++draw) {
        if (draw > 0) co_await RealSeconds(kPauseBetweenBuffs);
        // One draw serves all receivers, so they get the same buff.
        AddBuffToReceivers(run, TakeRandom(buffIds));
    }
    TriggerOnCastBuff(run);
    co_await RealSeconds(kPauseAfterBuff);
}

void SkillActionAddHiddenBuff(ActionRun& run) {
    const int buffId = run.row.int_param1;
    // The small addition makes up for rounding errors before the fraction is cut off: 2.9999
    // counts as 3, while 2.5 still gives 2.
    const int count = run.row.bool_param1 ? Truncate(run.use.MultipleValue + 0.01f) : 1;
    for (ShipObject* ship : run.Receivers(run.row.int_param4 >= 1))
        for (int i = 0; i < count; ++i) ship->BuffManager().AddHiddenBuff(run.host, buffId);
}

// --- Removing

// Returns a search for buffs with the configured id and tag, but without the tag `spared`.
BuffSearch SearchOfRow(const ActionRun& run, StateTagType spared) {
    return {.buffId = run.row.int_param1,
            .buffTagId = run.row.int_param2,
            .randomCount = run.row.int_param3,
            .ignoreStateTagsMask = MaskOf(spared)};
}

// Reads the buff's host, so it has to be called while the buff still exists, that is, inside the
// callback of RemoveBuff.
void RecordRemoval(ActionRun& run, BattleBuff* buff) {
    run.result.AddCountRemovedBuff(buff);
    ClientTasks::Instance().TaskEventListener().OnManuallyRemoveBuff(buff->BuffHost(), buff);
}

void ShowHint(ShipObject* ship, const BattleBuff& removed) {
    if (removed.IsBuff()) ship->Hint("LOC_BATTLELOG_BUFF_REMOVE", kBadHint);
    else ship->Hint("LOC_BATTLELOG_DEBUFF_REMOVE", kGoodHint);
}

void Dispel(ActionRun& run, const BuffSearch& search) {
    const bool passivesActFirst = run.row.int_param5 > 0;
    for (ShipObject* ship : run.Receivers(run.row.int_param4 >= 1)) {
        if (run.IsWeak(ship, run.row.bool_param1)) continue;
        ship->BuffManager().RemoveBuff(search, passivesActFirst, [&](const Buffs& found) {
            for (BattleBuff* buff : found) {
                RecordRemoval(run, buff);
                ShowHint(ship, *buff);
            }
        });
    }
}

void SkillActionRemoveBuff(ActionRun& run) { Dispel(run, SearchOfRow(run, StateTagType::CantRemove)); }

void SkillActionRemoveOtherBuffs(ActionRun& run) {
    // Here int_param2 names the tag to spare, whereas SearchOfRow uses the same column for the tag
    // to look for. The search has neither an id nor a tag, so it is narrowed only by the spared
    // tags.
    const int sparedTag = run.row.int_param2;
    Dispel(run,
           {.randomCount = run.row.int_param3, .ignoreStateTagsMask = MaskOf(StateTagType::CantRemove, sparedTag)});
}

void SkillActionClearHiddenBuff(ActionRun& run) {
    for (ShipObject* ship : run.Receivers(run.row.int_param4 >= 1)) ship->BuffManager().ClearHiddenBuff(false);
}

// --- Moving and copying

// A buff's data, which are still needed after the buff has ended.
struct FoundBuff {
    // Meant for use during the removal only. After that, a copy must be built from the plain
    // values below, as SkillActionTransferTeamBuffToTargets does with the buffs it has collected.
    BattleBuff* original;
    ShipObject* caster;
    int id, turns, shield;
};

std::vector<FoundBuff> SnapshotOf(const Buffs& buffs) {
    std::vector<FoundBuff> found;
    // Stores the turns and the shield that are left, so a copy carries on where the original
    // stood: a buff with 2 turns left arrives with 2. The shield loses its fraction, 120.7
    // becoming 120.
    for (BattleBuff* buff : buffs)
        found.push_back({buff, buff->BuffCater, buff->Id(), buff->LeftDuration(), Truncate(buff->GetLeftShield())});
    return found;
}

// Copies the buff to the ship `to`, which may resist it, depending on the accuracy of the ship `lander`.
void CopyBuff(ActionRun& run, const FoundBuff& buff, ShipObject* to, ShipObject* lander, bool isSteal = false) {
    run.result.AddCountAddedBuff(
        to->BuffManager().AddBuff(lander, buff.caster, buff.id, buff.turns, buff.shield, isSteal));
}

// Takes the list by value, because each draw removes a ship from it. That also ends the loop: if
// no ship is alive, the list runs out and the result is null.
ShipObject* DrawLivingShip(Ships ships) {
    while (!ships.empty())
        if (ShipObject* ship = TakeRandom(ships); ship->IsAlive()) return ship;
    return nullptr;
}

Ships VictimsOfTheft(const ActionRun& run) {
    const int buffId = run.row.int_param1, tag = run.row.int_param2, atMost = run.row.int_param5;
    Ships victims = run.targets;
    // No limit, or one that is not below the number of targets, leaves all of them as victims.
    if (atMost <= 0 || atMost >= std::ssize(victims)) return victims;
    // Narrows the draw to ships that have something to steal. If 3 of 5 living targets carry the
    // buff and the limit is 2, the victims are drawn from those 3. An id takes precedence over a
    // tag, and without either no ship is dropped.
    std::erase_if(victims, [=](const ShipObject* ship) {
        if (IsDead(ship)) return false;
        if (buffId >= 1) return !ship->BuffManager().HasBuffWithId(buffId);
        return tag > 0 && !ship->BuffManager().HasBuffWithTag(StateTagType(tag));
    });
    KeepRandom(victims, atMost);
    return victims;
}

void SkillActionStealBuff(ActionRun& run) {
    const bool forAnyAlly = run.row.int_param4 > 0;
    // Drawn once, before the loop, so a single ship gets everything that is stolen. The owner
    // itself may be drawn as well.
    ShipObject* receiver = run.host && forAnyAlly ? DrawLivingShip(run.host->OwnSide()) : run.host;
    if (!receiver) return;
    for (ShipObject* victim : VictimsOfTheft(run)) {
        if (run.IsWeak(victim, run.row.bool_param1)) continue;
        victim->BuffManager().RemoveBuff(SearchOfRow(run, StateTagType::CantSteal), false, [&](const Buffs& found) {
            for (const FoundBuff& buff : SnapshotOf(found)) {
                RecordRemoval(run, buff.original);
                victim->Hint("LOC_BATTLELOG_BUFF_REMOVE", kBadHint);
                // The receiver is also the lander, so its own accuracy counts and not that of the
                // skill's owner. The buff keeps its first caster.
                CopyBuff(run, buff, receiver, receiver, true);
                receiver->Hint("LOC_BATTLELOG_BUFF_STEAL", kGoodHint);
            }
        });
    }
}

// Removes the ship's buffs that the action can transfer. Calls handOver for each of them first.
template <class HandOver>
void TransferFrom(ActionRun& run, ShipObject& ship, HandOver handOver) {
    ship.BuffManager().RemoveBuff(SearchOfRow(run, StateTagType::CantTransfer), false, [&](const Buffs& found) {
        for (const FoundBuff& buff : SnapshotOf(found)) {
            RecordRemoval(run, buff.original);
            ship.Hint("LOC_BATTLELOG_TRANSFER_DEBUFF", kGoodHint);
            handOver(buff);
        }
    });
}

// Each target that is alive and not weak gets a copy of its own. In a transfer the old carrier
// loses the buff even if no target takes it.
void CopyBuffToTargets(ActionRun& run, const FoundBuff& buff) {
    for (ShipObject* target : run.targets)
        if (run.Affects(target, run.row.bool_param1)) CopyBuff(run, buff, target, run.host);
}

void SkillActionTransferSelfBuffToTargets(ActionRun& run) {
    if (run.host) TransferFrom(run, *run.host, [&](const FoundBuff& buff) { CopyBuffToTargets(run, buff); });
}

// Sets the multiplier for the skill's later actions to 1 plus the number of buffs that the targets receive or resist.
void SkillActionSetMultipleByTransferBuff(ActionRun& run) {
    SkillActionTransferSelfBuffToTargets(run);
    // If nothing was taken from the owner, the multiplier keeps its earlier value.
    if (run.result.DispelledBuffs.empty()) return;
    run.use.ResetMultipleValue();
    // Counts copies, not original buffs: 2 buffs for 3 targets make 6 attempts, so the multiplier
    // becomes 7 even if one of them was resisted.
    run.use.MultipleValue += static_cast<float>(run.result.AddedBuffsCount() + run.result.ResistedBuffsCount);
}

void SkillActionTransferTeamBuffToTargets(ActionRun& run) {
    if (!run.host) return;
    // Everything is collected before anything is handed out. Otherwise, if a target belongs to the
    // same side, a buff just given to it could be taken again when the loop reaches that ship.
    std::vector<FoundBuff> taken;
    for (ShipObject* ship : CopyOf(run.host->OwnSide()))
        if (ship->IsAlive()) TransferFrom(run, *ship, [&](const FoundBuff& buff) { taken.push_back(buff); });
    for (const FoundBuff& buff : taken) CopyBuffToTargets(run, buff);
}

void SkillActionSpreadBuffToTeammates(ActionRun& run) {
    // Relies on the rule that targets is never empty. Only the first target spreads its buffs.
    ShipObject* carrier = run.targets.front();
    if (!run.Affects(carrier, run.row.bool_param1)) return;
    // FindBuff only searches, so the carrier keeps its buffs, and no removal is recorded.
    for (const FoundBuff& buff :
         SnapshotOf(carrier->BuffManager().FindBuff(SearchOfRow(run, StateTagType::CantSpread))))
        for (ShipObject* teammate : Without(carrier->OwnSide(), carrier)) {
            if (IsDead(teammate)) continue;
            CopyBuff(run, buff, teammate, run.host);
            // Shown on the carrier for each copy attempted: 2 buffs and 3 living teammates give 6
            // hints.
            carrier->Hint("LOC_BATTLELOG_SPREAD_DEBUFF", kBadHint);
        }
}

const ActionFamily kBuffActions{
    Action(SkillActionType::AddBuff, SkillActionAddBuff),
    Action(SkillActionType::AddActionRandomAddBuff, SkillActionRandomAddBuff),
    Action(SkillActionType::AddHiddenBuff, SkillActionAddHiddenBuff),
    Action(SkillActionType::RemoveBuff, SkillActionRemoveBuff),
    Action(SkillActionType::RemoveOtherBuffs, SkillActionRemoveOtherBuffs),
    Action(SkillActionType::ClearHiddenBuff, SkillActionClearHiddenBuff),
    Action(SkillActionType::StealBuff, SkillActionStealBuff),
    Action(SkillActionType::TransferSelfBuffToTargets, SkillActionTransferSelfBuffToTargets),
    Action(SkillActionType::SetMultipleByTransferBuff, SkillActionSetMultipleByTransferBuff),
    Action(SkillActionType::TransferTeamBuffToTargets, SkillActionTransferTeamBuffToTargets),
    Action(SkillActionType::SpreadBuffToTeammates, SkillActionSpreadBuffToTeammates),
};

}  // namespace
