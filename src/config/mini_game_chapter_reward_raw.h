// Rewards for the number of completed levels on the mini-game's map.
#pragma once

#include "config/mini_game_chapter_reward_columns.h"

namespace protocol {
class MiniGameInfo;
}

struct mini_game_chapter_reward_raw : Record<mini_game_chapter_reward_raw, mini_game_chapter_reward_columns> {
    // Whether the current player has taken the reward, or can take it now.
    bool IsRewardTaken = false;
    bool CanTakeReward = false;

    static const std::vector<mini_game_chapter_reward_raw*>& GetMiniGameRewardsByPart(int part);

    static void UpdateRewardStates(const protocol::MiniGameInfo& miniGame);
    static bool CheckHasRewardsToClaim(const protocol::MiniGameInfo& miniGame);
};
