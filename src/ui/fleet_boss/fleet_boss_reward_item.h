// A box of the fleet's boss, and the damage that earns it.
#pragma once

#include <vector>

#include "config/held_fleet_boss_award.h"
#include "ui/lobby/UI_FleetBoss_RewardItem_Layout.h"

struct fleet_boss_reward_raw;

namespace lobby {

class UI_FleetBoss_RewardItem : public UI_FleetBoss_RewardItem_Layout {
public:
    void SetData(const fleet_boss_reward_raw& row, const std::vector<HeldFleetBossAward>& awards);
    void UpdateCanClaim(const fleet_boss_reward_raw& row, const std::vector<HeldFleetBossAward>& awards);
    bool CanClaim() const { return m_c2->SelectedPage() == Page_c2::claimable; }
};

}  // namespace lobby
