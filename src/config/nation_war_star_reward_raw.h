// Rewards for the total number of stars won in nation wars.
#pragma once

#include "config/nation_war_star_reward_columns.h"

struct nation_war_star_reward_raw : Record<nation_war_star_reward_raw, nation_war_star_reward_columns> {
    // Whether the current player has claimed the reward, or can claim it now.
    bool IsClaimed = false;
    bool CanClaim = false;

    void UpdateCanClaim(int totalStar) { CanClaim = !IsClaimed && totalStar >= need_stars; }
    void UpdateClaimed(bool claimed) {
        IsClaimed = claimed;
        if (claimed) CanClaim = false;
    }
};
