/*
 * Opens addresses through SDL and logs failures. The store page goes through the replaceable
 * OpenURL too, so a substitute also receives it.
 */
#include "framework/redirect_util.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_misc.h>

#include "base/log.h"
#include "framework/product_setting.h"

std::function<void(const std::string&)> RedirectUtil::OpenURL = [](const std::string& url) {
    if (SDL_OpenURL(url.c_str()) != 0) LogError("cannot open {}: {}", url, SDL_GetError());
};

void RedirectUtil::OpenStoreRatePage() { OpenURL(ProductSetting::Instance().StorePage); }
