/*
 * Measures a fleet filter against its defaults and orders lists of fleets. IsOn compares the
 * fields with a freshly initialised filter, and SortFleetList sorts by one number that KeyOf takes
 * from each fleet.
 */
#include "services/fleet/fleet_filter_info.h"

#include <algorithm>

#include "config/language_raw.h"
#include "config/localization_manager.h"
#include "protocol/fleet/fleet.pb.h"

namespace {

uint64_t KeyOf(const protocol::FleetInfo& fleet, FleetSortType sortType) {
    switch (sortType) {
        case FleetSortType::Members: return static_cast<uint64_t>(fleet.member_cnt());
        case FleetSortType::ActivityStarts: return fleet.activity_info().activity7_day_stars();
        case FleetSortType::Power: return static_cast<uint64_t>(fleet.power());
        case FleetSortType::RankingPoints: return fleet.achievement_points();
    }
    return 0;
}

}  // namespace

void FleetFilterInfo::Init() {
    const language_raw* device = language_raw::FindWithLangId(LocalizationManager::Instance().SystemLanguage);
    LanguageIndex = device ? device->Index() : 0;
}

bool FleetFilterInfo::IsOn() const {
    // The device's language counts as no filter, as does -1 for all languages or a minimum of 1
    // member.
    FleetFilterInfo untouched;
    untouched.Init();
    return (LanguageIndex >= 0 && LanguageIndex != untouched.LanguageIndex) || JoinType != untouched.JoinType ||
           MemberCount > 1 || IsNotShowFullMembers || ActivityStars > 0 || Power > 0 || RankingPoints > 0;
}

void SortFleetList(FleetSortType sortType, std::vector<protocol::FleetInfo>& fleets) {
    // Stable, so equal fleets keep their order: powers 5, 9, 5 become 9 and then both 5s as they
    // stood.
    std::ranges::stable_sort(fleets, std::greater(),
                             [=](const protocol::FleetInfo& fleet) { return KeyOf(fleet, sortType); });
}
