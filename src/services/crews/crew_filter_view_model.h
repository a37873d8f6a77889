// The filter of the crew bag: the player's choices, and the crews that match them.
#pragma once

#include "items/crew_item_data.h"

class CrewService;

struct CrewFilterViewModel {
    struct Option {
        int Value = 0;  // a number of stars, a rarity, a slot, or a kind of attribute
        bool IsSelected = false;
    };
    using Options = std::vector<Option>;

    // Returns crews with one of the chosen values of each property, and with all chosen minor attributes. If
    // IsEquipSelected, also returns crews aboard ships.
    CrewList Filter(CrewList crews, const CrewService& crewService) const;
    bool IsSelectedFilter() const;  // ignores IsEquipSelected and IsRecentSelected

    Options StarItemModels, RarityItemModels, SlotItemModels, MainAttrItemModels, MinorAttrItemModels;
    bool IsEquipSelected = false, IsRecentSelected = false;
    bool EquipFilterEnable = true;
    bool IsAccessory = false;
};
