#include "config/campaign_info_raw.h"

#include "config/l_levels_raw.h"
#include "config/loc.h"

std::string campaign_info_raw::LocName() const { return Loc<l_levels_raw>(name); }
