// Opens web pages, store pages and mails outside the game.
#pragma once

#include <functional>
#include <string>

namespace RedirectUtil {

// Refuses schemes other than web and mail: many addresses come from servers, and the device would open files and start
// programs for them.
void OpenURL(const std::string& url);

// Tests replace this function.
extern std::function<void(const std::string& url)> systemOpener;

void OpenStoreRatePage();

}  // namespace RedirectUtil
