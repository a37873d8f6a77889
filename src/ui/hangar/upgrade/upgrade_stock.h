// Helpers for pages that consume ships and items.
#pragma once

#include "config/role_init_raw.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

inline int UpgradeSlotCount() { return Need(role_init_raw::RoleInitData(), "row of new players").upgrade_limit; }
// The null check must come first, because ship->Id() needs an object. An empty pointer therefore
// counts as not owned, without asking the bag.
inline bool IsStillOwned(const std::shared_ptr<ShipItemData>& ship) {
    return ship && Service<ShipBagService>().IsExist(ship->Id());
}
