/*
 * Passes an address to the system's opener only if its scheme is listed, and sends the store page
 * through the same check.
 */
#include "framework/web/redirect_util.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_misc.h>

#include "base/log.h"
#include "base/text.h"
#include "framework/settings/product_setting.h"

std::function<void(const std::string&)> RedirectUtil::systemOpener = [](const std::string& url) {
    if (SDL_OpenURL(url.c_str()) != 0) LogError("cannot open {}: {}", url, SDL_GetError());
};

void RedirectUtil::OpenURL(const std::string& url) {
    const std::string address = Lower(url);
    if (address.starts_with("http://") || address.starts_with("https://") || address.starts_with("mailto:"))
        systemOpener(url);
    else LogWarning("{} is no address that the game opens", url);
}

void RedirectUtil::OpenStoreRatePage() { OpenURL(ProductSetting::Instance().StorePage); }
