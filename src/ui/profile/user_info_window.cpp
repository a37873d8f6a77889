/*
 * Sets up the profile window with four tabs and a top bar that leads back to the lobby window.
 * Init adds the tabs once, and OnShow selects the first, so each showing starts on the user's
 * page, whichever tab was open before.
 */
#include "ui/profile/user_info_window.h"

#include "ui/account/account_info_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Account_Main.h"
#include "ui/lobby/UI_Language_Main.h"
#include "ui/lobby/UI_Setting_Main.h"
#include "ui/lobby/UI_UserInfo_Main.h"
#include "ui/lobby/UI_UserInfo_Page.h"
#include "ui/lobby/lobby_window.h"
#include "ui/profile/user_info_view.h"
#include "ui/settings/user_language_view.h"
#include "ui/settings/user_setting_view.h"

void UIUserInfoWindow::Init() {
    UINavigationWindow::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    // The order of these calls must match PageTableType, whose values are used as tab indexes:
    // Language is 3, so its view must be the fourth one added.
    mTabs->Add<UIUserInfoView>(*mMain->m_Button_UserInfo);
    mTabs->Add<UIUserSettingView>(*mMain->m_Button_Setting);
    mTabs->Add<UIAccountInfoView>(*mMain->m_Button_Account);
    mTabs->Add<UIUserLanguageView>(*mMain->m_Button_Language);
}

void UIUserInfoWindow::OnShow() {
    UINavigationWindow::OnShow();
    SetPageTableType(PageTableType::UserInfo);
}

LobbyCommonTopBar UIUserInfoWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_USERINFO", Guard(this, &UIUserInfoWindow::Back));
}

std::string UIUserInfoWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

WINDOW(UIUserInfoWindow, .fullScreen = true)
