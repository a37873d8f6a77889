// The ships of the enemy: those that wait in a level, round by round, and those that skills summon.
#pragma once

#include "config/battle_npc_columns.h"

namespace protocol {
enum BattleModeType : int;
}

struct battle_npc_raw : Record<battle_npc_raw, battle_npc_columns> {
    static void ForceInit();

    // Null when there is none. Levels of different modes may have the same id.
    static const std::vector<battle_npc_raw*>* GetNPCListByLevelId(int levelId, protocol::BattleModeType mode);
    static std::vector<battle_npc_raw*> GetLastRoundNPCs(int levelId, protocol::BattleModeType mode);

    bool IsSummonShip() const { return summmon_group > 0; }
};
