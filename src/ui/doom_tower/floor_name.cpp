/*
 * Builds the displayed name of a floor, adding the name of the boss's ship on boss floors.
 */
#include "ui/doom_tower/floor_name.h"

#include "config/battle_npc_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/l_levels_raw.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"

// Takes two lookups: the level names an NPC, and the NPC names its ship.
const ship_info_raw& BossShipOf(const doomtower_level_raw& level) {
    const battle_npc_raw& boss = Need(battle_npc_raw::GetData(level.show_boss_ship), "boss of a floor");
    return Need(ship_info_raw::GetData(boss.ship), "ship of a boss");
}

std::string NameOfFloor(const doomtower_level_raw& level) {
    // Other floors return before BossShipOf, which demands a boss row.
    if (EDoomTowerLevelType(level.level_type) != EDoomTowerLevelType::Boss) return Loc<l_levels_raw>(level.name);
    return Loc<l_levels_raw>(level.name, Loc<l_ships_raw>(BossShipOf(level).ship_name));
}
