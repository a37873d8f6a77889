// The Great Hall's window: lists the upgrades, and shows the player's raid rank or the levels of the selected upgrade.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/great_hall/hall_upgrade_item_data.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_GreatHall_Main;
}
namespace protocol {
class HallUpgradeAckMsg;
}

class UIGreatHallWindow : public NavigationWindowOf<lobby::UI_GreatHall_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;

    void SetItemData();
    void SetColorIcons();
    void ShowLines();
    void SetRankInfo();
    void SetSelectItemInfo();
    void OnUpgradeItemClick();
    void OnUpgradeButtonClick();
    void OnHallUpgradeAckMsg(const protocol::HallUpgradeAckMsg& answer);

    std::vector<HallUpgradeItemData> mHallItemDataList;
    const HallUpgradeItemData* mCurrentUpgradeItem = nullptr;  // an element of mHallItemDataList
};
