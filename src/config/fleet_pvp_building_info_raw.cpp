#include "config/fleet_pvp_building_info_raw.h"

#include "config/localization_manager.h"

std::string fleet_pvp_building_info_raw::BuildingName() const {
    return LocalizationManager::Instance().GetLocalizedStringInCommon(name);
}
