// A box with a ship's name plate. Not used yet.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipDetailAttribute_Main;
}

class UIShipInformationView;

class UIShipDetailAttributeInfoWindow : public WindowOf<lobby::UI_ShipDetailAttribute_Main>, public ISetShipItemData {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

private:
    void Init() override;

    UIShipInformationView* mShipInformationView = nullptr;
};
