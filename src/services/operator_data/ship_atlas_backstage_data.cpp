#include "services/operator_data/ship_atlas_backstage_data.h"

#include <unordered_map>

#include "config/ship_info_raw.h"
#include "framework/time_manager.h"

void ShipAtlasBackstageData::UpdateShipInfoList(const std::vector<ship_info_raw*>& ships) const {
    const int64_t now = ServerNow();
    std::unordered_map<int, bool> shown;
    for (const auto& info : mData->infos()) {
        // From active_time on, status 0 hides the ship, and any other status shows it. Before active_time, status 0
        // shows the ship, and any other status hides it.
        const bool hasBegun = now >= info.active_time();
        shown[static_cast<int>(info.ship_id())] = (info.status() != 0) == hasBegun;
    }
    for (ship_info_raw* ship : ships)
        if (const auto found = shown.find(ship->id); found != shown.end()) ship->not_in_index = !found->second;
}
