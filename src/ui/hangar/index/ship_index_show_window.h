// Shows a ship of the index with its maximum properties, and arrows to the others of its nation.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/hangar/index/ship_index_proxies.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/lobby/common_top_bar.h"

struct ShipRateInfo;

namespace lobby {
class UI_ShipIndex_Show;
}

class UIShipIndexShowWindow : public NavigationWindowOf<lobby::UI_ShipIndex_Show>, public ICommonTopBar {
public:
    UIShipIndexShowWindow();
    LobbyCommonTopBar TopBar() override;
    void SetShips(ShipNationIndexWindowModel::Ships list, int currIndex);  // call before showing the window
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void SetShip(int index);
    void Step(int by);
    void LoadShip();
    void SetShipRateInfo();
    void OnShipRateInfoAck(const ShipRateInfo* summary);
    void ShowWaysToGetHer();

    ShipNationIndexWindowModel::Ships mShipList;
    int mCurrIndex = 0;
    std::shared_ptr<ShipItemData> mShipItemData;
    ShipOnStage mOnStage;
};
