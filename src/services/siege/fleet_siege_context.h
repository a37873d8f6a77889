// The siege's state when its map was opened, so that the map and its windows show the same stage.
#pragma once

#include <memory>

#include "services/siege/fleet_siege_data.h"

class FleetSiegeContext {
public:
    static FleetSiegeContext& Create() {  // returns the existing context if there is one
        if (!sInstance) sInstance = std::make_unique<FleetSiegeContext>();
        return *sInstance;
    }
    static FleetSiegeContext* Get() { return sInstance.get(); }
    static bool Exists() { return sInstance != nullptr; }
    static void Destroy() { sInstance = nullptr; }

    std::shared_ptr<FleetSiegeData::BattleData> BattleData;

private:
    static inline std::unique_ptr<FleetSiegeContext> sInstance;
};
