// The game's accounts for other companies' services: content/resources/OutsideSetting.asset.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

struct OutsideSetting : DataAsset {
    static const OutsideSetting& Instance();

    struct EventToken {
        std::string Event, Token;
        FIELDS(Event, Token)
    };
    std::string AttributionAppToken;
    std::vector<EventToken> AttributionEvents;
    std::string AdvertKey, RewardedAdvertUnit;
    std::string SupportPlatformId, SupportDomain;
    int HallAppId = 0;
    std::string HallGoodsPicture;  // URL of the image in the payment window of the game hall
    FIELDS(AttributionAppToken, AttributionEvents, AdvertKey, RewardedAdvertUnit, SupportPlatformId, SupportDomain,
           HallAppId, HallGoodsPicture)
};
