// Start page of the ship index: the nations, and how many of their ships the player has owned.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/hangar/index/ship_index_proxies.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_ShipIndex_Main;
}

class UIShipIndexWindow : public NavigationWindowOf<lobby::UI_ShipIndex_Main>, public ICommonTopBar {
public:
    UIShipIndexWindow();
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnNationItemModelListUpdate(const std::vector<ShipIndexWindowModel::NationItemModel>& nations);

    ShipIndexWindowProxy* mProxy = nullptr;
};
