// The state of one tournament.
#pragma once

#include <memory>
#include <optional>

#include "base/task.h"
#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "services/activities/activity_info.h"
#include "services/profile/own_player.h"

struct TourInfo : Tracked {
    // --- Data from the server
    protocol::TourRankInfo GroupRank;               // ranking of the player's group, the best first
    std::optional<protocol::TourRankInfo> TopRank;  // ranking of the players of all groups; empty until loaded
    int Score = 0;
    protocol::TourPointRewardInfo TourPointRewardInfo;
    bool ClaimedTopRankReward = false, ClaimedGroupRankReward = false;
    int GroupCfgId = 0;
    int TourId = 0;
    int PlayerGroupRank = 0, PlayerTopRank = 0;  // from 1; 0 without a rank

    // --- The activity. Both may be null.
    Ref<::ActivityInfo> ActivityInfo;
    std::shared_ptr<const protocol::TournamentActivityInfoConfig> ActivityInfoConfig;

    // --- Seconds of the server's UTC clock
    int64_t CloseTime = 0;        // when the ranking of the player's group closes
    int64_t GlobalCloseTime = 0;  // when the ranking of all groups closes; 0 for rookies, who have none
    int64_t ExpiredTime = 0;      // when this data must be loaded again
    int64_t GlobalRankLoadedTs = 0;

    void Init(const protocol::LoadTourInfoAckMsg& answer);  // does not change TopRank and PlayerTopRank
    void FollowActivity();                                  // call it after ActivityService has received new data

    bool IsRookie() const;
    const protocol::TournamentActivityInfoGroupRaw* Group() const;  // the player's group; may be null
    bool IsExpired() const;
    bool IsNeedRefreshCloseGlobalRank() const;  // whether the ranking of all groups has closed since TopRank was loaded
    int64_t GlobalCloseLeftTime() const;        // seconds until the ranking of all groups closes; below 0 after that

    int GetGroupRank(uint64_t playerId) const;
    int GetTopRank(uint64_t playerId) const;

    // Loads the players' current names, because they may have changed since the players scored.
    Task<> RefreshNames();

private:
    int64_t mRookieStart = 0, mRookieClose = 0, mRookieEnd = 0;  // rookies have separate times
};
