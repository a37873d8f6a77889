// Ships that appear in the index, and when.
#pragma once

#include <vector>

#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

struct ship_info_raw;

class ShipAtlasBackstageData : public BackstageData<protocol::ShipAtlasConfig> {
public:
    std::string VersionJsonKey() const override { return "ship_atlas_ver"; }
    // Applies the operators' list of ships to show in the index.
    void UpdateShipInfoList(const std::vector<ship_info_raw*>& ships) const;

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "ship_atlas_list_" + version + ".data";
    }
};
