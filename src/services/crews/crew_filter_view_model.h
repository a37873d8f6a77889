// The filter of the crew bag: the player's choices, and the crews that match them.
#pragma once

#include "items/crew_item_data.h"

class CrewService;

struct CrewFilterViewModel {
    struct Option {
        int Value = 0;  // a number of stars, a rarity, a slot, or a kind of attribute as the crew tables number them
        bool IsSelected = false;
    };
    using Options = std::vector<Option>;

    // Searches the bag, and if selected also the ships. A crew needs one of the chosen stars, rarities, slots and main
    // attributes each, and all chosen minor attributes.
    CrewList Filter(CrewList crews, const CrewService& crewService) const;
    bool IsSelectedFilter() const;  // whether any value is chosen, apart from the two switches

    Options StarItemModels, RarityItemModels, SlotItemModels, MainAttrItemModels, MinorAttrItemModels;
    bool IsEquipSelected = false, IsRecentSelected = false;
    bool EquipFilterEnable = true;
    bool IsAccessory = false;
};
