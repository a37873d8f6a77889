// The modules that the player has collected in the maze. They provide skills: some trigger automatically, others are
// added to the player's ships.
#pragma once

#include "base/task.h"
#include "battle/records/battle_info.h"
#include "battle/skills/passive_trigger_timing.h"

struct maze_module_info_raw;

struct BattleMazeModule {
    const maze_module_info_raw* RawData;
    MazeProgress::Module ModuleInfo;
    int ModuleLevel = 1;

    bool IsAvailableForShip(int floor, const ShipObject& ship) const;
};

class BattleMazeModuleManager : public Tracked {
public:
    explicit BattleMazeModuleManager(const MazeProgress& maze);

    Task<> TriggerModules(PassiveTriggerTiming timing);  // triggers one module after another
    void ApplyMazeModulesToShip(ShipObject& playerShip);
    void ApplyPassiveSkillsToShip(BattleMazeModule& module, ShipObject& playerShip) const;
    void UpdateModuleLevel(BattleMazeModule& module) const;

private:
    std::vector<BattleMazeModule> CollectModules(const MazeProgress& maze);

    int mFloor, mTotalWinBattleTimes;
    int mTotalCountRarityAbove2 = 0;
    std::vector<BattleMazeModule> mModuleForShipList;
    std::vector<BattleSkillData*> mAutoTriggerSkills;
};
