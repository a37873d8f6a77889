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

    // Searches the bag, and if selected also the ships. A crew must have one of the chosen values for each of stars,
    // rarity, slot and main attribute, and all chosen minor attributes. Filters without a chosen value are ignored.
    CrewList Filter(CrewList crews, const CrewService& crewService) const;
    bool IsSelectedFilter() const;  // whether any value is chosen, apart from the two switches

    Options StarItemModels, RarityItemModels, SlotItemModels, MainAttrItemModels, MinorAttrItemModels;
    bool IsEquipSelected = false, IsRecentSelected = false;
    bool EquipFilterEnable = true;
    bool IsAccessory = false;
};
