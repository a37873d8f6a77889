// An enchantment that crews can find in the waters of a nation; a tap tells more of it.
#pragma once

#include "ui/lobby/UI_NationWar_DropItem_Special_Item_Layout.h"

struct crew_enchant_min_max_desc;

namespace lobby {

class UI_NationWar_DropItem_Special_Item : public UI_NationWar_DropItem_Special_Item_Layout {
public:
    void SetItemData(const crew_enchant_min_max_desc& desc);
};

}  // namespace lobby
