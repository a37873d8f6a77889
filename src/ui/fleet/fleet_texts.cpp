/*
 * Turns the values of a fleet into the short texts that the fleet's screens display, using the
 * localization and configuration tables.
 */
#include "ui/fleet/fleet_texts.h"

#include "config/fleet_achievement_raw.h"
#include "config/language_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "protocol/fleet/fleet.pb.h"

namespace FleetTexts {

std::string Rank(const protocol::FleetInfo& fleet) {
    // A fleet without a rank (0 or less) gets the same text as one at 1000 or beyond; 999 is the
    // last rank shown as a number.
    const bool isListed = fleet.rank() > 0 && fleet.rank() < 1000;
    return isListed ? std::to_string(fleet.rank()) : Loc("LOC_GRATER_K_RANK");
}

std::string Tag(const std::string& tag) { return tag.empty() ? "" : "[" + tag + "]"; }
std::string Tag(const protocol::FleetInfo& fleet) { return Tag(fleet.tag()); }
std::string Level(const protocol::FleetInfo& fleet) { return "[" + Loc("LOC_LVL", fleet.lv()) + "]"; }

std::string Language(const protocol::FleetInfo& fleet) {
    const language_raw* row = language_raw::FindWithIndex(fleet.setting().lang());
    // An unknown language falls back to the first row of the sorted list, which therefore must not
    // be empty.
    return (row ? row : language_raw::GetSortedDataList()[0])->language;
}

std::string Members(const protocol::FleetInfo& fleet) {
    return fmt::format("{}/{}", fleet.member_cnt(), SystemConfig::FleetMembersMaxCount);
}

std::string Power(const protocol::FleetInfo& fleet) { return ShortAmount(fleet.power()); }

std::string Stars(const protocol::FleetInfo& fleet) {
    return Utils::ToThousand(fleet.activity_info().activity7_day_stars());
}

std::string AchievementLevel(const fleet_achievement_raw& row, int level) {
    int highest = 0;
    // The table holds the levels of all achievements together, so only rows with the same id
    // count. With rows for levels 1, 2 and 3, level 2 gives "2/3".
    for (const fleet_achievement_raw* other : fleet_achievement_raw::GetDataList())
        if (other->achievement_id == row.achievement_id) highest = std::max(highest, other->level);
    return Loc("LOC_SHIP_LV", fmt::format("{}/{}", level, highest));
}

}  // namespace FleetTexts
