/*
 * Parses an event's nation list into ids, in order of first appearance.
 */
#include "rules/nation_war_event.h"

#include <algorithm>

#include "base/text.h"

std::vector<int32_t> NationIdList(const protocol::NationWarEvent& event) {
    std::string list = event.nation_list();
    // Removes spaces first, so that "1, 2,1" gives 1 and 2.
    std::erase(list, ' ');
    std::vector<int32_t> nations;
    for (const std::string_view part : Split(list, ','))
        if (const auto nation = ToInt(part);
            nation && std::find(nations.begin(), nations.end(), *nation) == nations.end())
            nations.push_back(*nation);
    return nations;
}
