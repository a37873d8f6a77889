// What the client knows of one tournament: the rankings, the player's score, and what he has claimed.
#pragma once

#include <memory>
#include <optional>

#include "base/task.h"
#include "protocol/activity/tournament.pb.h"
#include "protocol/operator_data/tournament_config.pb.h"
#include "services/activities/activity_info.h"
#include "services/profile/own_player.h"

struct TourInfo : Tracked {
    // --- As the server tells it
    protocol::TourRankInfo GroupRank;               // the best first
    std::optional<protocol::TourRankInfo> TopRank;  // over all groups; nothing until it has come
    int Score = 0;
    protocol::TourPointRewardInfo TourPointRewardInfo;
    bool ClaimedTopRankReward = false, ClaimedGroupRankReward = false;
    int GroupCfgId = 0;  // 0: the first group
    int TourId = 0;
    int PlayerGroupRank = 0, PlayerTopRank = 0;  // from 1; 0 while he has none

    // --- The activity. Both may be null.
    Ref<::ActivityInfo> ActivityInfo;
    std::shared_ptr<const protocol::TournamentActivityInfoConfig> ActivityInfoConfig;

    // --- Seconds of the server's UTC clock
    int64_t CloseTime = 0;        // of the player's group
    int64_t GlobalCloseTime = 0;  // of the ranking over all groups; 0 for rookies, who have none
    int64_t ExpiredTime = 0;      // of all this: then it is loaded again
    int64_t GlobalRankLoadedTs = 0;

    void Init(const protocol::LoadTourInfoAckMsg& answer);  // leaves the ranking over all groups
    void FollowActivity();  // the activity has been sent anew, without the times of the player's group

    bool IsRookie() const;
    const protocol::TournamentActivityInfoGroupRaw* Group() const;  // the player's; may be null
    bool IsExpired() const;
    bool IsNeedRefreshCloseGlobalRank() const;  // it has closed since it was loaded
    int64_t GlobalCloseLeftTime() const;        // below 0 after the close

    int GetGroupRank(uint64_t playerId) const;
    int GetTopRank(uint64_t playerId) const;

    // Players may have taken other names since they scored.
    Task<> RefreshNames();

private:
    int64_t mRookieStart = 0, mRookieClose = 0, mRookieEnd = 0;  // rookies have times of their own
};
