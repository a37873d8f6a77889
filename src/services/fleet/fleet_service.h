// The player's fleet (guild), and cached data of other fleets. Only notifications change the membership; answers just
// accept or refuse a request.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_applications_data.pb.h"
#include "protocol/fleet/fleet_invitations_data.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "services/fleet/fleet_boss_data_manager.h"
#include "services/lobby_session_service.h"

struct FleetFilterInfo;

namespace protocol {
class BattleStatisticsNtfMsg;
class CancelPlayerApplyInfoAckMsg;
class ChallengeFleetBossFinishAckMsg;
class ChallengeFleetBossStartAckMsg;
class ChangeFleetIconSettingAckMsg;
class ChangeFleetNameAckMsg;
class ChangeFleetSettingAckMsg;
class ChangeFleetTagAckMsg;
class CreateFleetAckMsg;
class FleetActivityStarsRewardAckMsg;
class FleetApplyInfoChangeNtfMsg;
class FleetBossRewardAckMsg;
class FleetBossRewardNtfMsg;
class FleetCancelDismissAckMsg;
class FleetChangeLeaderAckMsg;
class FleetDismissAckMsg;
class FleetDismissNtfMsg;
class FleetInviationsAckMsg;
class FleetInviationsChangeNtfMsg;
class FleetMemberCanCheckinAckMsg;
class FleetMemberCheckinAckMsg;
class HandleFleetApplyInfoAckMsg;
class HandleFleetPosAckMsg;
class JoinFleetAckMsg;
class JoinFleetNtfMsg;
class KickFleetMemberAckMsg;
class LoadFleetApplyInfoAckMsg;
class LoadFleetInfoAckMsg;
class LoadFleetInviationsAckMsg;
class LoadFleetMemberAckMsg;
class LoadOtherPlayerFleetInfoAckMsg;
class LoadPlayerFleetInfoAckMsg;
class PlayerBeInviatedNtfMsg;
class PlayerFleetApplyRecordNtfMsg;
class PlayerFleetInviationsAckMsg;
class PlayerFleetPosChgNtfMsg;
class PlayerLeaveFleetAckMsg;
class PlayerLeaveFleetNtfMsg;
class PlayerRefuseInviationAckMsg;
class QueryFleetApplyInfoCntAckMsg;
class QueryFleetBossDmgRankAckMsg;
class QueryFleetBossInfoAckMsg;
class QueryFleetBriefInfoAckMsg;
class QueryFleetDetailInfoAckMsg;
class QuickJoinFleetAckMsg;
class RecommendFleetInfoAckMsg;
class SearchFleetAckMsg;
}  // namespace protocol

struct FleetServiceData {
    struct QueryFleetInfo {
        std::shared_ptr<const protocol::LoadFleetInfoAckMsg> Answer;  // the server's last answer; may be a refusal
        int64_t ExpireTime = 0;                                       // UTC seconds
        std::optional<Reply<protocol::LoadFleetInfoAckMsg>> Query;

        bool IsExpired() const;
    };

    std::map<int, QueryFleetInfo> Fleets;
    std::optional<protocol::FleetPlayerInfo> PlayerFleetInfo;  // empty until loaded; fleet id 0 for no fleet
    protocol::PlayerFleetApplyRecords ApplyRecords;
    std::vector<std::shared_ptr<protocol::FleetInviateInfo>> InvitationsForMe;
    std::vector<protocol::FleetInviateInfo> InvitationsToOthers;  // invitations sent by the player's fleet
    int64_t DismissTimestamp = 0;                                 // UTC seconds when the fleet will be dismissed, or 0
    int ApplyNum = 0;                                             // number of unseen applications to the player's fleet
    protocol::FleetMembers Members;                               // members of the player's fleet, as last loaded
    std::shared_ptr<protocol::FleetApplyStartTimeSerialization> ApplyStartTimeSerialization;
    int64_t ServerUtcTimeStampOnLogin = 0, ServerUtcTimeStampOnLastCheck = 0;
    bool IsCanCheckIn = false;
    int CheckInDay = 0;  // the day for which IsCanCheckIn is valid, as numbered by Today()
};

class FleetService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const FleetServiceData& Data() const { return mData; }
    bool IsPlayerJoinFleet() const { return OwnFleetId() > 0; }
    int OwnFleetId() const { return mData.PlayerFleetInfo ? mData.PlayerFleetInfo->fleet_id() : 0; }
    int OwnPosition() const { return mData.PlayerFleetInfo ? mData.PlayerFleetInfo->pos() : 0; }

    // --- Looking at fleets
    // Returns a fleet with its leader, cached for five minutes unless isNewest.
    Reply<protocol::LoadFleetInfoAckMsg> GetFleetInfo(int fleetId, bool isNewest);
    const protocol::PlayerBriefInfo* GetLeaderInfo(int fleetId) const;  // null if unknown

    // Loads the player's membership, then the fleet. Without a fleet, returns a success without fleet_info.
    Reply<protocol::LoadFleetInfoAckMsg> SendLoadPlayerFleetInfoReqMsg();
    Reply<protocol::QueryFleetDetailInfoAckMsg> SendQueryFleetDetailInfoReqMsg(int fleetId);
    Reply<protocol::QueryFleetBriefInfoAckMsg> SendQueryFleetBriefInfoReqMsg(std::vector<int> fleetIds);
    Reply<protocol::LoadOtherPlayerFleetInfoAckMsg> SendOtherPlayerFleetInfoReqMsg(uint64_t playerId);
    Reply<protocol::SearchFleetAckMsg> SendSearchFleetReqMsg(const std::string& name, const FleetFilterInfo& filter);
    Reply<protocol::RecommendFleetInfoAckMsg> SendRecommendFleetInfoReqMsg(int lang, int page);
    Event<const protocol::LoadOtherPlayerFleetInfoAckMsg&> OnLoadOtherPlayerFleetInfoAckMsgRsp;
    Event<const protocol::SearchFleetAckMsg&> OnSearchFleetRsp;
    Event<const protocol::RecommendFleetInfoAckMsg&> OnRecommendFleetInfoAckMsgRsp;

    // Whether all displayed data of the two fleets is equal.
    static bool IsFleetEqual(const protocol::FleetInfo& one, const protocol::FleetInfo& other);

    // --- Joining
    Reply<protocol::CreateFleetAckMsg> SendCreateFleetReqMsg(const protocol::FleetInfo& fleet);
    Reply<protocol::JoinFleetAckMsg> SendJoinFleetReqMsg(int fleetId, const std::string& applyMsg);
    Reply<protocol::QuickJoinFleetAckMsg> SendQuickJoinFleetReqMsg(int lang);
    Event<const protocol::CreateFleetAckMsg&> OnCreateFleetRsp;
    Event<const protocol::JoinFleetAckMsg&> OnPlayerJoinFleetRsp;
    Event<const protocol::QuickJoinFleetAckMsg&> OnQuickJoinFleetAckMsgRsp;
    Event<const protocol::JoinFleetNtfMsg&> OnJoinFleetNtfMsgRsp;
    Event<const protocol::FleetInfo&> OnJoinFleetRsp;  // raised once the fleet's data is loaded

    // --- The player's applications
    bool IsInAppliedRecord(int fleetId) const;
    Reply<protocol::CancelPlayerApplyInfoAckMsg> SendCancelPlayerApplyInfoReqMsg(int fleetId);
    Event<const protocol::PlayerFleetApplyRecordNtfMsg&> OnPlayerFleetApplyRecordRsp;
    Event<const protocol::CancelPlayerApplyInfoAckMsg&> OnCancelPlayerApplyInfoAckMsgRsp;

    // --- Applications to the player's fleet
    Reply<protocol::LoadFleetApplyInfoAckMsg> SendLoadFleetApplyInfoReqMsg(int fleetId);
    Reply<protocol::HandleFleetApplyInfoAckMsg> SendHandleFleetApplyInfoReqMsg(int fleetId, uint64_t playerId,
                                                                               bool agree);
    Reply<protocol::QueryFleetApplyInfoCntAckMsg> SendQueryFleetApplyInfoCntReqMsg(int fleetId, uint32_t since);
    void SaveReadApplyRecord();  // marks all applications as seen
    Event<const protocol::LoadFleetApplyInfoAckMsg&> OnLoadFleetApplyInfoRsp;
    Event<const protocol::HandleFleetApplyInfoAckMsg&> OnHandleFleetApplyInfoRsp;
    Event<int> OnQueryFleetApplyInfoCntAckMsgRsp;  // number of unseen applications
    Event<> OnFleetApplyInfoChangeNtfMsgRsp;

    // --- Invitations
    // Whether the player's fleet has invited this player, and they can still accept.
    bool IsFleetInvited(uint64_t playerId) const;
    // invite: false withdraws the invitation.
    Reply<protocol::FleetInviationsAckMsg> SendFleetInvitationsReqMsg(uint64_t playerId, bool invite);
    Reply<protocol::LoadFleetInviationsAckMsg> SendLoadFleetInvitaionsReqMsg();
    Reply<protocol::PlayerFleetInviationsAckMsg> SendPlayerFleetInviationsReqMsg(int fleetId, bool accept);
    Reply<protocol::PlayerRefuseInviationAckMsg> SendPlayerRefuseInviationReqMsg(bool refuse);
    Event<const protocol::FleetInviationsAckMsg&> OnFleetInviationsAckMsgRsp;
    Event<const protocol::LoadFleetInviationsAckMsg&> OnLoadFleetInviationsAckMsgRsp;
    Event<const protocol::PlayerFleetInviationsAckMsg&> OnPlayerFleetInviationsAckMsgRsp;
    Event<const protocol::PlayerRefuseInviationAckMsg&> OnPlayerRefuseInviationAckMsgRsp;

    // --- Members
    Reply<protocol::LoadFleetMemberAckMsg> SendLoadFleetMemberReqMsg(int fleetId);
    Reply<protocol::PlayerLeaveFleetAckMsg> SendPlayerLeaveFleetReqMsg();
    Reply<protocol::KickFleetMemberAckMsg> SendKickFleetMemberReqMsg(uint64_t playerId);
    Reply<protocol::HandleFleetPosAckMsg> SendHandleFleetPosReqMsg(uint64_t playerId, protocol::FleetPositionInfo pos);
    Reply<protocol::FleetChangeLeaderAckMsg> SendFleetChangeLeaderReqMsg(uint64_t playerId);
    Event<const protocol::LoadFleetMemberAckMsg&> OnLoadFleetMemberAckMsgRsp;
    Event<const protocol::PlayerLeaveFleetAckMsg&> OnPlayerLeaveFleetAckMsgRsp;
    Event<const protocol::PlayerLeaveFleetNtfMsg&> OnPlayerLeaveFleetNtfMsgRsp;
    Event<const protocol::KickFleetMemberAckMsg&> OnKickFleetMemberAckMsgRsp;
    Event<const protocol::HandleFleetPosAckMsg&> OnHandleFleetPosAckMsgRsp;
    Event<const protocol::FleetChangeLeaderAckMsg&> OnFleetChangeLeaderAckMsgRsp;
    // While this event is raised, OwnPosition() may still return the old position.
    Event<const protocol::PlayerFleetPosChgNtfMsg&> OnPlayerFleetPosChgNtfMsgRsp;
    Event<> OnPlayerFleetLeaderChanged;  // the player became the leader, or no longer is

    // --- Name and settings. The events are raised once the fleet has been reloaded.
    static bool CheckFleetNameValid(const std::string& name);
    static bool CheckFleetTagValid(const std::string& tag);
    static bool CheckFleetDescValid(const std::string& desc);
    Reply<protocol::ChangeFleetNameAckMsg> SendChangeFleetNameReqMsg(const std::string& name);
    Reply<protocol::ChangeFleetTagAckMsg> SendChangeFleetTagReqMsg(const std::string& tag);
    Reply<protocol::ChangeFleetSettingAckMsg> SendChangeFleetSettingReqMsg(const protocol::FleetInfo& fleet);
    Event<const protocol::ChangeFleetNameAckMsg&> OnChangeFleetNameAckMsgRsp;
    Event<const protocol::ChangeFleetTagAckMsg&> OnChangeFleetTagAckMsgRsp;
    Event<const protocol::ChangeFleetSettingAckMsg&> OnChangeFleetSettingAckMsgRsp;
    Event<const protocol::ChangeFleetIconSettingAckMsg&> OnChangeFleetIconSettingAckMsgRsp;

    // --- Dismissing the fleet, which takes some days
    bool IsInDismissTime() const;
    int64_t GetLeftDismissTime() const;  // seconds until the fleet is dismissed
    Reply<protocol::FleetDismissAckMsg> SendFleetDismissReqMsg(int fleetId);
    Reply<protocol::FleetCancelDismissAckMsg> SendFleetCancelDismissReqMsg(int fleetId);
    Event<const protocol::FleetDismissAckMsg&> OnFleetDismissAckMsgRsp;
    Event<const protocol::FleetCancelDismissAckMsg&> OnFleetCancelDismissAckMsgRsp;
    Event<const protocol::FleetDismissNtfMsg&> OnFleetDismissNtfMsgRsp;

    // --- Checking in, for the fleet's stars
    static int Today();  // number of the current day, which begins when the daily tasks reset
    bool MayCheckIn() const;
    int64_t GetCheckInCoolDownLeftTime() const;  // milliseconds; 0 or less when it is over
    void SaveLocalCheckInTime() const;
    Reply<protocol::FleetMemberCanCheckinAckMsg> SendFleetMemberCanCheckinReqMsg();
    Reply<protocol::FleetMemberCheckinAckMsg> SendFleetMemberCheckinReqMsg();
    Reply<protocol::FleetActivityStarsRewardAckMsg> SendFleetActivityStarsRewardReqMsg();
    Event<const protocol::FleetMemberCanCheckinAckMsg&> OnFleetMemberCanCheckinAckMsgRsp;
    // Raised when the fleet's new data has arrived, or at once if the check-in was refused.
    Event<const protocol::FleetMemberCheckinAckMsg&> OnFleetMemberCheckinAckMsgRsp;
    Event<const protocol::FleetActivityStarsRewardAckMsg&> OnFleetActivityStarsRewardAckMsgRsp;

    // --- The fleet's boss
    ::FleetBossDataManager& FleetBossDataManager() { return mFleetBoss; }
    bool IsBossAvailable() const { return IsPlayerJoinFleet(); }
    bool HasReward() const { return IsPlayerJoinFleet() && mFleetBoss.HasRewards(); }
    // Returns at once if the cached data is recent. While a request is open, further calls wait for its answer.
    Task<> SendQueryFleetBossInfo(bool forceUpdate);
    // While a request for another difficulty is open, waits for that one and does not load this difficulty.
    Task<> SendQueryFleetBossRankInfo(int difficulty, bool forceUpdate);
    Event<> OnFleetBossInfoUpdatedListener;

    // Uses the selected difficulty.
    Reply<protocol::ChallengeFleetBossStartAckMsg> SendChallengeFleetBossStartReqMsg(const BattleTeam& playerTeam);
    Reply<protocol::ChallengeFleetBossStartAckMsg> SendFleetBossBattleReplay();
    Event<const protocol::ChallengeFleetBossStartAckMsg&, const FleetBossDifficultyData*>
        OnFleetBossBattleStartRspListener;
    void SendStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    // When the reply arrives, this service already has the new data of the boss and the ranks.
    Reply<protocol::ChallengeFleetBossFinishAckMsg> SendChallengeFleetBossFinishReqMsg(float totalDamage);
    Event<const protocol::ChallengeFleetBossFinishAckMsg&> OnFleetBossBattleFinishRspListener;

    // Returns std::nullopt if this difficulty has no reward left to claim.
    std::optional<Reply<protocol::FleetBossRewardAckMsg>> TryClaimFleetBossReward(int difficulty);
    Reply<protocol::FleetBossRewardAckMsg> SendFleetBossRewardReqMsg(int difficulty, int rewardCfgId, uint64_t damage);
    Event<const protocol::FleetBossRewardAckMsg&> OnFleetBossRewardAckMsgListener;

    // Call it when the port or a battle's result is shown. Lets the server count the online time, and loads new bosses.
    void TryNotifyServerToCheckOnlineTime();

protected:
    void RegisterResponseMessages() override;

private:
    void RegisterMembershipMessages();
    void RegisterManagementMessages();
    void RegisterFleetBossMessages();

    void SetOwnFleet(const protocol::FleetPlayerInfo& member);
    void LeaveOwnFleet();
    Reply<protocol::LoadFleetInfoAckMsg> LoadFleet(int fleetId);
    Reply<protocol::LoadFleetInfoAckMsg> LoadPlayerFleet();
    void LoadWhatMembersHandle();
    Task<> LoadFleetAndBoss();
    Task<> TellOfNewFleet();
    Task<> TellOfNewLeader(protocol::PlayerFleetPosChgNtfMsg notice);
    // Raises the event with the answer. After a success, reloads the fleet first.
    template <class Answer>
    Task<> TellWithNewestFleet(Answer answer, Event<const Answer&> FleetService::*event);

    void OnLoadFleetInfoAckMsg(const protocol::LoadFleetInfoAckMsg& answer);
    void OnLoadPlayerFleetInfoAckMsg(const protocol::LoadPlayerFleetInfoAckMsg& answer);

    void OnJoinFleetNtfMsg(const protocol::JoinFleetNtfMsg& notice);
    void OnPlayerFleetApplyRecordNtfMsg(const protocol::PlayerFleetApplyRecordNtfMsg& notice);
    void OnCancelPlayerApplyInfoAckMsg(const protocol::CancelPlayerApplyInfoAckMsg& answer);
    void OnHandleFleetApplyInfoAckMsg(const protocol::HandleFleetApplyInfoAckMsg& answer);
    void OnQueryFleetApplyInfoCntAckMsg(const protocol::QueryFleetApplyInfoCntAckMsg& answer);
    void OnLoadFleetInviationsAckMsg(const protocol::LoadFleetInviationsAckMsg& answer);
    void OnFleetInviationsAckMsg(const protocol::FleetInviationsAckMsg& answer);
    void OnFleetInviationsChangeNtfMsg(const protocol::FleetInviationsChangeNtfMsg& notice);
    void OnPlayerFleetInviationsAckMsg(const protocol::PlayerFleetInviationsAckMsg& answer);
    void OnPlayerBeInviatedNtfMsg(const protocol::PlayerBeInviatedNtfMsg& notice);
    void OnPlayerRefuseInviationAckMsg(const protocol::PlayerRefuseInviationAckMsg& answer);
    void OnLoadFleetMemberAckMsg(const protocol::LoadFleetMemberAckMsg& answer);
    void OnPlayerLeaveFleetNtfMsg(const protocol::PlayerLeaveFleetNtfMsg& notice);
    void OnKickFleetMemberAckMsg(const protocol::KickFleetMemberAckMsg& answer);

    void OnPlayerFleetPosChgNtfMsg(const protocol::PlayerFleetPosChgNtfMsg& notice);
    void OnFleetDismissAckMsg(const protocol::FleetDismissAckMsg& answer);
    void OnFleetCancelDismissAckMsg(const protocol::FleetCancelDismissAckMsg& answer);
    void OnFleetDismissNtfMsg(const protocol::FleetDismissNtfMsg& notice);
    void OnChangeFleetNameAckMsg(const protocol::ChangeFleetNameAckMsg& answer);
    void OnChangeFleetTagAckMsg(const protocol::ChangeFleetTagAckMsg& answer);
    void OnChangeFleetSettingAckMsg(const protocol::ChangeFleetSettingAckMsg& answer);
    void OnChangeFleetIconSettingAckMsg(const protocol::ChangeFleetIconSettingAckMsg& answer);
    void OnFleetMemberCanCheckinAckMsg(const protocol::FleetMemberCanCheckinAckMsg& answer);
    void OnFleetMemberCheckinAckMsg(const protocol::FleetMemberCheckinAckMsg& answer);

    void OnQueryFleetBossInfoAckMsg(const protocol::QueryFleetBossInfoAckMsg& answer);
    void OnQueryFleetBossRankInfoAckMsg(const protocol::QueryFleetBossDmgRankAckMsg& answer);
    void OnFleetBossBattleStartAckMsg(const protocol::ChallengeFleetBossStartAckMsg& answer);
    void OnFleetBossRewardAckMsg(const protocol::FleetBossRewardAckMsg& answer);
    // Does nothing, because QueryFleetBossInfoAckMsg contains the awards.
    void OnFleetBossRewardNtfMsg(const protocol::FleetBossRewardNtfMsg&) {}
    void OnFleetApplyInfoChangeNtfMsg(const protocol::FleetApplyInfoChangeNtfMsg&) {
        ++mData.ApplyNum;
        OnFleetApplyInfoChangeNtfMsgRsp.Raise();
    }

    FleetServiceData mData;
    std::optional<Reply<protocol::LoadFleetInfoAckMsg>> mPlayerFleetQuery;

    ::FleetBossDataManager mFleetBoss;
    std::optional<Reply<protocol::QueryFleetBossInfoAckMsg>> mFleetBossInfoQuery;
    std::optional<Reply<protocol::QueryFleetBossDmgRankAckMsg>> mFleetBossRankQuery;
    int mStartedBossDifficulty = 0;  // difficulty of the last battle
};
