/*
 * Turns a target type into ships, as seen from a host and its two sides. FindPossibleTargets lists
 * the candidates for a type, while FindSelectedTargets returns the ships affected, combining a
 * selected ship with random draws where the type asks for it. The two wrappers read type, count
 * and repeat rule from a skill's or a component's row. IsMultiTarget and MergeAttackType instead
 * classify how widely an attack reaches.
 */
#include "battle/skills/skill_target_selector.h"

#include "battle/battle.h"

namespace SkillTargetSelector {

using enum TargetType;

namespace {

// Dead ships that cannot be revived are left out of the groups of dead ships built with this test.
bool IsRevivable(const ShipObject* ship) { return !ship->IsAlive() && ship->CanRevive(); }

// Takes `first` by value, so the side's own list is copied and not extended.
Ships Joined(Ships first, const Ships& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

}  // namespace

Ships FindPossibleTargets(TargetType targetType, ShipObject& host, bool ignoreInvisible) {
    const Ships &own = host.OwnSide(), &rivals = host.RivalSide();
    switch (targetType) {
        case Self: return {&host};
        case SpecifiedEnemyAndRandom:
        case AllEnemy: {
            const Ships seen =
                Where(rivals, [=](auto* s) { return s->IsAlive() && (ignoreInvisible || !s->IsInvisible()); });
            return seen.empty() ? Living(rivals) : seen;
        }
        case SpecifiedTeammateAndRandom:
        case AllTeammate: return Living(own);
        case SpecifiedTeammateAndRandomExceptSelf:
        case AllTeammateExceptSelf:
        case AllOnBattleFieldExceptSelf: return Without(Living(own), &host);
        case SpecifiedDeadTeammateAndRandom:
        case AllDeadTeammate:
        // The host is removed for all three types, whereas FindSelectedTargets keeps it for
        // AllDeadTeammate.
        case AllDeadTeammateExceptSelft: return Without(Where(own, IsRevivable), &host);
        case SpecifiedDeadEnemyAndRandom:
        case AllDeadEnemy: return Where(rivals, IsRevivable);
        case AllOnBattleField: return Living(Joined(own, rivals));
        case AllDeadOnBattleField: return Where(Joined(own, rivals), IsRevivable);
        case AllTeammateWithDead: return own;
        // Types that are drawn at random or depend on earlier results, such as RandomEnemy or
        // HitTarget, have no candidates here.
        default: return {};
    }
}

Ships FindSelectedTargets(TargetType targetType, int randomCount, bool noRepeat, ShipObject* host,
                          ShipObject* selectedTarget) {
    if (!host) return {};
    const Ships &own = host->OwnSide(), &rivals = host->RivalSide();
    // The random ships come on top of the selected one: SpecifiedEnemyAndRandom with a count of 2
    // gives up to three targets. The selected ship is added without a check of its side or state,
    // and if it is null only the draws remain.
    const auto draw = [&](ShipObject* first, const Ships& group, bool alive, bool exceptSelf = false) {
        Ships targets;
        if (first) targets.push_back(first);
        if (randomCount > 0) AddRandomTargetFromGroup(host, targets, group, randomCount, exceptSelf, alive, noRepeat);
        return targets;
    };
    switch (targetType) {
        case Self: return {host};
        case SpecifiedEnemyAndRandom: return draw(selectedTarget, rivals, true);
        case SpecifiedTeammateAndRandom: return draw(selectedTarget, own, true);
        case SpecifiedTeammateAndRandomExceptSelf: return draw(selectedTarget, own, true, true);
        case SpecifiedDeadTeammateAndRandom: return draw(selectedTarget, own, false);
        case SpecifiedDeadEnemyAndRandom: return draw(selectedTarget, rivals, false);
        case RandomEnemy: return draw(nullptr, rivals, true);
        case RandomTeammate: return draw(nullptr, own, true);
        // Invisible rivals are included here, unlike in FindPossibleTargets.
        case AllEnemy: return Living(rivals);
        case AllTeammate:
        case AllOnBattleField: return Living(own);
        case AllTeammateExceptSelf:
        case AllOnBattleFieldExceptSelf: return Without(Living(own), host);
        case AllDeadTeammate:
        case AllDeadOnBattleField: return Where(own, IsRevivable);
        case AllDeadTeammateExceptSelft: return Without(Where(own, IsRevivable), host);
        case AllDeadEnemy: return Where(rivals, IsRevivable);
        case AllTeammateWithDead: return own;
        // Without removes a null selection, so the result is empty and does not contain a null
        // ship.
        case SourceIsWhereReduceActionBar: return Without({GamePlay().CurrentSelectedActionTarget}, nullptr);
        // Types that refer to an earlier component or to the current result end here with no
        // ships. ShipSkillComponent::FindTargets has to resolve them first.
        default: return {};
    }
}

Ships FindSelectedTargetsWithSkillData(ShipObject* host, const BattleSkillData& skill, ShipObject* selectedTarget) {
    const skill_info_raw& row = skill.Row();
    return FindSelectedTargets(TargetType(row.skill_target), row.random_target_num, row.no_repeat_target, host,
                               selectedTarget);
}

Ships FindSelectedTargetsWithComponentData(ShipObject* host, const ShipSkillComponent& component,
                                           ShipObject* selectedTarget) {
    const skill_component_raw& row = component.ComponentData();
    return FindSelectedTargets(TargetType(row.skill_target), row.random_target_num, row.no_repeat_target, host,
                               selectedTarget);
}

// `candidates` is a copy, so erasing from it leaves the side unchanged. Ships already in
// `selected` count as repeats, which keeps a selected target from being drawn again under
// noRepeat.
void AddRandomTargetFromGroup(const ShipObject* host, Ships& selected, Ships candidates, int randomCount,
                              bool exceptSelf, bool aliveShip, bool noRepeat) {
    while (randomCount > 0 && !candidates.empty()) {
        const auto drawn = candidates.begin() + RandomIndex(candidates);
        const bool fits = (*drawn)->IsAlive() == aliveShip && !(exceptSelf && *drawn == host) &&
                          !(noRepeat && std::ranges::count(selected, *drawn));
        if (fits) {
            selected.push_back(*drawn);
            --randomCount;
        }
        // Each round either removes a candidate or lowers randomCount, so the loop ends. With one
        // fitting ship and a count of 3, it is added three times if repeats are allowed and once
        // if not.
        if (!fits || noRepeat) candidates.erase(drawn);
    }
}

bool IsChosen(TargetType type) {
    return type == SpecifiedEnemyAndRandom || type == SpecifiedDeadEnemyAndRandom ||
           type == SpecifiedTeammateAndRandom || type == SpecifiedTeammateAndRandomExceptSelf ||
           type == SpecifiedDeadTeammateAndRandom;
}

// A count of 1 is enough for SpecifiedEnemyAndRandom, because the drawn ship joins the selected
// one. Types that target only teammates return false.
bool IsMultiTarget(TargetType type, int randomCount) {
    return type == AllEnemy || type == AllOnBattleField ||
           ((type == SpecifiedEnemyAndRandom || type == RandomEnemy) && randomCount >= 1);
}

BattleSkillAttackRangeType MergeAttackType(BattleSkillAttackRangeType type1, BattleSkillAttackRangeType type2,
                                           bool isMultiTarget) {
    // Relies on the enum's order from None to UnionAttack. SingleTarget with None becomes
    // MultiTarget if isMultiTarget is set, while None and UnionAttack stay as they are.
    const auto larger = std::max(type1, type2);
    return isMultiTarget && larger == BattleSkillAttackRangeType::SingleTarget ? BattleSkillAttackRangeType::MultiTarget
                                                                               : larger;
}

}  // namespace SkillTargetSelector
