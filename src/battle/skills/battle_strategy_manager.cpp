/*
 * Chooses the skill and target for a ship's automatic action from configured rules.
 * AutoSelectTarget takes the strategy that fits the battle and walks its rules in order: the
 * conditions must hold, then a skill is picked, then a target for that skill, and Select makes the
 * choice current and announces it. A rule without a skill or target hands over to the next one,
 * and the default skill is the fallback. The current skill lives in the ship's skill manager, so
 * even a refused choice changes it.
 */
#include "battle/skills/battle_strategy_manager.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_npc_raw.h"
#include "framework/assets/asset_paths.h"

namespace {

const battle_npc_raw* NpcOf(const ShipObject& ship) {
    return ship.Data().IsPveEnemy() ? ship.Data().PveEnemyShipInfo()->NpcData : nullptr;
}

// Only the first list that isn't empty counts. With AllBuffId {1, 2} and AnyBuffId {3}, the ship
// needs buffs 1 and 2, and buff 3 is ignored. If all lists are empty, any ship passes.
bool HasBuffsOf(const BattleStrategyBuffConditionInfo& info, const ShipObject& ship) {
    const BattleBuffManager& buffs = ship.BuffManager();
    const auto hasId = [&](int id) { return buffs.HasBuffWithId(id); };
    if (!info.AllBuffId.empty()) return std::ranges::all_of(info.AllBuffId, hasId);
    if (!info.AnyBuffId.empty()) return std::ranges::any_of(info.AnyBuffId, hasId);
    if (!info.AllBuffTagMasks.empty())
        return std::ranges::all_of(info.AllBuffTagMasks, [&](uint64_t mask) { return buffs.HasAllStateTag(mask); });
    return info.AnyBuffTagMasks.empty() ||
           std::ranges::any_of(info.AnyBuffTagMasks, [&](uint64_t mask) { return buffs.HasAnyStateTag(mask); });
}

bool IsShipOf(const BattleStrategyConditionShipTypeInfo& info, const ship_info_raw& ship) {
    const auto fits = [](int wanted, int value) { return wanted <= 0 || wanted == value; };
    // A ship id decides alone. Otherwise each wanted value of 0 or less fits any ship.
    if (info.ShipId > 0) return ship.id == info.ShipId;
    return fits(info.ShipType, ship.ship_type) && fits(info.ShipColorType, ship.color_type) &&
           fits(info.ShipNation, ship.nation);
}

// Returns the skill of the ship's skill button with this number. The first button has number 1. Returns null if the
// button shows a passive skill or doesn't exist.
BattleSkillData* SkillOfButton(const BattleSkillManager& manager, int number) {
    // The number must be at least 1, which PickSkill checks, because number - 1 is the index. With
    // two buttons, number 3 gives null.
    const auto shown = Where(manager.BattleSkills(), &BattleSkillData::HasButton);
    return number <= std::ssize(shown) && shown[number - 1]->IsActive() ? shown[number - 1] : nullptr;
}

}  // namespace

bool BattleStrategyConditionCompare::CheckCompareIntValue(int value) const {
    return ValueCompareUtil::CompareValue(ValueCompareType(CompareType), value, CompareIntValue);
}

bool BattleStrategyConditionCompare::CheckComparePercentValue(float value) const {
    return ValueCompareUtil::CompareValue(ValueCompareType(CompareType), value, ComparePercentValue);
}

BattleStrategyManager::BattleStrategyManager(ShipObject& hostShip) : mHostShip(hostShip) {
    const battle_npc_raw* npc = NpcOf(hostShip);
    LoadStrategyConfig(npc ? npc->ship_ai : "");
}

void BattleStrategyManager::LoadStrategyConfig(const std::string& config) {
    const std::string path =
        GlobalDefine::BATTLE_STRATEGY_CONFIG_PATH + (config.empty() ? "CommonStrategy" : config) + ".asset";
    // If the asset isn't found, the list loaded before stays in use. After a failed first load it
    // is null, and AutoSelectTarget goes straight to the default skill.
    if (const auto* list = Stage().Data<BattleStrategyConfigListAsset>(path)) mStrategyConfigList = list;
}

bool BattleStrategyManager::AutoSelectTarget() {
    if (const BattleStrategyConfigAsset* strategy = FindStrategy())
        for (const BattleStrategySingleRule& rule : strategy->RuleList) {
            if (!std::ranges::all_of(rule.Conditions, [&](const auto& each) { return CheckCondition(each); })) continue;
            BattleSkillData* skill = PickSkill(rule.PickSkill);
            ShipObject* target = skill ? ChooseTarget(*skill, rule.PickTarget) : nullptr;
            if (!target) continue;
            // If the chosen target is refused, later rules aren't tried and the default skill
            // takes over.
            if (Select(skill, target)) return true;
            break;
        }
    BattleSkillManager& skills = mHostShip.SkillManager();
    // The default skill must be current before its targets are read, because a refused Select
    // leaves the rule's skill current.
    skills.SetCurrentSkill(skills.DefaultSkill());
    const Ships& targets = skills.PossibleTargetsForCurrentSkill();
    return !targets.empty() && Select(skills.DefaultSkill(), targets[0]);
}

bool BattleStrategyManager::Select(BattleSkillData* skill, ShipObject* target) {
    mHostShip.SkillManager().SetCurrentSkill(skill);
    if (!mHostShip.SkillManager().IsPossibleTarget(target)) return false;
    Hub().OnSelectActionTarget(target);
    return true;
}

// The first entry whose scenario fits wins. The last entry is the fallback, taken without a look
// at its scenario. CheckStrategyScenario refuses ships that aren't on the player's side, so those
// get the last entry.
const BattleStrategyConfigAsset* BattleStrategyManager::FindStrategy() const {
    if (!mStrategyConfigList) return nullptr;
    const auto& entries = mStrategyConfigList->BattleStrategyList;
    for (const BattleStrategyConfig& entry : entries)
        if (&entry == &entries.back() || CheckStrategyScenario(entry.Scenario)) return entry.StrategyAsset.get();
    return nullptr;
}

bool BattleStrategyManager::CheckStrategyScenario(const BattleStrategyScenario& scenario) const {
    if (!mHostShip.IsPlayerSide()) return false;
    // With SpecifiedBattleNpcId set, only the NPC list decides and the battle mode is ignored.
    // With neither flag set, the scenario fits no battle.
    if (!scenario.SpecifiedBattleNpcId)
        return scenario.SpecifiedBattleMode && Battle().Info().ModeType == scenario.BattleMode;
    return FirstOf(mHostShip.RivalSide(), [&](auto* ship) {
        return NpcOf(*ship) && std::ranges::count(scenario.BattleNpcList, NpcOf(*ship)->id);
    });
}

Ships BattleStrategyManager::CollectShipList(BattleStrategyConditionGroupType group) const {
    using enum BattleStrategyConditionGroupType;
    if (group == CurrentActing) return {&mHostShip};
    Ships ships;
    if (group == SelfGroup || group == AllGroups) ships = mHostShip.OwnSide();
    if (group == RivalGroup || group == AllGroups) std::ranges::copy(mHostShip.RivalSide(), std::back_inserter(ships));
    return ships;
}

bool BattleStrategyManager::CheckCondition(const BattleStrategyConditionInfo& info) const {
    using Type = BattleStrategyConditionType;
    using enum BattleStrategyConditionGroupInfoType;
    const Ships ships = CollectShipList(info.ConditionGroupType);
    // AllOfGroup ignores the configured count and is true for an empty list. AnyOfGroup compares
    // the number of ships that pass: if 2 of 3 pass, 2 is compared with CompareIntValue. Other
    // kinds of group test fail.
    const auto holds = [&](const BattleStrategyCompareInfo& count, auto test) {
        if (info.ConditionGroupInfoType == AllOfGroup) return std::ranges::all_of(ships, test);
        return info.ConditionGroupInfoType == AnyOfGroup &&
               count.CompareInfo.CheckCompareIntValue(CountIf(ships, test));
    };
    switch (info.ConditionType) {
        case Type::HpCondition:
            // The compared value is a fraction: 300 of 1000 HP gives 0.3, so the limit needs the
            // same scale.
            return holds({}, [&](const ShipObject* ship) {
                return info.HpCondition.CompareInfo.CheckComparePercentValue(ship->GetCurrentHp() /
                                                                             ship->GetShipAttribute(Attr::HP));
            });
        case Type::SpecifiedBuffCountCondition:
            return holds(info.BuffCondition,
                         [&](const ShipObject* ship) { return HasBuffsOf(info.BuffCondition, *ship); });
        case Type::ShipType:
            return holds(info.ShipCondition,
                         [&](const ShipObject* ship) { return IsShipOf(info.ShipCondition, ship->Row()); });
        case Type::DeadShipCountCondition: return holds(info.DeadShipCondition, IsDead);
        case Type::AliveShipCountCondition: return holds(info.AliveShipCondition, IsAlive);
        case Type::TimeAndWeatherCondition: {
            const auto& wanted = info.WeatherCondition;
            const BattleWeatherController& now = Battle().WeatherController();
            return (!wanted.CheckTime || now.CurrentDayTimeType() == wanted.TimeType) &&
                   (!wanted.CheckWeather || now.CurrentWeatherType() == wanted.WeatherType);
        }
    }
    return true;
}

BattleSkillData* BattleStrategyManager::PickSkill(const BattleStrategyPickSkill& pick) const {
    const BattleSkillManager& manager = mHostShip.SkillManager();
    auto ready = Where(manager.BattleSkills(), [&](auto* skill) {
        return skill->IsNatureSkill && skill->IsActive() && skill->CurrentCD == 0 &&
               !std::ranges::count(manager.ForbidSkills, skill->Id());
    });
    // With nothing ready or active skills blocked, the wishes in `pick` are dropped in favor of
    // the default skill.
    if (ready.empty() || mHostShip.HasStateTag(StateTagType::BlockActiveSkill)) return manager.DefaultSkill();
    // The order decides which skill the tag searches below find first. With HighPriorityFirst,
    // cooldown only breaks ties: intensities 3, 3, 1 with cooldowns 2, 4, 9 put the cooldowns in
    // the order 4, 2, 9. With MoreCooldownFirst alone the order is 9, 4, 2.
    if (pick.HighPriorityFirst || pick.MoreCooldownFirst)
        std::ranges::stable_sort(ready, std::greater(), [&](const BattleSkillData* skill) {
            return std::pair(pick.HighPriorityFirst ? skill->Row().skill_intensity : 0, skill->BaseCD());
        });

    BattleSkillData* picked =
        FirstOf(ready, [&](auto* skill) { return pick.SkillId > 0 && skill->Id() == pick.SkillId; });
    // Buttons are counted over the manager's own list, because filtering and sorting have shifted
    // the positions in `ready`.
    if (!picked && pick.SkillIndex > 0) picked = SkillOfButton(manager, pick.SkillIndex);
    if (!picked && !pick.AllSkillTags.empty())
        picked = FirstOf(ready, [&](auto* skill) { return skill->SkillData().HasAllTags(pick.AllSkillTags); });
    if (!picked && !pick.AnySkillTags.empty())
        picked = FirstOf(ready, [&](auto* skill) { return skill->SkillData().HasAnyTag(pick.AnySkillTags); });
    return picked;
}

ShipObject* BattleStrategyManager::ChooseTarget(const BattleSkillData& skill,
                                                const BattleStrategyPickTarget& pick) const {
    Ships ships = mHostShip.SkillManager().FindPossibleTargets(skill, false);
    for (const PickTargetType requirement : pick.RequirementList)
        std::erase_if(ships, [&](const ShipObject* ship) {
            // Equal HP is enough for OnlyHigherHp: if the host has 500 HP, a ship with 499 is
            // removed and one with 500 stays.
            return (requirement == PickTargetType::OnlyHigherHp && ship->GetCurrentHp() < mHostShip.GetCurrentHp()) ||
                   (requirement == PickTargetType::OnlyNonBoss && ship->Data().IsBoss());
        });
    if (ships.empty()) return nullptr;
    // The focus target beats all priorities, but only if it met the requirements.
    if (std::ranges::count(ships, GamePlay().CurrentFocusTarget())) return GamePlay().CurrentFocusTarget();

    // Each priority keeps the ships with the best score, and the next one breaks the tie.
    // LowRarity then LessHp on rarities 3, 2, 2 with 100, 900, 400 HP drops the first ship, then
    // keeps the one with 400 HP.
    for (const PickTargetType priority : pick.PriorityList) {
        std::optional<float> best;
        // An empty optional is less than any value. If no ship gets a score, `best` stays empty,
        // equals all scores and keeps all ships.
        for (const ShipObject* ship : ships) best = std::max(best, Score(priority, skill, *ship));
        Ships kept = Where(ships, [&](auto* ship) { return Score(priority, skill, *ship) == best; });
        // Of several bosses only the first is kept, so later priorities can't choose between them.
        // Without a boss, all ships tie at 0 and stay.
        if (priority == PickTargetType::BossFirst && best == 1.0f) kept.resize(1);
        // A NaN score, such as 0 / 0, isn't equal to itself and can leave `kept` empty. The old
        // list then stays, so that ships[0] exists.
        if (!kept.empty()) ships = std::move(kept);
    }
    return ships[0];
}

// Returns how well the ship fits as a target (higher is better), or no value if `type` doesn't apply.
std::optional<float> BattleStrategyManager::Score(PickTargetType type, const BattleSkillData& skill,
                                                  const ShipObject& ship) const {
    using enum PickTargetType;
    // The negative sign lets the smallest value win: 400 HP scores -400 and beats -900.
    const float sign =
        type == LowRarity || type == LessPower || type == LessHp || type == LowLevel || type == LessHpPercent ? -1 : 1;
    switch (type) {
        case HighRarity:
        case LowRarity: return sign * ship.Row().rarity;
        case MorePower:
        case LessPower: return ship.Data().ShipItem() ? sign * std::trunc(ship.Data().ShipItem()->TotalPower()) : 0;
        case MoreHp:
        case LessHp: return sign * ship.GetCurrentHp();
        case HighLevel:
        case LowLevel: return sign * ship.Data().ShipLevel;
        case MoreHpPercent:
        case LessHpPercent: return sign * ship.GetCurrentHp() / ship.GetRealMaxHp();
        case MoreBuff:
        case MoreDebuff: return ship.BuffManager().GetBuffOrDebuffCount(type == MoreBuff);
        case BossFirst: return ship.Data().IsBoss();
        case StrongAttack: {
            using enum ShipColorAgainstEffectType;
            const auto relation = mHostShip.ColorAgainst(ship);
            return relation == ColorEffectStrong ? 1 : relation == ColorEffectWeak ? -1 : 0;
        }
        case HigherDamage: {
            const skill_info_raw& row = skill.Row();
            // The lists are read in pairs, so their lengths must match. The check depends only on
            // the skill, so it fails for all ships alike and the priority has no effect.
            if (row.damage_base.empty() || row.damage_base.size() != row.damage_percent.size()) return std::nullopt;
            float damage = 0;
            for (size_t i = 0; i < row.damage_base.size(); ++i)
                damage += mHostShip.GetShipAttribute(Attributes::IntToEnum(row.damage_base[i])) * row.damage_percent[i];
            // Attributes 200 and 100 with factors 1.5 and 0.5 add up to 350. A color effect of 0.2
            // makes it 420, and a defense of 70 gives a score of 6.
            return damage * (1 + SystemConfig::CalculateShipColorTypeEffect(mHostShip.ColorAgainst(ship))) /
                   ship.GetShipAttribute(Attr::DEFENSE);
        }
        default: return std::nullopt;
    }
}
