// Selects the enemy ships shown before a battle, and the player's ships that may take part.
#pragma once

#include <memory>
#include <vector>

class ShipItemData;
struct battle_level_ship_limitation_raw;
struct campaign_level_raw;
struct fleet_pvp_ship_limitation_raw;
struct skill_aura_raw;

// Returns the enemies shown for a level. The ships are created by the first call, and then reused.
const std::vector<std::shared_ptr<ShipItemData>>& ShowEnemyShips(const campaign_level_raw& level);
const std::vector<std::shared_ptr<ShipItemData>>& ShowEnemyFormationShips(const campaign_level_raw& level);

bool IsShipAvailable(const battle_level_ship_limitation_raw& limitation, const ShipItemData& ship);
// For battles at the towers of a siege.
bool IsShipAvailable(const fleet_pvp_ship_limitation_raw& limitation, const ShipItemData& ship);

// Returns the auras that apply in the battle mode, once for each ship that has one. Null ships are empty slots.
std::vector<skill_aura_raw*> CollectAuraListForBattle(const std::vector<std::shared_ptr<ShipItemData>>& ships,
                                                      int battleModeType, bool isLimitTimeAction = false);
