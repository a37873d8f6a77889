/*
 * Looks up siege ranks and main bases in config tables and decides the winner of a siege.
 */
#include "rules/siege_rules.h"

#include "config/fleet_pvp_rank_info_raw.h"
#include "config/fleet_pvp_route_raw.h"

// Takes the row with the highest cup_num that the cups reach, whatever the table's order: with
// rows at 0, 100 and 200, 150 cups give the one at 100. An empty table gives 0.
int SiegeRankOf(int cups) {
    const fleet_pvp_rank_info_raw* lowest = nullptr;
    const fleet_pvp_rank_info_raw* reached = nullptr;
    for (const fleet_pvp_rank_info_raw* row : fleet_pvp_rank_info_raw::GetDataList()) {
        if (!lowest || row->cup_num < lowest->cup_num) lowest = row;
        if (row->cup_num <= cups && (!reached || row->cup_num >= reached->cup_num)) reached = row;
    }
    if (reached) return reached->id;
    return lowest ? lowest->id : 0;
}

const fleet_pvp_route_raw* MainBaseOf(int mapCid) {
    constexpr int kMainBase = 1;
    // The first match in the table's order wins; towers without a building are skipped.
    for (const fleet_pvp_route_raw* tower : fleet_pvp_route_raw::GetDataList())
        if (const auto* building = tower->rotation_id == mapCid ? tower->Building_Ref() : nullptr;
            building && building->building_type == kMainBase)
            return tower;
    return nullptr;
}

SiegeSide WinnerOfSiege(bool hasOwnBaseFallen, bool hasOpponentsBaseFallen, int ownPoints, int opponentsPoints) {
    // If both bases or neither have fallen, the points decide, and equal points give None.
    if (hasOwnBaseFallen != hasOpponentsBaseFallen) return hasOwnBaseFallen ? SiegeSide::Opponent : SiegeSide::Ally;
    if (ownPoints == opponentsPoints) return SiegeSide::None;
    return ownPoints > opponentsPoints ? SiegeSide::Ally : SiegeSide::Opponent;
}
