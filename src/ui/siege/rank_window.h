// The members of the player's fleet, ranked by their victories in this siege; during preparation, by power.
#pragma once

#include <optional>

#include "protocol/player/player.pb.h"
#include "ui/framework/ui_window.h"
#include "ui/siege/resource_bar.h"

namespace siege {
class UI_Component_FleetSiege_Rank;
}

struct FleetSiegeRankInfo {
    enum class SortType { DefenceTimes, AttackTimes };  // in the order of the selection list

    int rank = 0;  // starts at 1
    protocol::PlayerBriefInfo brief;
    uint32_t power = 0;
    int defenceTimes = 0, attackTimes = 0;  // victories only
};

void RankMembers(std::vector<FleetSiegeRankInfo>& members, FleetSiegeRankInfo::SortType sortType);

class UIFleetSiegeRankWindow : public WindowOf<siege::UI_Component_FleetSiege_Rank> {
    void Init() override;
    void OnShow() override;
    Task<> RefreshRankList();

    std::optional<FleetSiegeResBarCrontroller> mResBar;
};
