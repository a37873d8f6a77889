// Shows items in loaders.
#pragma once

#include "engine/ui/loader.h"
#include "ui/common/items/common_item_view.h"

// Shows a picture that ignores taps. Returns null, and empties the loader, if the item does not exist.
ui::Object* ShowItemIn(ui::Loader& loader, int itemId);

// Shows a reward. A tap opens its tips; if the state is Hint, the tap goes to the parent, which claims the reward.
void ShowRewardIn(ui::Loader& loader, const std::shared_ptr<CommonItemData>& reward, ItemStateType state);
