// What the game is called, and where players find it and its makers: content/resources/ProductSetting.asset.
#pragma once

#include <string>

#include "base/names.h"
#include "engine/assets/asset.h"

struct ProductSetting : DataAsset {
    static const ProductSetting& Instance();

    std::string ProductName, StorePage, SupportEmail;
    std::string FacebookGlobal, DiscordGlobal, FacebookJP, DiscordJP, XJP;  // where players meet
    FIELDS(ProductName, StorePage, SupportEmail, FacebookGlobal, DiscordGlobal, FacebookJP, DiscordJP, XJP)
};
