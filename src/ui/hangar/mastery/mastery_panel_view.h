// The hangar's page for a ship's masteries and scrolls.
#pragma once

#include "items/ship_mastery_data.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"

namespace lobby {
class UI_ShipMasteries_Panel;
class UI_ShipMasteries_Slot;
}  // namespace lobby

class UIShipMasteryPanelView : public ViewOf<lobby::UI_ShipMasteries_Panel>, public ISetShipItemData {
public:
    UIShipMasteryPanelView();

    void SetMasteryData(std::shared_ptr<ShipMasteryData> data);
    void SetShip(const std::shared_ptr<ShipItemData>&) override {}  // not needed: SetMasteryData also sets the ship

private:
    void Init() override;
    void OnShow() override;
    void RefreshScrollInfo();
    void RefreshMasteryItems();
    void SetSlot(lobby::UI_ShipMasteries_Slot& slot, int row, const ShipMasteryItemData* node);
    void OnSlotClick(const lobby::UI_ShipMasteries_Slot& slot, int row);
    void ShowTree();

    std::shared_ptr<ShipMasteryData> mShipMasteryData;
};
