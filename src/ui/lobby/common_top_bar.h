// Describes the top bar of a lobby screen: the title, and the action of the back button. The bar appears automatically
// for every window with a description, and covers the upper 100 units.
//
//     class UIMailWindow : public NavigationWindowOf<lobby::UI_Mail_Main>, public ICommonTopBar {
//         LobbyCommonTopBar TopBar() override {
//             return LobbyCommonTopBar().SetLocId("LOC_BUTTON_MAIL", Guard(this, &UIMailWindow::Back));
//         }
//
// The table page_resource defines the resources shown in the bar.
#pragma once

#include <string>

#include "base/tracked.h"
#include "config/loc.h"

class LobbyCommonTopBar {
public:
    const std::string& Title() const { return mTitle; }
    const Callback<void()>& OnBack() const { return mBack; }
    const Callback<bool()>& CanBack() const { return mCanBack; }  // called before OnBack, and can prevent it

    LobbyCommonTopBar& Set(std::string title, Callback<void()> back, Callback<bool()> canBack = {});
    template <class Table = l_common_raw>
    LobbyCommonTopBar& SetLocId(const std::string& titleLocId, Callback<void()> back, Callback<bool()> canBack = {}) {
        return Set(Loc<Table>(titleLocId), std::move(back), std::move(canBack));
    }
    LobbyCommonTopBar& SetLocId(Callback<void()> back, Callback<bool()> canBack = {}) {
        return Set("", std::move(back), std::move(canBack));
    }

    void SetTitle(const std::string& title);
    void Dispose() { Set(mTitle, {}); }

private:
    std::string mTitle;
    Callback<void()> mBack;
    Callback<bool()> mCanBack;
};

struct ICommonTopBar {
    virtual ~ICommonTopBar() = default;
    virtual LobbyCommonTopBar TopBar() = 0;
};
