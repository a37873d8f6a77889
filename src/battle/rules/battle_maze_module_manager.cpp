#include "battle/rules/battle_maze_module_manager.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/maze_module_info_raw.h"

namespace {

constexpr int kLevelsByWins = 1, kLevelsByRareModules = 2;

// Copies of a group's modules are levels of the first.
std::vector<BattleMazeModule> CollectModules(const MazeProgress& maze) {
    const int rareCount = CountIf(maze.modules, [](const MazeProgress::Module& owned) {
        const auto* row = maze_module_info_raw::GetData(owned.id);
        return row && row->rarity >= 2;
    });
    std::vector<BattleMazeModule> modules;
    for (const MazeProgress::Module& owned : maze.modules) {
        const auto* row = maze_module_info_raw::GetData(owned.id);
        if (!row) continue;
        const auto first =
            std::ranges::find(modules, row->group_type, [](auto& each) { return each.RawData->group_type; });
        if (row->group_type >= 1 && first != modules.end()) ++first->ModuleLevel;
        else modules.push_back({row});
    }
    for (BattleMazeModule& module : modules) {
        const maze_module_info_raw& row = *module.RawData;
        if (!row.trigger_by_self && row.group_type >= 1) continue;
        const auto owned = std::ranges::find(maze.modules, row.id, &MazeProgress::Module::id);
        if (row.levelup_condition == kLevelsByWins)
            module.ModuleLevel = maze.totalWinBattleTimes - owned->winBattleTimes + 1;
        if (row.levelup_condition == kLevelsByRareModules) module.ModuleLevel = rareCount;
    }
    return modules;
}

}  // namespace

bool BattleMazeModule::IsAvailableForShip(int floor, const ShipObject& ship) const {
    const auto fits = [](int limit, int value) { return limit < 1 || limit == value; };
    if (RawData->ship_limit > 0) return ship.Row().id == RawData->ship_limit;
    return fits(RawData->nation_limit, ship.Row().nation) && fits(RawData->type_limit, ship.Row().ship_type) &&
           fits(RawData->color_limit, ship.Row().color_type) && std::ranges::count(RawData->effect_floor, floor);
}

BattleMazeModuleManager::BattleMazeModuleManager(const MazeProgress& maze) : mFloor(maze.floor) {
    for (const BattleMazeModule& module : CollectModules(maze)) {
        if (!module.RawData->trigger_by_self) {
            mModuleForShipList.push_back(module);
            continue;
        }
        for (skill_info_raw* row : RowsOf<skill_info_raw>(module.RawData->skill_bonus))
            if (auto* skill = BattleSkillData::CreateBattleSkill(
                    ShipSkillData::CreateShipSkillData(row, module.ModuleLevel, 0), nullptr))
                mAutoTriggerSkills.push_back(skill);
    }
}

Task<> BattleMazeModuleManager::TriggerModules(PassiveTriggerTiming timing) {
    for (BattleSkillData* skill : mAutoTriggerSkills) {
        if (Timing(skill->Row().passive_trigger_time) != timing) continue;
        const Ships targets = SkillTargetSelector::FindSelectedTargetsWithSkillData(
            Battle().PlayerShipGroup()->GetShipAt(0), *skill, nullptr);
        co_await WaitFor<SharedResult>([&](auto done) { skill->UseSkill({.targets = targets}, done); });
    }
}

void BattleMazeModuleManager::ApplyMazeModulesToShip(ShipObject& ship) const {
    for (const BattleMazeModule& module : mModuleForShipList) {
        if (!ship.IsPlayerSide() || !module.IsAvailableForShip(mFloor, ship)) continue;
        std::vector<int32_t> ids = module.RawData->skill_bonus;
        if (module.RawData->group_type >= 1 && std::ssize(ids) > module.ModuleLevel) ids.resize(module.ModuleLevel);
        for (skill_info_raw* row : RowsOf<skill_info_raw>(ids))
            ship.SkillManager().AddSkill(ShipSkillData::CreateShipSkillData(row, module.ModuleLevel, 0), false);
    }
}
