// Downloaded times at which ships appear in the ship atlas or disappear from it.
#pragma once

#include <vector>

#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

struct ship_info_raw;

class ShipAtlasBackstageData : public BackstageData<protocol::ShipAtlasConfig> {
public:
    std::string VersionJsonKey() const override { return "ship_atlas_ver"; }
    // Updates not_in_index of the ships from the downloaded list.
    void UpdateShipInfoList(const std::vector<ship_info_raw*>& ships) const;

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "ship_atlas_list_" + version + ".data";
    }
};
