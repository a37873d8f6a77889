// Tournaments: what the player's are like by now, the claims of their rewards, and the news of his score. A tournament
// is known by the id of its activity.
#pragma once

#include <map>
#include <vector>

#include "protocol/activity/tournament_awards.pb.h"
#include "services/lobby_session_service.h"
#include "services/tournaments/tour_info.h"

struct TournamentNewRankTipsData {  // for the banner
    int Rank;                       // in the group
    int TourId;
};

class TournamentService : public LobbySessionService {
public:
    using Tour = std::shared_ptr<TourInfo>;  // null for one that could not be loaded
    using Tours = std::vector<Tour>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- Tournaments
    Tour GetTourInfo(int tourId) const;                              // as it is known; null when it was never loaded
    void TryGetTourInfo(int tourId, Callback<void(Tour)> callback);  // at once when that is fresh
    void SendLoadTourInfoReqMsg(int tourId, Callback<void(Tour)> callback = {});
    void SendLoadTopRankInfoReqMsg(int tourId, Callback<void(int tourId)> callback = {});
    // Those that have begun, as they came; none while the player has not reached tournaments. Without a tournament that
    // has begun it never calls back.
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
    bool IsTourInfoHasGroupRewardClaim(const TourInfo& tour) const;  // for points or the place in the group
    bool IsTourInfoHasRewardClaim(const TourInfo& tour) const;       // or the place among all
    bool IsHasRewardClaim() const;                                   // of the group's, in any tournament

    // --- Rookies have a tournament of their own, and the others after it.
    bool IsRookieTourEnd() const;
    bool IsRookieRenameFinished() const;

    bool HasLightingTournamentGetScore = false;  // the last score was for few turns; who has shown it takes it back

    // --- What the server has said. Refusals too, once the state follows the others.
    Event<Tour> OnLoadTourInfoAckMsgRsp;
    Event<const protocol::LoadTopRankInfoAckMsg&> OnLoadTopRankInfoAckMsgRsp;
    Event<const protocol::TourTakePointAwardAckMsg&> OnTakePointAwardAckMsgRsp;
    Event<const protocol::TourTakenGroupRankAwardAckMsg&> OnTakenGroupRankAwardAckMsgRsp;
    Event<const protocol::TourTakenTopRankAwardAckMsg&> OnTakenTopRankAwardAckMsgRsp;
    Event<const protocol::TourTakeExpireTourAwardAckMsg&> OnTourTakeExpireTourAwardAckMsgRsp;
    Event<const protocol::TourTakenGroupAwardAckMsg&> OnTourTakenGroupAwardAckMsgRsp;
    Event<int> OnTourScoreChanged;  // by so much

    // --- What the lobby tells by itself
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
    std::map<int, std::vector<Callback<void(Tour)>>> mLoadTourInfoCallback;  // who waits for an answer
    std::map<int, std::vector<Callback<void(int)>>> mLoadGlobalRankCallback;
    bool mUserRookieTourEnd = false;
    int64_t mRookieTourEndTimestamp = 0;  // 0 until it is known
};
