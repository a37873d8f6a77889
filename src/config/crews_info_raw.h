// The kinds of crews and accessories.
#pragma once

#include "config/crews_info_columns.h"

struct crews_info_raw : Record<crews_info_raw, crews_info_columns> {
    static constexpr int ACCESSORY_CFG_ID_START = 1'000'000;

    static void ForceInit();
    static const std::vector<crews_info_raw*>& GetCrewsListBySet(int setType);

    // Stars, rarities and slots are numbered from 1. Accessory slots follow the crew slots.
    static inline int MaximumStars = 0;
    static inline int HighestRarity = 0;
    static inline int MaximumSlotCount = 0;
    static inline int CrewSlotCount = 0;
    static inline int AccessorySlotCount = 0;

    bool IsAccessory() const { return id > ACCESSORY_CFG_ID_START; }

    int GetBuyPrice() const;
    int GetSellPrice() const;
};
