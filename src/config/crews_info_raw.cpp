#include "config/crews_info_raw.h"

#include <set>

#include "config/crew_price_raw.h"
#include "config/row_index.h"

void crews_info_raw::ForceInit() {
    std::set<int> stars, rarities, slots, crewSlots;
    for (const crews_info_raw* row : GetDataList()) {
        stars.insert(row->star);
        rarities.insert(row->rarity);
        slots.insert(row->slot);
        if (!row->IsAccessory()) crewSlots.insert(row->slot);
    }
    MaximumStars = static_cast<int>(stars.size());
    HighestRarity = static_cast<int>(rarities.size());
    MaximumSlotCount = static_cast<int>(slots.size());
    CrewSlotCount = static_cast<int>(crewSlots.size());
    AccessorySlotCount = MaximumSlotCount - CrewSlotCount;
}

const std::vector<crews_info_raw*>& crews_info_raw::GetCrewsListBySet(int setType) {
    static RowIndex<crews_info_raw> crewsBySet(&crews_info_raw::set_type);
    return crewsBySet[setType];
}

int crews_info_raw::GetBuyPrice() const { return crew_price_raw::CalculateCrewBuyPrice(set_type, slot, star, rarity); }
int crews_info_raw::GetSellPrice() const {
    return crew_price_raw::CalculateCrewSellPrice(set_type, slot, star, rarity);
}
