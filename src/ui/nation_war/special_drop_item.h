// An enchantment for crews that a nation's levels can drop.
#pragma once

#include "ui/lobby/UI_NationWar_DropItem_Special_Item_Layout.h"

struct crew_enchant_min_max_desc;

namespace lobby {

class UI_NationWar_DropItem_Special_Item : public UI_NationWar_DropItem_Special_Item_Layout {
public:
    void SetItemData(const crew_enchant_min_max_desc& desc);
};

}  // namespace lobby
