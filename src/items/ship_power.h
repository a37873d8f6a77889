// The combat power of a ship.
#pragma once

#include <cstdint>
#include <memory>

namespace protocol {
class ShipPowerSerialization;
}

class ShipPower {
public:
    using Record = std::shared_ptr<protocol::ShipPowerSerialization>;  // shared with the ShipPowerCache

    explicit ShipPower(uint64_t shipId);
    explicit ShipPower(Record powers);

    uint64_t ShipId() const;
    float TotalPower() const;
    void UpdatePowerFromCache(Record powers);
    void UpdatePower(const ShipPower& other);
    void UpdatePowerLater() { IsNeedUpdatePower = true; }

    // Ignores changes of less than 1, so that rounding doesn't cause writes to the cache.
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
