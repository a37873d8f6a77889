/*
 * Opens lobby windows by URL, after checking that the window manager knows the window, and shows a
 * "coming soon" toast if it does not.
 */
#include "ui/lobby/lobby_ways.h"

#include "engine/ui/packages.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"

bool LobbyWays::Open(const std::string& url, Callback<void(UIWindow*)> onShown) {
    // The lookup takes the normalized URL, while OpenWindow gets it as passed.
    if (!UIWindowManager::Instance().GetCalssData(ui::Packages::Instance().NormalizeUrl(url))) {
        TellComingSoon();
        return false;
    }
    UIWindowManager::Instance().OpenWindow(url, std::move(onShown));
    return true;
}

void LobbyWays::TellComingSoon() { Toast::ShowLocId("LOC_TIP_FUNCTION_COMING_SOON"); }
