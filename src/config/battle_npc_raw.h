// Enemy ships: those of each round of a level, and those summoned by skills.
#pragma once

#include "config/battle_npc_columns.h"

namespace protocol {
enum BattleModeType : int;
}

struct battle_npc_raw : Record<battle_npc_raw, battle_npc_columns> {
    static void ForceInit();

    // Null if the level has no enemies. Levels of different modes may have the same id.
    static const std::vector<battle_npc_raw*>* GetNPCListByLevelId(int levelId, protocol::BattleModeType mode);
    static std::vector<battle_npc_raw*> GetLastRoundNPCs(int levelId, protocol::BattleModeType mode);

    bool IsSummonShip() const { return summmon_group > 0; }
};
