// The modules that the player has collected in the maze, as skills: some fire by themselves, others go to ships.
#pragma once

#include "base/task.h"
#include "battle/skills/passive_trigger_timing.h"

struct MazeProgress;
struct maze_module_info_raw;

struct BattleMazeModule {
    const maze_module_info_raw* RawData;
    int ModuleLevel = 1;

    bool IsAvailableForShip(int floor, const ShipObject& ship) const;
};

class BattleMazeModuleManager : public Tracked {
public:
    explicit BattleMazeModuleManager(const MazeProgress& maze);

    Task<> TriggerModules(PassiveTriggerTiming timing);  // one after another
    void ApplyMazeModulesToShip(ShipObject& playerShip) const;

private:
    int mFloor;
    std::vector<BattleMazeModule> mModuleForShipList;
    std::vector<BattleSkillData*> mAutoTriggerSkills;
};
