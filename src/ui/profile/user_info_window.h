/*
 * Holds the profile window's tabs and lets a caller choose one by name instead of by number.
 */
#pragma once

#include <optional>

#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_UserInfo_Main;
}

class UIUserInfoWindow : public NavigationWindowOf<lobby::UI_UserInfo_Main>, public ICommonTopBar {
public:
    enum class PageTableType { UserInfo, Setting, Account, Language };
    void SetPageTableType(PageTableType tableType) { mTabs->Select(static_cast<int>(tableType)); }

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;

    /* Empty until Init, because the tabs need the window and its page container; SetPageTableType
       may be called only after that. */
    std::optional<Tabs> mTabs;
};
