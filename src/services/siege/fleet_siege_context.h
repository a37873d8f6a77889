// The siege as it was when its map was opened: the map and its windows go by this one, so that all of them show the
// same stage. There is one as long as the map is open.
#pragma once

#include <memory>

#include "services/siege/fleet_siege_data.h"

class FleetSiegeContext {
public:
    static FleetSiegeContext& Create() {  // or the one that there is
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
