// Groups and ranks of a tournament that the operators published.
#pragma once

#include <cstdint>

#include "protocol/operator_data/tournament_config.pb.h"

// All of these are null when there is none.

// The server names the first group 0, too.
const protocol::TournamentActivityInfoGroupRaw* GetActivityInfoGroupRaw(
    const protocol::TournamentActivityInfoConfig& tournament, int groupId);

const protocol::TournamentActivityInfoRankRewardRaw* GetRankRewardRaw(
    const protocol::TournamentActivityInfoGroupRaw& group, int rank);

// The reward of a rank over all groups.
const protocol::TournamentActivityInfoRankRewardRaw* GetGlobalRankReward(
    const protocol::TournamentActivityInfoConfig& tournament, int rank);

// Seconds from the start until the last group has closed, and with it the ranking over all groups.
int64_t GetGlobalDurationTime(const protocol::TournamentActivityInfoConfig& tournament);
