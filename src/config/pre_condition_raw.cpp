#include "config/pre_condition_raw.h"

#include "config/campaign_level_raw.h"
#include "config/localization_manager.h"
#include "protocol/player/player_types.pb.h"

std::string pre_condition_raw::GetDescription() const {
    auto& texts = LocalizationManager::Instance();
    if (type == protocol::PctPlayerLv) return Format(texts.GetLocalizedStringInCommon("LOC_PRE_CONDITION_TYPE_2"), p1);
    if (type == protocol::PctFinishCampiagn)
        if (const campaign_level_raw* level = campaign_level_raw::GetData(p1))
            return Format(texts.GetLocalizedStringInCommon("LOC_PRE_CONDITION_TYPE_3"), level->campaign, level->level);
    return "";
}
