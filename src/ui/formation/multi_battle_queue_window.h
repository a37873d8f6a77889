// A queue of ships for a series of battles. They replace ships that reach their maximum level.
#pragma once

#include "base/task.h"
#include "items/ship_item_data.h"
#include "ui/formation/formation_model.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ShipQueue_Item;
class UI_ShipQueue_Transition;
}  // namespace lobby

class UIMultiBattleSelectShipQueueWindow : public WindowOf<lobby::UI_ShipQueue_Transition> {
public:
    void SetCurrentFormation(const FormationSlots& slots);
    void OnClickDeviceBackButton() override;

private:
    void Init() override;
    void FillList();
    void RenderTile(lobby::UI_ShipQueue_Item& tile, const std::shared_ptr<ShipItemData>& ship);
    Task<> OnTileClick(std::shared_ptr<ShipItemData> ship);
    void Confirm();

    ShipItemList mShipList;       // ships that can be queued, sorted by rank
    ShipItemList mSelectedShips;  // the queue, next ship first
};
