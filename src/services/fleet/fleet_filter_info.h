// The filter and the order of the list of fleets.
#pragma once

#include <vector>

#include "protocol/fleet/fleet_types.pb.h"

namespace protocol {
class FleetInfo;
}

enum class FleetSortType { Members, ActivityStarts, Power, RankingPoints };

struct FleetFilterInfo {
    void Init();        // selects the device's language; keeps the other fields
    bool IsOn() const;  // whether the player has set any filter

    int LanguageIndex = 0;  // Index() of a language_raw; -1 for all languages
    protocol::FleetJoinType JoinType = protocol::FleetJoinType_Free;
    int MemberCount = 0;  // minimum number of members; the numbers below are minimums too
    bool IsNotShowFullMembers = false;
    int Level = 1;  // not used by the filter
    int ActivityStars = 0;
    int Power = 0;
    int RankingPoints = 0;
    FleetSortType SortType = FleetSortType::Power;
};

// Puts the fleets with the highest value of the property sortType first.
void SortFleetList(FleetSortType sortType, std::vector<protocol::FleetInfo>& fleets);
