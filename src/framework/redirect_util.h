// Leaves the game for a web page, a store page or a mail.
#pragma once

#include <functional>
#include <string>

namespace RedirectUtil {

// Opens the address with whatever the device has for it. Tests put a function of their own here.
extern std::function<void(const std::string& url)> OpenURL;

// Where the player can rate the game.
void OpenStoreRatePage();

}  // namespace RedirectUtil
