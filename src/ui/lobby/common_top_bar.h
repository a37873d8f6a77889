// What a screen of the lobby tells the top bar: its title, and what the back button does. The bar comes by itself for
// every window that has one, and takes the upper 100 units.
//
//     class UIMailWindow : public NavigationWindowOf<lobby::UI_Mail_Main>, public ICommonTopBar {
//         LobbyCommonTopBar TopBar() override {
//             return LobbyCommonTopBar().SetLocId("LOC_BUTTON_MAIL", Guard(this, &UIMailWindow::Back));
//         }
//
// The table page_resource tells which resources it shows there.
#pragma once

#include <string>

#include "base/tracked.h"
#include "config/loc.h"

class LobbyCommonTopBar {
public:
    const std::string& Title() const { return mTitle; }  // empty for none
    const Callback<void()>& OnBack() const { return mBack; }
    const Callback<bool()>& CanBack() const { return mCanBack; }  // asked first, if there is one

    LobbyCommonTopBar& Set(std::string title, Callback<void()> back, Callback<bool()> canBack = {});
    template <class Table = l_common_raw>
    LobbyCommonTopBar& SetLocId(const std::string& titleLocId, Callback<void()> back, Callback<bool()> canBack = {}) {
        return Set(Loc<Table>(titleLocId), std::move(back), std::move(canBack));
    }
    LobbyCommonTopBar& SetLocId(Callback<void()> back, Callback<bool()> canBack = {}) {
        return Set("", std::move(back), std::move(canBack));
    }

    void SetTitle(const std::string& title);  // for a window that keeps its description: the bar follows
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
