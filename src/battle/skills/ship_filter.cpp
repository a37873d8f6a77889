#include "battle/skills/ship_filter.h"

#include "base/text.h"
#include "battle/rules/ship_object.h"

std::vector<int> IntsOf(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string_view piece : Split(text, ','))
        if (const auto number = ToInt(piece)) numbers.push_back(*number);
    return numbers;
}

ShipFilter::ShipFilter(std::string_view text) {
    const auto fields = Split(text, '#');
    for (size_t i = 0; i < std::min(fields.size(), mAllowed.size()); ++i) mAllowed[i] = IntsOf(fields[i]);
}

bool ShipFilter::operator()(const ShipObject* ship) const {
    const ship_info_raw& row = ship->Row();
    const auto allows = [&](int field, int value) {
        return mAllowed[field].empty() || std::ranges::count(mAllowed[field], value) > 0;
    };
    return allows(0, row.nation) && allows(1, row.ship_type) && allows(2, row.color_type) && allows(3, row.rarity);
}
