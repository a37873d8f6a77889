// Leaves the game for a web page, a store page or a mail.
#pragma once

#include <functional>
#include <string>

namespace RedirectUtil {

// Opens an address of the web or a mail address with whatever the device has for it. Any other kind is refused: many
// come from servers, and the device would open files and start programs for them.
void OpenURL(const std::string& url);

// What hands an address to the device. Tests put a function of their own here.
extern std::function<void(const std::string& url)> systemOpener;

// Where the player can rate the game.
void OpenStoreRatePage();

}  // namespace RedirectUtil
