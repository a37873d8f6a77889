/*
 * Applies the modules that the player has collected in the maze, in two ways. The constructor
 * merges modules of one group, creates skills for those that trigger by themselves, and keeps the
 * rest for individual ships. TriggerModules later uses the prepared skills at their timing, while
 * ApplyMazeModulesToShip adds the skills of the other modules to a player ship that fits them.
 * Some levels depend on totals over the whole collection, so CollectModules must finish before any
 * level is updated.
 */
#include "battle/rules/battle_maze_module_manager.h"

#include "battle/battle.h"
#include "config/maze_module_info_raw.h"

namespace {

constexpr int kLevelsByWins = 1, kLevelsByRareModules = 2;

// Group-wide and random target types start from the first ship of the side in question; other
// types get no preselected target.
ShipObject* PreselectedTargetOf(const BattleSkillData& skill) {
    switch (TargetType(skill.Row().skill_target)) {
        case TargetType::AllTeammate:
        case TargetType::AllOnBattleField:
        case TargetType::RandomTeammate: return Battle().PlayerShipGroup()->GetShipAt(0);
        case TargetType::AllEnemy:
        case TargetType::RandomEnemy: return Battle().CurrentEnemyGroup()->GetShipAt(0);
        default: return nullptr;
    }
}

}  // namespace

bool BattleMazeModule::IsAvailableForShip(int floor, const ShipObject& ship) const {
    const auto fits = [](int limit, int value) { return limit < 1 || limit == value; };
    // A ship limit decides alone: the other limits and the floor are then ignored.
    if (RawData->ship_limit > 0) return ship.Row().id == RawData->ship_limit;
    return fits(RawData->nation_limit, ship.Row().nation) && fits(RawData->type_limit, ship.Row().ship_type) &&
           fits(RawData->color_limit, ship.Row().color_type) && std::ranges::count(RawData->effect_floor, floor);
}

BattleMazeModuleManager::BattleMazeModuleManager(const MazeProgress& maze)
    : mFloor(maze.floor), mTotalWinBattleTimes(maze.totalWinBattleTimes) {
    for (BattleMazeModule& module : CollectModules(maze)) {
        if (!module.RawData->trigger_by_self) {
            mModuleForShipList.push_back(module);
            continue;
        }
        UpdateModuleLevel(module);
        for (skill_info_raw* row : RowsOf<skill_info_raw>(module.RawData->skill_bonus))
            if (auto* skill = BattleSkillData::CreateBattleSkill(
                    ShipSkillData::CreateShipSkillData(row, module.ModuleLevel, 0), nullptr))
                mAutoTriggerSkills.push_back(skill);
    }
}

// Collects the player's modules. Further modules of a group raise the level of the group's first module.
std::vector<BattleMazeModule> BattleMazeModuleManager::CollectModules(const MazeProgress& maze) {
    std::vector<BattleMazeModule> modules;
    for (const MazeProgress::Module& owned : maze.modules) {
        const auto* row = maze_module_info_raw::GetData(owned.id);
        if (!row) continue;
        const auto first =
            std::ranges::find(modules, row->group_type, [](auto& each) { return each.RawData->group_type; });
        // Three modules of one group leave one entry, two levels above its start. A group below 1
        // means none, so such modules are not merged.
        if (row->group_type >= 1 && first != modules.end()) ++first->ModuleLevel;
        else modules.push_back({row, owned});
        // Modules merged into another entry count too.
        if (row->rarity >= 2) ++mTotalCountRarityAbove2;
    }
    return modules;
}

void BattleMazeModuleManager::UpdateModuleLevel(BattleMazeModule& module) const {
    const int condition = module.RawData->levelup_condition;
    // With 10 wins in total and 7 in the module's record, the level is 10 - 7 + 1 = 4.
    if (condition == kLevelsByWins) module.ModuleLevel = mTotalWinBattleTimes - module.ModuleInfo.winBattleTimes + 1;
    if (condition == kLevelsByRareModules) module.ModuleLevel = mTotalCountRarityAbove2;
}

Task<> BattleMazeModuleManager::TriggerModules(PassiveTriggerTiming timing) {
    for (BattleSkillData* skill : mAutoTriggerSkills) {
        if (Timing(skill->Row().passive_trigger_time) != timing) continue;
        // The previous skill has ended by now, so its effects can influence this choice of
        // targets.
        const Ships targets = SkillTargetSelector::FindSelectedTargetsWithSkillData(
            Battle().PlayerShipGroup()->GetShipAt(0), *skill, PreselectedTargetOf(*skill));
        co_await WaitFor<SharedResult>([&](auto done) { skill->UseSkill({.targets = targets}, done); });
    }
}

void BattleMazeModuleManager::ApplyMazeModulesToShip(ShipObject& playerShip) {
    if (!playerShip.IsPlayerSide()) return;
    for (BattleMazeModule& module : mModuleForShipList)
        if (module.IsAvailableForShip(mFloor, playerShip)) ApplyPassiveSkillsToShip(module, playerShip);
}

void BattleMazeModuleManager::ApplyPassiveSkillsToShip(BattleMazeModule& module, ShipObject& playerShip) const {
    // A copy, so that shortening it leaves the table row whole. A group's level also says how many
    // skills apply: level 2 with four ids keeps the first two, both created at level 2.
    std::vector<int32_t> ids = module.RawData->skill_bonus;
    // Grouped modules do not get this call, which could overwrite the level counted by
    // CollectModules.
    if (module.RawData->group_type < 1) UpdateModuleLevel(module);
    else if (std::ssize(ids) > module.ModuleLevel) ids.resize(module.ModuleLevel);
    for (skill_info_raw* row : RowsOf<skill_info_raw>(ids))
        playerShip.SkillManager().AddSkill(ShipSkillData::CreateShipSkillData(row, module.ModuleLevel, 0), false);
}
