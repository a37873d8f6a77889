// Asks the player before their ships are consumed, so that they lose nothing by accident:
//
//     if (const auto given = co_await PlayerGivesUpShip(ship)) Select(*given);
//     …
//     if (!co_await PlayerGivesUpPreciousShips(ships)) co_return;
//     const auto locks = co_await MakeReadyForUse(ships, price);
//     if (!locks) co_return;
//     co_await AskServer(…);
//     LockAgain(*locks);
#pragma once

#include <optional>

#include "base/task.h"
#include "items/item_list.h"
#include "items/ship_item_data.h"

struct GivenUpShip {
    std::shared_ptr<ShipItemData> ship;
    // The price that the player has accepted for saving the ship's crews. Without it, they are lost with the ship.
    std::optional<int64_t> crewsPrice = {};
};
using GivenUpShips = std::vector<GivenUpShip>;

bool IsShipLocked(uint64_t shipId);
bool IsInPvpFormation(uint64_t shipId);  // whether the ship defends the player against raids
bool IsFusionNeedShip(const ShipItemData& ship);
int GetCrewsNum(const ShipItemData& ship);
bool DefendsInSiege(uint64_t shipId);  // false until the siege's teams are loaded

enum class FusionNeed { Ask, Ignore };
// Call when a ship is selected. Asks for confirmation if the ship is in training, locked, in a team or has crews.
// Returns std::nullopt if the player refuses, or if the ship defends against raids.
Task<std::optional<GivenUpShip>> PlayerGivesUpShip(std::shared_ptr<ShipItemData> ship,
                                                   FusionNeed fusionNeed = FusionNeed::Ask);

enum class PickedBy { Player, Game };
// Call before the request that consumes the ships. Asks about rare and ascended ones and, if the game has selected
// them, also about those above level 1.
Task<bool> PlayerGivesUpPreciousShips(GivenUpShips ships, PickedBy pickedBy = PickedBy::Player);

Task<std::optional<GivenUpShips>> PlayerSettlesCrews(ShipItemList ships);
// Call this after the player has agreed to pay for saving the ship's crews.
GivenUpShip GivenUpWithoutCrews(const std::shared_ptr<ShipItemData>& ship);

// Returns the current price for saving the crews of these ships; null if there are none to save.
std::shared_ptr<UniversalItemData> PriceOfSavedCrews(const GivenUpShips& ships);

// Call right before the request that consumes the ships. Ends their training, returns their crews to the bag if the
// player has agreed to pay for this, and unlocks them. `price` is the price of the request itself. Returns the ids of
// the ships that were locked, for LockAgain. Returns std::nullopt if the player does not pay, or after an error.
Task<std::optional<std::vector<uint32_t>>> MakeReadyForUse(GivenUpShips ships,
                                                           std::shared_ptr<UniversalItemData> price = nullptr);
// Call after the request that consumes ships. Locks those that the player still has.
void LockAgain(const std::vector<uint32_t>& shipIds);

Task<bool> PlayerTakesOutOfTraining(uint64_t shipId);  // returns true immediately if the ship is not in training
Task<> OfferToChangeDefenceTeam(Callback<void()> beforeLeaving = {});
