// Which fleets a player looks for, and in which order he wants to see them.
#pragma once

#include <vector>

#include "protocol/fleet/fleet_types.pb.h"

namespace protocol {
class FleetInfo;
}

enum class FleetSortType { Members, ActivityStarts, Power, RankingPoints };

struct FleetFilterInfo {
    void Init();        // the device's language; the rest stays
    bool IsOn() const;  // whether he has chosen anything but an order

    int LanguageIndex = 0;  // of a language_raw
    protocol::FleetJoinType JoinType = protocol::FleetJoinType_Free;
    int MemberCount = 0;  // this and the other numbers: at least
    bool IsNotShowFullMembers = false;
    int Level = 1;  // neither shown nor asked for
    int ActivityStars = 0;
    int Power = 0;
    int RankingPoints = 0;
    FleetSortType SortType = FleetSortType::Power;
};

// The best first.
void SortFleetList(FleetSortType sortType, std::vector<protocol::FleetInfo>& fleets);
