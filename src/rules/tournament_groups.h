#pragma once

#include <cstdint>

#include "protocol/operator_data/tournament_config.pb.h"

// Returns null if there is no such group. The server may also send 0 for the first group.
const protocol::TournamentActivityInfoGroupRaw* GetActivityInfoGroupRaw(
    const protocol::TournamentActivityInfoConfig& tournament, int groupId);

// Returns null if the rank has no reward.
const protocol::TournamentActivityInfoRankRewardRaw* GetRankRewardRaw(
    const protocol::TournamentActivityInfoGroupRaw& group, int rank);

// Returns the reward for a rank across all groups, or null.
const protocol::TournamentActivityInfoRankRewardRaw* GetGlobalRankReward(
    const protocol::TournamentActivityInfoConfig& tournament, int rank);

// Seconds from the start until the last group and the overall ranking close.
int64_t GetGlobalDurationTime(const protocol::TournamentActivityInfoConfig& tournament);
