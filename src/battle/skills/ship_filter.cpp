/*
 * Tests a ship against four lists of allowed values parsed from one text, where IntsOf turns each
 * '#'-separated field into one list.
 */
#include "battle/skills/ship_filter.h"

#include "base/text.h"
#include "battle/rules/ship_object.h"
#include "config/ship_limitation.h"

std::vector<int> IntsOf(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string_view piece : Split(text, ','))
        if (const auto number = ToInt(piece)) numbers.push_back(*number);
    return numbers;
}

ShipFilter::ShipFilter(std::string_view text) {
    const auto fields = Split(text, '#');
    // Extra fields are ignored and missing ones leave their list empty, so "1,2##3" fills only
    // lists 0 and 2.
    for (size_t i = 0; i < std::min(fields.size(), mAllowed.size()); ++i) mAllowed[i] = IntsOf(fields[i]);
}

bool ShipFilter::operator()(const ShipObject* ship) const {
    const ship_info_raw& row = ship->Row();
    return Admits(mAllowed[0], row.nation) && Admits(mAllowed[1], row.ship_type) &&
           Admits(mAllowed[2], row.color_type) && Admits(mAllowed[3], row.rarity);
}
