// The ships of a battle that is about to begin: the enemies shown, which of one's own may sail, and their auras.
#pragma once

#include <memory>
#include <vector>

class ShipItemData;
struct battle_level_ship_limitation_raw;
struct campaign_level_raw;
struct fleet_pvp_ship_limitation_raw;
struct skill_aura_raw;

// Made once for each row of the table, and kept as long as that.
const std::vector<std::shared_ptr<ShipItemData>>& ShowEnemyShips(const campaign_level_raw& level);
const std::vector<std::shared_ptr<ShipItemData>>& ShowEnemyFormationShips(const campaign_level_raw& level);

bool IsShipAvailable(const battle_level_ship_limitation_raw& limitation, const ShipItemData& ship);
bool IsShipAvailable(const fleet_pvp_ship_limitation_raw& limitation, const ShipItemData& ship);  // at a siege's tower

// Those that work in a battle of this mode: once for each ship that brings one. A null stands for an empty slot.
std::vector<skill_aura_raw*> CollectAuraListForBattle(const std::vector<std::shared_ptr<ShipItemData>>& ships,
                                                      int battleModeType, bool isLimitTimeAction = false);
