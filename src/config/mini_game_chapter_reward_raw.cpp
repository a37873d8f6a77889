#include "config/mini_game_chapter_reward_raw.h"

#include <algorithm>

#include "config/row_index.h"
#include "protocol/mini_game/mini_game_progress.pb.h"

const std::vector<mini_game_chapter_reward_raw*>& mini_game_chapter_reward_raw::GetMiniGameRewardsByPart(int part) {
    static RowIndex<mini_game_chapter_reward_raw> rewardsByPart(&mini_game_chapter_reward_raw::part);
    return rewardsByPart[part];
}

void mini_game_chapter_reward_raw::UpdateRewardStates(const protocol::MiniGameInfo& miniGame) {
    for (const auto& chapter : miniGame.chapters())
        for (mini_game_chapter_reward_raw* reward : GetMiniGameRewardsByPart(chapter.chapter())) {
            const auto& taken = chapter.taked_level_award();
            reward->IsRewardTaken = std::ranges::find(taken, static_cast<uint32_t>(reward->level_num)) != taken.end();
            reward->CanTakeReward =
                !reward->IsRewardTaken && reward->level_num <= int64_t{chapter.finished_level_num()};
        }
}

bool mini_game_chapter_reward_raw::CheckHasRewardsToClaim(const protocol::MiniGameInfo& miniGame) {
    return std::ranges::any_of(miniGame.chapters(), [](const auto& chapter) {
        return std::ranges::any_of(GetMiniGameRewardsByPart(chapter.chapter()),
                                   &mini_game_chapter_reward_raw::CanTakeReward);
    });
}
