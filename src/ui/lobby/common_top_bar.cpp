/*
 * Stores the title and back actions of a lobby screen, and refreshes the top bar window, if there
 * is one, when the title is changed to a different text.
 */
#include "ui/lobby/common_top_bar.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"

LobbyCommonTopBar& LobbyCommonTopBar::Set(std::string title, Callback<void()> back, Callback<bool()> canBack) {
    mTitle = std::move(title);
    mBack = std::move(back);
    mCanBack = std::move(canBack);
    return *this;
}

void LobbyCommonTopBar::SetTitle(const std::string& title) {
    if (title == mTitle) return;
    mTitle = title;
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->OnRefreshTopBar();
}
