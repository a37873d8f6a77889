// Rules of the siege that several windows and services ask for.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "rules/siege_rules.h"
#include "services/hangar/ship_order.h"
#include "services/siege/fleet_siege_towers.h"

namespace FleetSiegeHelper {

using Side = SiegeSide;

// --- The ship bag of its team windows
inline constexpr std::array BagShipSortTypes = {
    ShipsOrderType::RANK,   ShipsOrderType::RARITY,           ShipsOrderType::LEVEL,   ShipsOrderType::COLOR,
    ShipsOrderType::NATION, ShipsOrderType::LAST_BATTLE_TIME, ShipsOrderType::FAVORITE};  // as they are offered

std::string GetBagShipSortText(ShipsOrderType order);

// The ids are of the ships in the team that is edited, of those that are placed elsewhere, and of those that may not go
// there. These two come last.
void SortShipBag(ShipItemList& bag, const std::vector<int>& selected, const std::vector<int>& used,
                 const std::vector<int>& locked, ShipsOrderType order);

// --- Rewards
bool HasReward();         // one waits for the player
bool CanTakeReward();     // he has taken part
int GetFleetSiegeRank();  // of his fleet
inline int GetFleetSiegeRank(int cupNum) { return SiegeRankOf(cupNum); }
Side WitchSideWins();  // which one; None as long as the siege is not over

// --- Teams
// A team stands at its tower as it was when it was set. While it can be, it is sent again when one of its ships
// changes.
bool CheckDefenceTeamUpdate(uint64_t shipId);  // whether it was
void UpdateDefenceTeam(int shipId);

FleetBattleTeams TeamDataToProto(const ShipItemList& team);  // without the positions that are free

}  // namespace FleetSiegeHelper
