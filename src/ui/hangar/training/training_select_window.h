// Selects the ship for a training slot, or none.
#pragma once

#include "ui/framework/ui_window.h"

class ShipItemData;

namespace lobby {
class UI_ShipTrain_SelectItem;
class UI_ShipTrain_SelectShip_Transition;
}  // namespace lobby

class UIShipTrainSelectShipWindow : public WindowOf<lobby::UI_ShipTrain_SelectShip_Transition> {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    // selectedShip is the slot's current ship. The callback is only called if the player confirms.
    void SetWindow(const Ship& selectedShip, Callback<void(const Ship&)> selectShipCallBack);

private:
    void Init() override;
    void OnShow() override;
    void RefreshShipList();
    void ShipItemsRenderer(lobby::UI_ShipTrain_SelectItem& item, const Ship& ship);
    bool TrainsElsewhere(const Ship& ship) const;
    void OnShipItemClick(const Ship& ship);
    void OnClickConfirm();

    Ship mSelectedShip, mDefaultShip;
    Callback<void(const Ship&)> mOnSelectedShipCall;
};
