// The game's accounts with other companies' services: content/resources/OutsideSetting.asset.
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
    std::string SupportPlatformId, SupportDomain;
    int HallAppId = 0;
    std::string HallGoodsPicture;  // the address of the picture that the hall shows with whatever is bought
    FIELDS(AttributionAppToken, AttributionEvents, SupportPlatformId, SupportDomain, HallAppId, HallGoodsPicture)
};
