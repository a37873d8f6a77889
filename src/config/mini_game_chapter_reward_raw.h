// The rewards of the mini-game's map for a number of finished levels, and how far the player is with them.
#pragma once

#include "config/mini_game_chapter_reward_columns.h"

namespace protocol {
class MiniGameInfo;
}

struct mini_game_chapter_reward_raw : Record<mini_game_chapter_reward_raw, mini_game_chapter_reward_columns> {
    // The state of the current player. All who hold a row see it.
    bool IsRewardTaken = false;
    bool CanTakeReward = false;

    static const std::vector<mini_game_chapter_reward_raw*>& GetMiniGameRewardsByPart(int part);

    static void UpdateRewardStates(const protocol::MiniGameInfo& miniGame);
    static bool CheckHasRewardsToClaim(const protocol::MiniGameInfo& miniGame);
};
