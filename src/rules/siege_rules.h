// What client and server reckon alike about the sieges of fleets.
#pragma once

#include <cstdint>

struct fleet_pvp_route_raw;

// A place at a tower is kept so long for the member who is setting a team there.
constexpr int64_t kSecondsOfSiegeLock = 180;

// A row of fleet_pvp_rank_info, by the fleet's cups; the lowest for who has too few for any.
int SiegeRankOf(int cups);

// The tower whose fall decides the siege; null for a map without one.
const fleet_pvp_route_raw* MainBaseOf(int mapCid);

enum class SiegeSide { None, Ally, Opponent };

// Whose base stands alone wins; otherwise who has more points.
SiegeSide WinnerOfSiege(bool hasOwnBaseFallen, bool hasOpponentsBaseFallen, int ownPoints, int opponentsPoints);
