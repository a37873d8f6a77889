// The row of slots for the materials that the player has selected.
#pragma once

#include "items/item_list.h"
#include "ui/lobby/UI_SkillConsume_Layout.h"

struct ConsumeSlots {
    int count = 0;
    int open = 0;
    bool marksNext = false;
    int rank = 0;  // required rank of the ships; 0 for any
};

namespace lobby {

class UI_SkillConsume : public UI_SkillConsume_Layout {
public:
    using ItemClick = Callback<void(const std::shared_ptr<CommonItemData>&)>;
    void Show(const CommonItemList& items, const ConsumeSlots& slots, ItemClick onItemClick = {});

    void AddEmptySlots(const ConsumeSlots& slots);
};

}  // namespace lobby
