/*
 * Shows one ship's power; call UpdateShipPower when that power changes, as the text is computed
 * only then.
 */
#pragma once

#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipPower;
}

class UIShipPowerView : public ViewOf<lobby::UI_ShipPower>, public ISetShipItemData {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void UpdateShipPower();

private:
    void Init() override;

    std::shared_ptr<ShipItemData> mShip;
};
