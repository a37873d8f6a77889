#include "config/crew_price_raw.h"

#include <algorithm>
#include <array>

#include "base/log.h"
#include "config/crews_info_raw.h"
#include "config/system_config_raw.h"

namespace {

// Id of the row with the base price. The next rows contain a divisor for the selling price, for each number of stars.
constexpr int kBasePriceSetting = 850;

int basePrice = 0;
std::array<float, crew_price_raw::MAX_CREW_STARS> sellFactorByStar{};
std::unordered_map<int, crew_price_raw*> priceBySet;

int Setting(int id) { return Need(system_config_raw::GetData(id), "setting of the crew prices").value; }

float Factor(const std::array<float, 6>& factors, int number) {
    return number >= 1 && number <= 6 ? factors[number - 1] : 1;
}

}  // namespace

void crew_price_raw::ForceInit() {
    basePrice = Setting(kBasePriceSetting);
    for (int i = 0; i < MAX_CREW_STARS; ++i) {
        const int divisor = Setting(kBasePriceSetting + 1 + i);
        sellFactorByStar[i] = divisor >= 1 ? 1.0f / static_cast<float>(divisor) : 0;
    }
    priceBySet.clear();
    for (crew_price_raw* row : GetDataList()) priceBySet.emplace(row->crew_set, row);
}

// Another order of these factors may change the price by 1, because it is truncated to an integer.
float crew_price_raw::CalculateCrewBuyPriceFloat(int setType, int slotIndex, int star, int rarity) {
    const auto found = priceBySet.find(setType);
    if (found == priceBySet.end()) return 0;
    const crew_price_raw& row = *found->second;
    float price = row.set_factor * static_cast<float>(basePrice);
    price *= Factor({row.slot_1, row.slot_2, row.slot_3, row.slot_4, row.slot_5, row.slot_6}, slotIndex);
    price *= Factor({row.star_1, row.star_2, row.star_3, row.star_4, row.star_5, row.star_6}, star);
    price *= Factor({row.rarity_1, row.rarity_2, row.rarity_3, row.rarity_4, row.rarity_5, row.rarity_6}, rarity);
    return price;
}

int crew_price_raw::CalculateCrewBuyPrice(int setType, int slotIndex, int star, int rarity) {
    return static_cast<int>(CalculateCrewBuyPriceFloat(setType, slotIndex, star, rarity));
}

int crew_price_raw::CalculateCrewSellPrice(int setType, int slotIndex, int star, int rarity) {
    const float factor = sellFactorByStar[std::clamp(star, 1, MAX_CREW_STARS) - 1];
    return static_cast<int>(CalculateCrewBuyPriceFloat(setType, slotIndex, star, rarity) * factor);
}

int crew_price_raw::CalculateCrewSellPrice(const crews_info_raw& crew) {
    return CalculateCrewSellPrice(crew.set_type, crew.slot, crew.star, crew.rarity);
}
