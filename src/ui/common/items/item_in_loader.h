// An item in a loader.
#pragma once

#include "engine/ui/loader.h"
#include "ui/common/items/common_item_view.h"

// A picture that only shows what it is. Null, and the loader empty, when there is no such item.
ui::Object* ShowItemIn(ui::Loader& loader, int itemId);

// A reward: a tap tells about it, unless it is there to be taken (Hint); that tap is for what lies around the loader.
void ShowRewardIn(ui::Loader& loader, const std::shared_ptr<CommonItemData>& reward, ItemStateType state);
