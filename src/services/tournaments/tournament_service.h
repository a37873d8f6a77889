// The player's tournaments, identified by the ids of their activities.
#pragma once

#include <map>
#include <vector>

#include "protocol/activity/tournament_awards.pb.h"
#include "services/lobby_session_service.h"
#include "services/tournaments/tour_info.h"

struct TournamentNewRankTipsData {  // data for the banner that shows a new rank
    int Rank;                       // rank in the group
    int TourId;
};

class TournamentService : public LobbySessionService {
public:
    using Tour = std::shared_ptr<TourInfo>;  // null if the tournament could not be loaded
    using Tours = std::vector<Tour>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- Tournaments
    Tour GetTourInfo(int tourId) const;  // cached; null if it was never loaded
    // Calls back immediately if the cached data is recent.
    void TryGetTourInfo(int tourId, Callback<void(Tour)> callback);
    void SendLoadTourInfoReqMsg(int tourId, Callback<void(Tour)> callback = {});
    void SendLoadTopRankInfoReqMsg(int tourId, Callback<void(int tourId)> callback = {});
    // Passes an empty list if tournaments are locked. Never calls back if none is running.
    void TryGetOpenedTourInfo(Callback<void(const Tours&)> callback = {});
    bool IsAllOpenedTourInfoLoaded() const;

    // --- Rewards
    using Ids = std::vector<int>;
    Reply<protocol::TourTakePointAwardAckMsg> SendTakePointAwardReqMsg(int tourId, const Ids& pointRewardCfgIdList,
                                                                       int rookieRenameRewardCfgId);
    Reply<protocol::TourTakenGroupRankAwardAckMsg> SendTakenGroupRankAwardReqMsg(int tourId, int rewardCfgId);
    Reply<protocol::TourTakenTopRankAwardAckMsg> SendTakenTopRankAwardReqMsg(int tourId, int rewardCfgId);
    Reply<protocol::TourTakenGroupAwardAckMsg> SendTourTakenGroupAwardReqMsg(int tourId,
                                                                             const Ids& pointRewardCfgIdList,
                                                                             int rookieRenameRewardCfgId,
                                                                             int groupRankRewardCfgId);
    Reply<protocol::TourTakeExpireTourAwardAckMsg> SendTourTakeExpireTourAwardReqMsg(int tourId);
    // Whether a reward for points or the rank in the group can be claimed.
    bool IsTourInfoHasGroupRewardClaim(const TourInfo& tour) const;
    // Whether a reward for points, the rank in the group or the rank among all players can be claimed.
    bool IsTourInfoHasRewardClaim(const TourInfo& tour) const;
    bool IsHasRewardClaim() const;  // whether any tournament has a reward to claim for points or the group rank

    // --- Rookies have a separate tournament before the others.
    bool IsRookieTourEnd() const;
    bool IsRookieRenameFinished() const;

    // True if the last score came from a lightning tournament. Reset it after showing the score.
    bool HasLightingTournamentGetScore = false;

    // --- Raised for refusals, and otherwise after the state was updated
    Event<Tour> OnLoadTourInfoAckMsgRsp;
    Event<const protocol::LoadTopRankInfoAckMsg&> OnLoadTopRankInfoAckMsgRsp;
    Event<const protocol::TourTakePointAwardAckMsg&> OnTakePointAwardAckMsgRsp;
    Event<const protocol::TourTakenGroupRankAwardAckMsg&> OnTakenGroupRankAwardAckMsgRsp;
    Event<const protocol::TourTakenTopRankAwardAckMsg&> OnTakenTopRankAwardAckMsgRsp;
    Event<const protocol::TourTakeExpireTourAwardAckMsg&> OnTourTakeExpireTourAwardAckMsgRsp;
    Event<const protocol::TourTakenGroupAwardAckMsg&> OnTourTakenGroupAwardAckMsgRsp;
    Event<int> OnTourScoreChanged;  // passes the number of new points, before Score changes

    // --- Announcements in the lobby
    Event<const Tour&> OnBeginsToday;
    Event<const TournamentNewRankTipsData&> OnNewGroupRank;

protected:
    void RegisterResponseMessages() override;

private:
    void OnLoadTourInfoAckMsg(const protocol::LoadTourInfoAckMsg& answer);
    void OnLoadTopRankInfoAckMsg(const protocol::LoadTopRankInfoAckMsg& answer);
    void OnTakePointAwardAckMsg(const protocol::TourTakePointAwardAckMsg& answer);
    void OnTakenGroupRankAwardAckMsg(const protocol::TourTakenGroupRankAwardAckMsg& answer);
    void OnTakenTopRankAwardAckMsg(const protocol::TourTakenTopRankAwardAckMsg& answer);
    void OnTourTakenGroupAwardAckMsg(const protocol::TourTakenGroupAwardAckMsg& answer);
    void OnTourScoreChangeNtfMsg(const protocol::TourScoreChangeNtfMsg& notice);

    void FinishLoading(int tourId, const Tour& tour);
    void FollowActivities();
    void CheckAddStartPopWindowInfo(const Tour& tour) const;

    std::map<int, Tour> mTourInfoDic;
    // Callbacks waiting for an answer, by tournament.
    std::map<int, std::vector<Callback<void(Tour)>>> mLoadTourInfoCallback;
    std::map<int, std::vector<Callback<void(int)>>> mLoadGlobalRankCallback;
    bool mUserRookieTourEnd = false;
    int64_t mRookieTourEndTimestamp = 0;  // 0 if unknown
};
