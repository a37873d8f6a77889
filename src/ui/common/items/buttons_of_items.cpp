// Maps each kind of item to its buttons.
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "ui/common/items/crew_button_wrappers.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/items/ship_button_wrappers.h"

// These three are the defaults: an item class that does not override them gets the plain item
// buttons.
std::string CommonItemData::CommonItemViewUrl() const { return common::UI_Button_Item_S::kUrl; }
std::string CommonItemData::CommonItemStateViewUrl() const { return common::UI_Button_Item_S_Common::kUrl; }
std::string CommonItemData::CommonTransitionItemViewUrl() const { return common::UI_Button_Item_Transition::kUrl; }

// A ship needs its own card, because UI_Button_Ship_S looks for a ShipItemData or a fragment in
// the item it is given.
std::string ShipItemData::CommonItemViewUrl() const { return common::UI_Button_Ship_S::kUrl; }
std::string ShipItemData::CommonItemStateViewUrl() const { return common::UI_Button_Ship_S_Common::kUrl; }
std::string ShipItemData::CommonTransitionItemViewUrl() const { return common::UI_Button_Ship_S_Transition::kUrl; }

std::string CrewItemData::CommonItemViewUrl() const { return common::UI_Button_CrewItem_S::kUrl; }
// The state view of crews is the Multiply button, where items and ships use a Common one.
std::string CrewItemData::CommonItemStateViewUrl() const { return common::UI_Button_CrewItem_S_Multiply::kUrl; }
std::string CrewItemData::CommonTransitionItemViewUrl() const { return common::UI_Button_CrewItem_Transition::kUrl; }

// Same buttons as for a known crew: UI_Button_CrewItem_S accepts both classes and tells them apart
// itself. Change both groups together.
std::string GenerationCrewItemData::CommonItemViewUrl() const { return common::UI_Button_CrewItem_S::kUrl; }
std::string GenerationCrewItemData::CommonItemStateViewUrl() const {
    return common::UI_Button_CrewItem_S_Multiply::kUrl;
}
std::string GenerationCrewItemData::CommonTransitionItemViewUrl() const {
    return common::UI_Button_CrewItem_Transition::kUrl;
}
