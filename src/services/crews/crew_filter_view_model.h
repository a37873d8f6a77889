// What the player has chosen in the crew bag's filter, and who passes it.
#pragma once

#include "items/crew_item_data.h"

class CrewService;

struct CrewFilterViewModel {
    struct Option {
        int Value = 0;  // a number of stars, a rarity, a slot, or a kind of attribute as the crew tables number them
        bool IsSelected = false;
    };
    using Options = std::vector<Option>;

    // Of those in the bag, and with the switch for them of those on ships. Any of the chosen stars, rarities, slots and
    // main attributes will do; of the minor attributes a crew needs all.
    CrewList Filter(CrewList crews, const CrewService& crewService) const;
    bool IsSelectedFilter() const;  // the two switches do not count

    Options StarItemModels, RarityItemModels, SlotItemModels, MainAttrItemModels, MinorAttrItemModels;
    bool IsEquipSelected = false, IsRecentSelected = false;
    bool EquipFilterEnable = true;
    bool IsAccessory = false;
};
