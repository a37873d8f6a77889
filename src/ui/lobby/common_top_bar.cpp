#include "ui/lobby/common_top_bar.h"

#include "framework/my_facade.h"

LobbyCommonTopBar& LobbyCommonTopBar::Set(std::string title, Callback<void()> back, Callback<bool()> canBack) {
    mTitle = std::move(title);
    mBack = std::move(back);
    mCanBack = std::move(canBack);
    return *this;
}

void LobbyCommonTopBar::SetTitle(const std::string& title) {
    if (title == mTitle) return;
    mTitle = title;
    MyFacade::GetInstance().SendNotification(REFRESH_TOP_BAR);
}
