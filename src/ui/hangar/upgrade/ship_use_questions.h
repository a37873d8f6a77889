// How ships are used up, so that none is lost by accident: first what cannot be, then all questions with their prices,
// and only with the request what it takes. Who says no, or takes a ship out again, has everything as before.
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
    // For which her crews go ashore first, as he has read it. Without it they are lost with her.
    std::optional<int64_t> crewsPrice = {};
};
using GivenUpShips = std::vector<GivenUpShip>;

bool IsShipLocked(uint64_t shipId);
bool IsInPvpFormation(uint64_t shipId);  // the team that defends the player against raids
bool IsFusionNeedShip(const ShipItemData& ship);
int GetCrewsNum(const ShipItemData& ship);
bool DefendsInSiege(uint64_t shipId);  // as far as its teams are loaded

// When a ship is picked: about her training, her lock, what needs her, the teams that she sails in, and her crews, as
// far as they apply. Nothing is done yet. A ship that defends against raids is never given up.
enum class FusionNeed { Ask, Ignore };
Task<std::optional<GivenUpShip>> PlayerGivesUpShip(std::shared_ptr<ShipItemData> ship,
                                                   FusionNeed fusionNeed = FusionNeed::Ask);

// Before the request. What the player has not picked himself may also have gained levels.
enum class PickedBy { Player, Game };
Task<bool> PlayerGivesUpPreciousShips(GivenUpShips ships, PickedBy pickedBy = PickedBy::Player);

// About the crews of all these ships at once.
Task<std::optional<GivenUpShips>> PlayerSettlesCrews(ShipItemList ships);
GivenUpShip GivenUpWithoutCrews(const std::shared_ptr<ShipItemData>& ship);  // for what it costs now

// What it costs now that crews are saved, to be added to the price of the request; null when none are.
std::shared_ptr<UniversalItemData> PriceOfSavedCrews(const GivenUpShips& ships);

// Right before the request, which has a price of its own: ends trainings, takes crews ashore, opens locks. Crews that
// cost more by now are asked about first. It gives the ships that were locked, for LockAgain after the answer; or
// nothing when he does not pay, or the server has refused a step, which he has been told.
Task<std::optional<std::vector<uint32_t>>> MakeReadyForUse(GivenUpShips ships,
                                                           std::shared_ptr<UniversalItemData> price = nullptr);
// Those that the request has left. The locks of the others are forgotten.
void LockAgain(const std::vector<uint32_t>& shipIds);

// Two questions that other screens have too.
Task<bool> PlayerTakesOutOfTraining(uint64_t shipId);  // true at once for a ship that does not train
Task<> OfferToChangeDefenceTeam(Callback<void()> beforeLeaving = {});
