// Crew prices: a base price times factors for set, slot, star and rarity.
#pragma once

#include "config/crew_price_columns.h"

struct crews_info_raw;

struct crew_price_raw : Record<crew_price_raw, crew_price_columns> {
    static constexpr int MAX_CREW_STARS = 6;

    static void ForceInit();

    // 0 for a set without a price.
    static int CalculateCrewBuyPrice(int setType, int slotIndex, int star, int rarity);
    static int CalculateCrewSellPrice(int setType, int slotIndex, int star, int rarity);
    static int CalculateCrewSellPrice(const crews_info_raw& crew);

private:
    static float CalculateCrewBuyPriceFloat(int setType, int slotIndex, int star, int rarity);
};
