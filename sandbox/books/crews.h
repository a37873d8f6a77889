// A player's crews and accessories, in their bags or aboard ships.
#pragma once

#include <cstdint>
#include <vector>

#include "sandbox/books/books.h"

struct crew_generation_raw;
struct crews_info_raw;

namespace sandbox {

struct Dice;
struct Player;

const crews_info_raw& KindOf(const protocol::CrewInfo& crew);
Item SellPriceOf(const protocol::CrewInfo& crew);
const crews_info_raw& RollKindOfCrew(Dice& dice, const crew_generation_raw& rule);

// Creates a crew without giving it to the player.
protocol::CrewInfo NewCrew(Player& player, const crews_info_raw& kind, int level = 0);
void RaiseCrewLevel(Dice& dice, protocol::CrewInfo& crew);  // by one level; some levels add a random minor attribute

bool HasRoomForCrew(const Player& player, const crews_info_raw& kind);
void ReceiveCrew(Player& player, const protocol::CrewInfo& crew);  // without room it goes to the temporary bag

// Refuses if the crew is not aboard this ship. Ship id 0 stands for the crew bag.
protocol::CrewInfo CrewOrRefuse(const Player& player, uint32_t shipId, uint32_t crewId);
std::vector<protocol::CrewInfo> CrewsAboard(const Player& player, uint32_t shipId);

// PutInCrewBag and PutAboard add a crew even if there is no room, or replace the one with the same id.
void PutInCrewBag(Player& player, const protocol::CrewInfo& crew);
void PutAboard(Player& player, uint32_t shipId, const protocol::CrewInfo& crew);

protocol::CrewInfo TakeFromCrewBag(Player& player, uint32_t crewId);
protocol::CrewInfo TakeFromShip(Player& player, uint32_t shipId, uint32_t crewId);
void TakeCrewsAshore(Player& player, uint32_t shipId);

}  // namespace sandbox
