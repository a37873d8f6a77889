#pragma once

#include "engine/ui/loader.h"
#include "ui/common/items/common_item_view.h"

// A tap opens the item's tips, unless the loader is not touchable. Returns null, and empties the loader, if the item
// does not exist.
ui::Object* ShowItemIn(ui::Loader& loader, int itemId);

// A tap opens the reward's tips. In the state Hint, the parent receives the tap, and must claim the reward.
void ShowRewardIn(ui::Loader& loader, const std::shared_ptr<CommonItemData>& reward, ItemStateType state);
