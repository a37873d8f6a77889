// Rules of the siege that several windows and services use.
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
    ShipsOrderType::NATION, ShipsOrderType::LAST_BATTLE_TIME, ShipsOrderType::FAVORITE};  // in display order

std::string GetBagShipSortText(ShipsOrderType order);

// selected: ships in the edited team. used: ships in other teams. locked: ships that the edited team must not contain.
// Used and locked ships come last.
void SortShipBag(ShipItemList& bag, const std::vector<int>& selected, const std::vector<int>& used,
                 const std::vector<int>& locked, ShipsOrderType order);

// --- Rewards
bool HasReward();      // whether a reward can be claimed
bool CanTakeReward();  // whether the player has taken part in the siege
int GetFleetSiegeRank();
inline int GetFleetSiegeRank(int cupNum) { return SiegeRankOf(cupNum); }
Side WitchSideWins();  // the winning side; None until the siege is over

// --- Teams
// If the ship defends a tower, sends its team with the ship's new data to the server, and returns true.
bool CheckDefenceTeamUpdate(uint64_t shipId);
void UpdateDefenceTeam(int shipId);

FleetBattleTeams TeamDataToProto(const ShipItemList& team);

}  // namespace FleetSiegeHelper
