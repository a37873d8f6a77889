/*
 * Keeps the power values of one ship in a record that other holders may share, so a write through
 * one ShipPower shows in the others. Taking over a record decides anew whether the power has to be
 * calculated. The setters write a value only if it differs enough, and then ask for a save.
 * UpdateTotalPower adds up the stored parts, so it has to come after their setters.
 */
#include "items/ship_power.h"

#include "protocol/ship/ship_settings.pb.h"

#include <cmath>

namespace {

// Returns whether one of the power values is missing, because it was never calculated.
bool CheckNeedUpdate(const protocol::ShipPowerSerialization& powers) {
    // Crew and Great Hall power aren't tested, so a 0 there doesn't ask for a new calculation.
    return powers.ship_total_power() < 1 || powers.ship_basic_power() < 1 || powers.ship_raid_power() < 1 ||
           powers.ship_mastery_power() < 1;
}

}  // namespace

ShipPower::ShipPower(uint64_t shipId) {
    auto powers = std::make_shared<protocol::ShipPowerSerialization>();
    powers->set_ship_id(shipId);
    // The powers in a new record are 0, so the ship starts out as needing an update.
    UpdatePowerFromCache(std::move(powers));
}

ShipPower::ShipPower(Record powers) { UpdatePowerFromCache(std::move(powers)); }

uint64_t ShipPower::ShipId() const { return Powers->ship_id(); }

float ShipPower::TotalPower() const { return Powers->ship_total_power(); }

void ShipPower::UpdatePowerFromCache(Record powers) {
    Powers = std::move(powers);
    IsNeedUpdatePower = CheckNeedUpdate(*Powers);
}

void ShipPower::UpdatePower(const ShipPower& other) {
    IsWaitSavePowerToLocalCache = other.IsWaitSavePowerToLocalCache;
    // The need for an update isn't copied but follows from the record, which both objects share
    // from here on.
    UpdatePowerFromCache(other.Powers);
}

// Returns whether the value has changed enough to be stored.
bool ShipPower::CheckPowerError(float originalValue, float newValue) {
    // Compares with the stored value, not with the last one offered, so small steps add up: with
    // 100 stored, 100.6 is dropped, but 101.2 is stored.
    const bool changed = std::abs(originalValue - newValue) >= 1;
    if (changed) IsWaitSavePowerToLocalCache = true;
    return changed;
}

void ShipPower::SetTotalPower(float power) {
    if (CheckPowerError(Powers->ship_total_power(), power)) Powers->set_ship_total_power(power);
}

void ShipPower::SetShipBasicPower(float power) {
    if (CheckPowerError(Powers->ship_basic_power(), power)) Powers->set_ship_basic_power(power);
}

void ShipPower::SetShipCrewPower(float power) {
    if (CheckPowerError(Powers->ship_crew_power(), power)) Powers->set_ship_crew_power(power);
}

void ShipPower::SetShipGreatHallPower(float power) {
    if (CheckPowerError(Powers->ship_great_hall_power(), power)) Powers->set_ship_great_hall_power(power);
}

void ShipPower::SetShipRaidPower(float power) {
    if (CheckPowerError(Powers->ship_raid_power(), power)) Powers->set_ship_raid_power(power);
}

void ShipPower::SetShipMasteryPower(float power) {
    if (CheckPowerError(Powers->ship_mastery_power(), power)) Powers->set_ship_mastery_power(power);
}

void ShipPower::UpdateTotalPower() {
    Powers->set_ship_total_power(Powers->ship_basic_power() + Powers->ship_crew_power() +
                                 Powers->ship_great_hall_power() + Powers->ship_raid_power() +
                                 Powers->ship_mastery_power());
}
