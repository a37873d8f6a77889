#pragma once

#include <optional>

#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_Raid_Main_Layout;
}
namespace protocol {
class LoadPvpInfoAckMsg;
}

class UIPvpWindow : public NavigationWindowOf<lobby::UI_Raid_Main_Layout>, public ICommonTopBar {
public:
    enum class PageTableType { Battle, BattleRecord, DefendFormation, Tier, LeaderBoard };

    static void Open(PageTableType page);

    void SetPageTable(PageTableType page) { mTabs->Select(static_cast<int>(page)); }
    void RefreshPvpRewardRedPoint();

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTabChanged(int index);

    std::optional<Tabs> mTabs;
};

// If the request was refused, lets the player retry or return to the port.
void OfferToLoadRaidInfoAgain(const protocol::LoadPvpInfoAckMsg& answer);
void LoadOwnRaidInfo();
void LoadRaidInfoOfEachSeason(WhileShown& window);  // loads it now if necessary, and again when a season begins
std::string SeasonLeftText();
