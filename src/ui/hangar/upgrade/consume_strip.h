// The row of slots that holds what the player has picked to be used up.
#pragma once

#include "items/item_list.h"
#include "ui/lobby/UI_SkillConsume_Layout.h"

struct ConsumeSlots {
    int count = 0;
    int open = 0;            // the first so many can be filled, the others are closed
    bool marksNext = false;  // the first empty one, if it is open
    int rank = 0;            // that the ships in them must have; 0 for any
};

namespace lobby {

class UI_SkillConsume : public UI_SkillConsume_Layout {
public:
    using ItemClick = Callback<void(const std::shared_ptr<CommonItemData>&)>;
    void Show(const CommonItemList& items, const ConsumeSlots& slots, ItemClick onItemClick = {});

    void AddEmptySlots(const ConsumeSlots& slots);  // behind what the list holds
};

}  // namespace lobby
