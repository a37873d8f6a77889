// Shows an item in a loader.
#pragma once

#include "engine/ui/loader.h"
#include "ui/common/items/common_item_view.h"

// Shows a picture that does not respond to taps. Returns null, and empties the loader, if there is no such item.
ui::Object* ShowItemIn(ui::Loader& loader, int itemId);

// Shows a reward. A tap opens its tips, except when it can be claimed (Hint): then the tap passes through to the
// parent.
void ShowRewardIn(ui::Loader& loader, const std::shared_ptr<CommonItemData>& reward, ItemStateType state);
