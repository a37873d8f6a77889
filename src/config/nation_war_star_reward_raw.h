// Rewards for all the stars that a player has won in the nation wars.
#pragma once

#include "config/nation_war_star_reward_columns.h"

struct nation_war_star_reward_raw : Record<nation_war_star_reward_raw, nation_war_star_reward_columns> {
    // Of the player who is logged in
    bool IsClaimed = false;
    bool CanClaim = false;

    void UpdateCanClaim(int totalStar) { CanClaim = !IsClaimed && totalStar >= need_stars; }
    void UpdateClaimed(bool claimed) {
        IsClaimed = claimed;
        if (claimed) CanClaim = false;
    }
};
