/*
 * Loads a ship's card into a loader and sets up its data, tips and fusion state.
 */
#include "ui/formation/slot_card.h"

#include "engine/ui/loader.h"
#include "items/ship_item_data.h"
#include "ui/common/items/button_ship_s.h"

common::UI_Button_Ship_S* ShowSlotCard(ui::Loader& loader, const std::shared_ptr<ShipItemData>& ship) {
    loader.SetUrl(ship ? common::UI_Button_Ship_S::kUrl : "");
    // The cast gives null for an empty loader and for content of another type.
    auto* card = dynamic_cast<common::UI_Button_Ship_S*>(loader.Content());
    if (!card) return nullptr;
    card->SetCommonItemData(ship);
    card->SetCommonItemTipsType(CommonItemTipsType::Default);
    card->SetLongPressShowCommonItemTips(true);
    card->ShowFusionState(true);
    return card;
}
