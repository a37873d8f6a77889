// Actions that change the durations of buffs, the counters and cooldowns of skills, and the weather.
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/count_skills.h"
#include "framework/assets/asset_paths.h"

namespace {

// --- Buff durations

void SkillActionChangeBuffDuration(ActionRun& run) {
    // The row selects buffs by ID (int_param1) or by state tag (int_param2). If both are below 1
    // there is nothing to select, and the action ends without a hint.
    const int buffId = run.row.int_param1, tag = run.row.int_param2, turns = run.row.int_param3;
    const int atMost = run.row.int_param5;
    const bool hostOnly = run.row.int_param4 >= 1;
    if (buffId < 1 && tag < 1) return;

    // A named buff decides by its own tags whether the hint speaks of a buff or a debuff. The tag
    // of the row decides only if no ID is given or the ID has no row.
    const buff_info_raw* named = buffId >= 1 ? buff_info_raw::GetData(buffId) : nullptr;
    const bool isBuff = named ? named->ContainsStateTag(StateTagType::Buff) : StateTagType(tag) == StateTagType::Buff;
    // Zero turns count as shortening here, because only values from 1 up lengthen.
    const bool lengthens = turns >= 1;
    const char* hint = isBuff ? (lengthens ? "LOC_BATTLELOG_BUFFTIME_INCREASE" : "LOC_BATTLELOG_BUFFTIME_DECREASE")
                              : (lengthens ? "LOC_BATTLELOG_DEBUFFTIME_INCREASE" : "LOC_BATTLELOG_DEBUFFTIME_DECREASE");
    for (ShipObject* ship : run.Receivers(hostOnly)) {
        // Dead ships are skipped here only if the action is limited to the host; otherwise the
        // list from Receivers is taken as it is.
        if ((hostOnly && IsDead(ship)) || run.IsWeak(ship, run.row.bool_param1)) continue;
        const int changed = ship->BuffManager().ChangeBuffDuration(buffId, tag, turns, atMost);
        // Shows one hint for each change counted by ChangeBuffDuration. A longer buff and a
        // shorter debuff are both good for the ship: for a debuff with -1 turns, isBuff and
        // lengthens are both false, so they are equal and the hint is the good one.
        for (int i = 0; i < changed; ++i) ship->Hint(hint, isBuff == lengthens ? kGoodHint : kBadHint);
    }
}

// --- Counts

void ChangeCountsOf(const ShipObject& ship, const skill_action_raw& row) {
    // int_param1 chooses the direction: 1 adds, 0 subtracts. With another value the count stays as
    // it is, but the skill is still notified, with false for a real change.
    const bool adds = row.int_param1 == 1, subtracts = row.int_param1 == 0;
    const int amount = row.int_param2, lowestId = row.int_param3, highestId = row.int_param4;
    for (BattleSkillData* skill : CountSkillsOf(ship, lowestId, highestId)) {
        const int before = skill->CurCount;
        if (adds) {
            // A skill becomes usable only when its count is full and then stays so until the count
            // is back at 0. With Count 5, adding 2 to 1 gives 3 and leaves the blocked state
            // alone; adding 3 more is capped at 5 and unblocks the skill.
            skill->CurCount = std::min(before + amount, skill->Count);
            if (skill->CurCount == skill->Count) skill->SetIsBlocked(false);
        } else if (subtracts) {
            skill->CurCount = std::max(before - amount, 0);
            if (skill->CurCount == 0) skill->SetIsBlocked(true);
        }
        // Runs even if a limit swallowed the change, and then passes false. AsPassive gives null
        // for skills that are neither passive nor count skills, so CountSkillsOf must not return
        // others.
        skill->AsPassive()->ChangeCountValue(skill->CurCount != before);
    }
}

void SkillActionChangeCountValue(ActionRun& run) {
    for (const ShipObject* target : run.targets) ChangeCountsOf(*target, run.row);
}

// The targets serve only as a number: the counts of the host change once for each of them. With
// three targets and an int_param2 of 1, the count of the host moves by 3, with the limits applied
// at each step.
void SkillActionChangeCountValueByHpCritical(ActionRun& run) {
    if (!run.host) return;
    for (size_t i = 0; i < run.targets.size(); ++i) ChangeCountsOf(*run.host, run.row);
}

// Changes the counts of the host once for each matching target. An int_param5 of 1 or more matches
// targets with the color of the host, a lower value those with a different color.
void SkillActionChangeCountValueByColor(ActionRun& run) {
    const bool countsSameColor = run.row.int_param5 >= 1;
    if (!run.host) return;
    for (const ShipObject* target : run.targets)
        if ((target->Row().color_type == run.host->Row().color_type) == countsSameColor)
            ChangeCountsOf(*run.host, run.row);
}

void SkillActionSetCountValue(ActionRun& run) {
    const int count = run.row.int_param1, lowestId = run.row.int_param3, highestId = run.row.int_param4;
    for (const ShipObject* target : run.targets)
        for (BattleSkillData* skill : CountSkillsOf(*target, lowestId, highestId)) {
            skill->SetIsBlocked(false);
            // The new count is capped at the maximum of the skill. std::exchange hands back the
            // old count, which shows whether anything really changed.
            const int before = std::exchange(skill->CurCount, std::min(count, skill->Count));
            if (count != 0) skill->AsPassive()->ChangeCountValue(skill->CurCount != before);
        }
}

// SetMultiple runs once for each count skill of the host. A host without one leaves the multiple
// untouched.
void SkillActionSetMultipleByCount(ActionRun& run) {
    if (!run.host) return;
    for (const BattleSkillData* skill : CountSkillsOf(*run.host, 0, 0))
        run.SetMultiple(static_cast<float>(skill->CurCount));
}

// --- Skills that the strategy must not use

void SkillActionClearForbidSkill(ActionRun& run) {
    if (run.host) run.host->SkillManager().ForbidSkills.clear();
}

// Replaces the whole list instead of adding to it. IDs of 0 or less mean an unused column and are
// dropped, so a row with two zeros empties the list just as SkillActionClearForbidSkill does.
void SkillActionSetForbidSkill(ActionRun& run) {
    const std::vector<int> ids{run.row.int_param1, run.row.int_param2};
    if (run.host) run.host->SkillManager().ForbidSkills = Where(ids, [](int id) { return id > 0; });
}

// --- Cooldowns

constexpr int kWholeCooldown = 100;  // more turns than any cooldown

// Only the sign of turns matters. A shorter cooldown is good news for the ship, a longer one bad.
void HintCooldownChange(ShipObject* ship, int turns) {
    if (turns < 0) ship->Hint("LOC_BATTLELOG_CD_DECREASE", kGoodHint);
    else ship->Hint("LOC_BATTLELOG_CD_INCREASE", kBadHint);
}

// Works on the running skill itself. BattleSkillData::Run has already put it on its full cooldown
// before the components start, so with a base of 4 turns a change of -1 leaves 3.
void ChangeOwnCooldown(ActionRun& run, int turns) {
    ShipObject* host = run.skill.HostShip();
    if (!host || run.IsWeak(host, run.row.bool_param1)) return;
    run.skill.ChangeCd(turns);
    HintCooldownChange(host, turns);
}

// This check also announces the refusal to the hub. Call it last, when nothing else prevents the
// longer cooldown, or a refusal is reported for a change that would not have happened.
bool BlocksLongerCooldowns(ShipObject* ship) {
    if (!ship->HasStateTag(StateTagType::CantIncreaseSkillCooldown)) return false;
    Hub().OnShipAddBattleBuffFailed(ship, true, true);
    return true;
}

void SkillActionChangeSkillCd(ActionRun& run) {
    const int turns = run.row.int_param1, atMost = run.row.int_param3, skillId = run.row.int_param5;
    const bool ofThisSkill = run.row.int_param2 >= 1, hostOnly = run.row.int_param4 == 1;
    if (turns == 0) return;
    // A row for the running skill ends here, so the limit, the skill ID and the host-only switch
    // have no effect on it.
    if (ofThisSkill) return ChangeOwnCooldown(run, turns);
    for (ShipObject* ship : run.Receivers(hostOnly)) {
        // The order matters: the ship must be affected and the cooldown must grow before
        // BlocksLongerCooldowns is asked, since that call reports a refusal.
        if (!run.Affects(ship, run.row.bool_param1) || (turns > 0 && BlocksLongerCooldowns(ship))) continue;
        ship->SkillManager().ChangeSkillCd(turns, atMost, skillId);
        HintCooldownChange(ship, turns);
    }
}

// If int_param5 is 1, resets the cooldowns of random active skills, otherwise of the skill with the index in
// int_param4.
void ResetCooldownsOfHost(ShipObject& host, const skill_action_raw& row) {
    const int atMost = row.int_param3, index = row.int_param4;
    const auto& skills = host.SkillManager().BattleSkills();
    if (row.int_param5 == 1) {
        auto active = Where(skills, &BattleSkillData::IsActive);
        // A limit of 0 means that no random choice is made and the cooldowns of all active skills
        // are reset.
        if (atMost != 0) KeepRandom(active, atMost);
        // ChangeCd clamps at 0, so a change of -100 ends a cooldown of any length: with 3 turns
        // left, 3 - 100 becomes 0.
        for (BattleSkillData* skill : active) skill->ChangeCd(-kWholeCooldown);
    } else if (index >= 0 && index < std::ssize(skills)) {
        // The index is a position in the skill list of the host, not a skill ID. An index outside
        // the list resets nothing and shows no hint.
        skills[index]->ChangeCd(-kWholeCooldown);
        HintCooldownChange(&host, -kWholeCooldown);
    }
}

void SkillActionResetSkillCd(ActionRun& run) {
    const bool ofThisSkill = run.row.int_param2 >= 1;
    const int atMost = run.row.int_param3;
    if (ofThisSkill) ChangeOwnCooldown(run, -kWholeCooldown);
    else if (run.host) ResetCooldownsOfHost(*run.host, run.row);
    // ResetCooldownsOfHost has reset just the chosen skills of the host. If the host is also a
    // target, it must be left out here, or the loop would reset further skills. When the row is
    // about the running skill, the targets stay complete.
    for (ShipObject* target : ofThisSkill ? run.targets : Without(run.targets, run.host)) {
        if (run.IsWeak(target, run.row.bool_param1)) continue;
        target->SkillManager().ChangeSkillCd(-kWholeCooldown, atMost, 0);
        HintCooldownChange(target, -kWholeCooldown);
    }
}

void SkillActionPutSkillOnCd(ActionRun& run) {
    const int atMost = run.row.int_param3;
    for (ShipObject* target : run.targets) {
        // The checks run from silent to announced: IsWeak skips the ship without a report from
        // here, and a ship protected from longer cooldowns is reported before CalculateBuffReceive
        // is asked. A target thus gets at most one failure report from this loop.
        if (run.IsWeak(target, run.row.bool_param1) || BlocksLongerCooldowns(target)) continue;
        if (!target->CalculateBuffReceive(run.host, false)) {
            Hub().OnShipAddBattleBuffFailed(target, true, false);
            continue;
        }
        // Adds up the turns that were put on all targets. SkillActionSetMultipleByPutSkillCooldown
        // reads the same field from lastResult.
        run.result.AddSkillCDCountValue += target->SkillManager().ChangeSkillCd(kWholeCooldown, atMost, 0).turns;
        HintCooldownChange(target, kWholeCooldown);
    }
}

void SkillActionSetMultipleBySkillCooldown(ActionRun& run) {
    // Adds the remaining turns of every skill of every target: two ships with cooldowns 2, 0 and
    // 3, 1 give a multiple of 6.
    const int turns = SumOf(run.targets, [](const ShipObject* ship) {
        return SumOf(ship->SkillManager().BattleSkills(), &BattleSkillData::CurrentCD);
    });
    // The reset comes first, so that the new multiple doesn't build on the value of an earlier
    // action.
    run.use.ResetMultipleValue();
    run.SetMultiple(static_cast<float>(turns));
}

// Depends on its place in the skill: it reads lastResult, so it has to follow an action that
// filled AddSkillCDCountValue, such as SkillActionPutSkillOnCd.
class SkillActionSetMultipleByPutSkillCooldown : public SkillActionBase {
    bool StartAction(ActionRun& run) override {
        run.use.ResetMultipleValue();
        run.SetMultiple(static_cast<float>(run.lastResult.AddSkillCDCountValue));
        return true;
    }
};

// --- Other actions

class SkillActionChangeWeather : public SkillActionBase {
    Task<> PreAction(ActionRun& run) override {
        const std::string& effect = run.row.string_param;
        if (run.host && !effect.empty())
            run.host->View().SpawnEffect(GlobalDefine::BATTLE_SKILL_EFFECTS_PREFAB_PATH + effect, true);
        // The base step still has to be awaited, as it holds the waiting time of the row. The
        // effect is spawned before it and so is already there during the wait.
        co_await SkillActionBase::PreAction(run);
    }

    Task<> DoAction(ActionRun& run) override {
        // The weather changes even without a host. Only the effect and the hint need a ship to
        // appear on.
        Battle().WeatherController().ChangeCurrentWeather(run.row.int_param1);
        if (run.host) run.host->Hint("LOC_BATTLELOG_WEATHER", kNeutralHint);
        co_return;
    }
};

// Has no effect. It only waits for the times in its row of skill_action.
class SkillActionCombatItemAttack : public SkillActionBase {};

// Ties each type to its code. A plain function is enough for an action that does its work in one
// call; a class is registered where a step such as PreAction or StartAction is overridden. An
// action written above has no effect on rows until it has an entry here.
const ActionFamily kSkillStateActions{
    Action(SkillActionType::ChangeBuffDuration, SkillActionChangeBuffDuration),
    Action(SkillActionType::ChangeCountValue, SkillActionChangeCountValue),
    Action(SkillActionType::ChangeCountValueByHpCritical, SkillActionChangeCountValueByHpCritical),
    Action(SkillActionType::ChangeCountValueByColor, SkillActionChangeCountValueByColor),
    Action(SkillActionType::SetCountValue, SkillActionSetCountValue),
    Action(SkillActionType::SetMultipleByCount, SkillActionSetMultipleByCount),
    Action(SkillActionType::SetForbidSkill, SkillActionSetForbidSkill),
    Action(SkillActionType::ClearForbidSkill, SkillActionClearForbidSkill),
    Action(SkillActionType::ChangeSkillCd, SkillActionChangeSkillCd),
    Action(SkillActionType::ResetSkillCooldown, SkillActionResetSkillCd),
    Action(SkillActionType::PutSkillOnCooldown, SkillActionPutSkillOnCd),
    Action(SkillActionType::SetMultipleBySkillCooldown, SkillActionSetMultipleBySkillCooldown),
    Action<SkillActionSetMultipleByPutSkillCooldown>(SkillActionType::SetMultipleByPutSkillCooldown),
    Action<SkillActionChangeWeather>(SkillActionType::ChangeWeather),
    Action<SkillActionCombatItemAttack>(SkillActionType::CombatItemAttack),
};

}  // namespace
