// Details of a ship that is offered as the player's first one.
#pragma once

#include "ui/select_ship/player_select_ship_window.h"

namespace lobby {
class UI_SelectShip_ShipInfo;
}

class UISelectedShipInfoWindow : public NavigationWindowOf<lobby::UI_SelectShip_ShipInfo> {
public:
    UISelectedShipInfoWindow();
    void SetShipInfo(int index, const UIPlayerSelectShipWindow::ShipInfoList& ships);
    int CurrentShipIndex() const { return mCurrentShipIndex; }
    // Ignores the index already shown and any index outside the list. The caller must update the
    // scene's selection.
    void SetCurrentShipIndex(int index);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    // Does nothing, so the player leaves through OnClickBack, which also resets the scene's
    // selection.
    void OnClickDeviceBackButton() override {}

    void ShowNeighbour(int step);
    void OnLeftButtonClick() { ShowNeighbour(-1); }
    void OnRightButtonClick() { ShowNeighbour(1); }
    void OnSelectRookieShip();
    void OnClickBack();
    void SendSelection();
    static void OnSelectedCurrentShip(const ship_info_raw& ship);

    UIPlayerSelectShipWindow::ShipInfoList mShipInfoList;
    // -1 from OnShow until a ship is set. SendSelection needs a valid index, since it looks it up
    // with at().
    int mCurrentShipIndex = -1;
};
