#include "config/pre_condition_raw.h"

#include "config/campaign_level_raw.h"
#include "config/loc.h"
#include "protocol/player/player_types.pb.h"

std::string pre_condition_raw::GetDescription() const {
    if (type == protocol::PctPlayerLv) return Loc("LOC_PRE_CONDITION_TYPE_2", p1);
    if (type == protocol::PctFinishCampiagn)
        if (const campaign_level_raw* level = campaign_level_raw::GetData(p1))
            return Loc("LOC_PRE_CONDITION_TYPE_3", level->campaign, level->level);
    return "";
}
