#include "config/campaign_info_raw.h"

#include "config/l_levels_raw.h"
#include "config/localization_manager.h"

std::string campaign_info_raw::LocName() const {
    return LocalizationManager::Instance().GetLocalizedString<l_levels_raw>(name);
}
