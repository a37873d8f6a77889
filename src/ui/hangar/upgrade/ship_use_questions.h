// What the player is asked before a ship is used up, so that none is lost by accident.
//
//     if (co_await PlayerGivesUpShip(ship)) Select(entry);
#pragma once

#include "base/task.h"
#include "items/item_list.h"

class ShipItemData;

bool IsShipLocked(uint64_t shipId);
bool IsInPvpFormation(uint64_t shipId);  // the team that defends the player against raids
bool IsFusionNeedShip(const ShipItemData& ship);

// Who picks ships for him waits until his last teams are loaded, spares them, and leaves him enough for a battle.
Task<> LoadLastTeams();
bool IsInLastTeam(uint64_t shipId);  // of the campaign, or of any mode
int CountSpareShips();               // beyond a full team

int GetCrewsNum(const ShipItemData& ship);
void UnlockShip(uint64_t shipId);
bool IsHasAscensionLevelShip(const CommonItemList& materials);
bool IsHasHighRarityShip(const CommonItemList& materials);

enum class FusionNeed { Ask, Ignore };

// When a ship is picked: about its training, the defence, its lock or a fusion that needs it, and its crews, as far as
// they apply. A yes ends the training, and opens the lock. A ship that defends is never given up.
Task<bool> PlayerGivesUpShip(std::shared_ptr<ShipItemData> ship, FusionNeed fusionNeed = FusionNeed::Ask);

// Before the request: about ascended ships, then about rare ones.
Task<bool> PlayerGivesUpPreciousShips(CommonItemList materials);

// Two of these questions, which other screens have too.
Task<bool> PlayerTakesOutOfTraining(uint64_t shipId);  // true at once for a ship that does not train
Task<> OfferToChangeDefenceTeam(Callback<void()> beforeLeaving = {});
