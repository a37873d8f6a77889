// The game's name and contact links: content/resources/ProductSetting.asset.
#pragma once

#include <string>

#include "base/names.h"
#include "engine/assets/asset.h"

struct ProductSetting : DataAsset {
    static const ProductSetting& Instance();

    std::string ProductName, StorePage, SupportEmail;
    std::string FacebookGlobal, DiscordGlobal, FacebookJP, DiscordJP, XJP;  // community pages
    FIELDS(ProductName, StorePage, SupportEmail, FacebookGlobal, DiscordGlobal, FacebookJP, DiscordJP, XJP)
};
