/*
 * Looks up groups, rank rewards and the longest duration in a tournament's config. Both reward
 * lookups go through FindRank. The returned pointers point into the passed config, so they last
 * only as long as it does.
 */
#include "rules/tournament_groups.h"

#include <algorithm>

namespace {

// If a rank occurs twice, the first entry wins.
template <class Rewards>
const protocol::TournamentActivityInfoRankRewardRaw* FindRank(const Rewards& rewards, int64_t rank) {
    for (const auto& reward : rewards)
        if (reward.rank() == rank) return &reward;
    return nullptr;
}

}  // namespace

const protocol::TournamentActivityInfoGroupRaw* GetActivityInfoGroupRaw(
    const protocol::TournamentActivityInfoConfig& tournament, int groupId) {
    // Group 0 matches the first entry at once; without groups, even 0 gives null.
    for (const auto& group : tournament.group_infos())
        if (groupId == 0 || group.group_id() == int64_t{groupId}) return &group;
    return nullptr;
}

const protocol::TournamentActivityInfoRankRewardRaw* GetRankRewardRaw(
    const protocol::TournamentActivityInfoGroupRaw& group, int rank) {
    return FindRank(group.group_rank_rewards(), rank);
}

const protocol::TournamentActivityInfoRankRewardRaw* GetGlobalRankReward(
    const protocol::TournamentActivityInfoConfig& tournament, int rank) {
    return FindRank(tournament.globle_rank_rewards(), rank);
}

// Without groups the result is 0.
int64_t GetGlobalDurationTime(const protocol::TournamentActivityInfoConfig& tournament) {
    uint32_t longest = 0;
    for (const auto& group : tournament.group_infos()) longest = std::max(longest, group.during());
    return longest;
}
