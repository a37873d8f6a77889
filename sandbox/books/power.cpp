/*
 * Adds up the power of the ships in a team, each with its own crews and the rank that belongs to
 * the cups, and then the aura power of the flagship, which is the ship at idx 0. One template
 * serves both kinds of teams, because their places have the same fields.
 */
#include "sandbox/books/power.h"

#include "config/raid_rank_info_raw.h"
#include "items/ship_item_data.h"
#include "items/ship_power_sources.h"

namespace sandbox {
namespace {

float PowerOfShip(const ShipItemData& ship, const CrewList& crews, int cups, bool isRobot) {
    ShipPowerSources sources;
    sources.InitShipBasicAttr(ship);
    sources.InitShipCrewAttr(ship, &crews);
    sources.InitRaidAttr(ship, raid_rank_info_raw::GetDataByCupScore(cups));
    // The power of a robot is not multiplied by the growth factor.
    return sources.TotalPower(ship) * (isRobot ? 1 : sources.GrowthFactor());
}

uint32_t PowerOfAuras(const ShipItemData& flagship) {
    return static_cast<uint32_t>(flagship.GetAuraAndFieldPower(protocol::BattleModePvpRaid));
}

template <class Places>
uint32_t PowerOfPlaces(const Places& places, int cups, bool isRobot) {
    uint32_t power = 0;
    for (const auto& place : places) {
        const auto ship = ShipItemData::FromServer(place.ship());
        if (!ship) continue;
        // Each ship is cut to a whole number before adding: 10.7 and 20.6 make 30, not 31.
        power += static_cast<uint32_t>(PowerOfShip(*ship, CrewsFromServer(place.crews()), cups, isRobot));
        if (place.idx() == 0) power += PowerOfAuras(*ship);
    }
    return power;
}

}  // namespace

uint32_t PowerOf(const protocol::PvpDefenceTeam& team, int cups, bool isRobot) {
    return PowerOfPlaces(team.defence(), cups, isRobot);
}

uint32_t PowerOf(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team, int cups) {
    return PowerOfPlaces(team, cups, false);
}

uint32_t PowerOfAuras(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team) {
    // A team without a place 0 has no aura power.
    const auto flagship = std::ranges::find(team, 0u, &protocol::FleetBattleTeam::idx);
    const auto ship = flagship == team.end() ? nullptr : ShipItemData::FromServer(flagship->ship());
    return ship ? PowerOfAuras(*ship) : 0;
}

}  // namespace sandbox
