// The members of the player's fleet, by what they have done in this siege. While the fleets prepare, by their power.
#pragma once

#include <optional>

#include "protocol/player/player.pb.h"
#include "ui/framework/ui_window.h"
#include "ui/siege/resource_bar.h"

namespace siege {
class UI_Component_FleetSiege_Rank;
}

struct FleetSiegeRankInfo {
    enum class SortType { DefenceTimes, AttackTimes };  // as they are offered

    int rank = 0;  // from 1 on
    protocol::PlayerBriefInfo brief;
    uint32_t power = 0;
    int defenceTimes = 0, attackTimes = 0;  // that he has won
};

void RankMembers(std::vector<FleetSiegeRankInfo>& members, FleetSiegeRankInfo::SortType sortType);

class UIFleetSiegeRankWindow : public WindowOf<siege::UI_Component_FleetSiege_Rank> {
    void Init() override;
    void OnShow() override;
    Task<> RefreshRankList();

    std::optional<FleetSiegeResBarCrontroller> mResBar;
};
