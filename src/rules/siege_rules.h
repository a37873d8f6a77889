// Rules of fleet sieges that client and server share.
#pragma once

#include <cstdint>

struct fleet_pvp_route_raw;

// Time for which a place at a tower is reserved for the member who sets up a team.
constexpr int64_t kSecondsOfSiegeLock = 180;

// Returns the id of the fleet_pvp_rank_info row for a fleet's cups. Too few cups give the lowest rank.
int SiegeRankOf(int cups);

// Returns the tower whose fall decides the siege, or null if the map has none.
const fleet_pvp_route_raw* MainBaseOf(int mapCid);

enum class SiegeSide { None, Ally, Opponent };

// If only one base has fallen, its opponent wins; otherwise the side with more points.
SiegeSide WinnerOfSiege(bool hasOwnBaseFallen, bool hasOpponentsBaseFallen, int ownPoints, int opponentsPoints);
