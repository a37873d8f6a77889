// The combat power of a ship: the parts that were last computed, and whether they are due again.
#pragma once

#include <cstdint>
#include <memory>

namespace protocol {
class ShipPowerSerialization;
}

class ShipPower {
public:
    using Record = std::shared_ptr<protocol::ShipPowerSerialization>;  // shared with the cache that is saved

    explicit ShipPower(uint64_t shipId);
    explicit ShipPower(Record powers);

    uint64_t ShipId() const;
    float TotalPower() const;
    void UpdatePowerFromCache(Record powers);
    void UpdatePower(const ShipPower& other);
    void UpdatePowerLater() { IsNeedUpdatePower = true; }

    // A part that moves by less than 1 keeps its value, so that rounding does not write the cache.
    void SetTotalPower(float power);
    void SetShipBasicPower(float power);
    void SetShipCrewPower(float power);
    void SetShipGreatHallPower(float power);
    void SetShipRaidPower(float power);
    void SetShipMasteryPower(float power);
    void UpdateTotalPower();

    Record Powers;
    bool IsNeedUpdatePower = false;
    bool IsWaitSavePowerToLocalCache = false;

private:
    bool CheckPowerError(float originalValue, float newValue);
};
