// Raids against the stored teams of other players.
#pragma once

#include "protocol/battle/battle_settings.pb.h"
#include "protocol/raid/raid_season.pb.h"
#include "services/lobby_session_service.h"
#include "services/raid/pvp_save_data.h"

namespace protocol {
class BattleStatisticsNtfMsg;
class ChallengePvpFinishAckMsg;
class ChallengePvpStartAckMsg;
class FindPvpOpponentAckMsg;
class LoadPvpInfoAckMsg;
class PvpAwardTopCupAckMsg;
class PvpCupChgNtfMsg;
class PvpListRankAckMsg;
class PvpOpponentChangeNtfMsg;
class UpdatePvpDefenceTeamAckMsg;
}  // namespace protocol

class PvpService : public LobbySessionService {
public:
    using Slots = std::vector<FormationSlotModel>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- The player's state
    std::optional<PvpSaveDataInfoData> PlayerSaveDataInfo;  // empty until loaded; each load replaces it
    Task<> SendLoadPvpInfoReqMsg(uint64_t playerId);        // shows the busy indicator
    void SendLoadPvpInfoReqMsgWithCallback(uint64_t playerId, Callback<void()> callback);  // shows no busy indicator
    bool IsWaitingPvpInfo() const { return mIsWaitingPvpInfo; }
    bool NeedsLoad() const;  // whether PlayerSaveDataInfo is missing, or from an earlier season
    int Top500Score() const { return PlayerSaveDataInfo ? PlayerSaveDataInfo->Top500Score : 0; }
    // Players get the top rank only with at least Top500Score cups. May return null.
    const raid_rank_info_raw* EarnedRankOf(const PlayerCardInfoData& card) const;
    void SetCupsOfOwnCard(int cups) const;
    Event<const protocol::LoadPvpInfoAckMsg&> OnLoadPvpInfoAckMsgRsp;
    Event<const protocol::PvpCupChgNtfMsg&> OnPvpCupChgNtfMsgRsp;

    Task<> SendPvpListRankReqMsg();
    Event<const protocol::PvpListRankAckMsg&> OnPvpListRankAckMsgRsp;

    // --- Opponents
    bool NeedRefreshOppList() const;  // whether the season or the rank has changed since the opponents were loaded
    Task<> SendFindOpponentReqMsg(bool isConsume);
    Event<const protocol::FindPvpOpponentAckMsg&> OnFindPvpOpponentRsp;
    Event<> OnOpponentChangeRsp;
    // Returns null if the card cannot be loaded.
    Task<std::shared_ptr<PlayerCardInfoData>> LoadOpponentCard(uint64_t playerId);

    // --- Teams
    BattleTeam GetPvpFormation() const;  // the formation saved for attacks
    bool IsPvpBattleFormationEmpty() const;
    static bool IsDefenceChanged(const Slots& formationSlot);
    Reply<protocol::UpdatePvpDefenceTeamAckMsg> SendUpdatePvpDefenceTeamReqMsg(const Slots& formationSlot);
    Event<const protocol::UpdatePvpDefenceTeamAckMsg&> OnUpdatePvpDefenceTeamAckMsgRsp;
    void SavePvpDefenceTeam(const Slots& formationSlot);  // call it after the server has accepted the team
    void SaveBattleFormationFromDefence(const Slots& defenceFormation);

    // --- A raid
    Reply<protocol::ChallengePvpStartAckMsg> SendChallengePvpStartReqMsg(uint64_t playerId);
    void SendPvpStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengePvpFinishAckMsg> SendPvpRaidFinishReqMsg(uint64_t playerId, bool win);
    Event<const protocol::ChallengePvpStartAckMsg&> OnPvpBattleStartRsp;
    Event<const protocol::ChallengePvpFinishAckMsg&> OnChallengePvpFinishAckMsgRsp;
    int BeforeBattleTotalCupNum = 0, CurrentBattleWinCupNum = 0, CurrentBattleLoseCupNum = 0;
    protocol::Items CurrentBattleDropMaterials, TournamentDropItems;
    BattleTeam SelfPvpBattleFormation;

    int LoseContinueBattleNum = 0;  // attempts left against the same opponent
    void UpdateLoseContinueBattleNum();

    std::vector<PvpRecordData> PvpAttackRecordList;  // the newest first
    void LoadAttackRecords();
    void CleraOverdueAttackRecord();
    void AddAttackRecord();
    void SaveAttackRecords() const;

    // --- The season
    int Season() const { return mSeason; }
    void SetSeasonStartTime() { mSeasons = RaidSeasons::OfTable(); }
    int64_t GetSeasonLeftTime() const;
    std::optional<protocol::PvpSeasonAwardNtfMsg> LastSeasonAwardNtfMsg;
    int SeasonEndScore = 0, SeasonEndRank = 0;  // 0 if there is no reward to claim
    Reply<protocol::TakePvpSeasonAwardAckMsg> SendTakePvpSeasonAwardReqMsg();
    Event<const protocol::TakePvpSeasonAwardAckMsg&> OnTakePvpSeasonAwardAckMsgRsp;
    Event<const protocol::PvpSeasonEndDownScoreNtfMsg&> OnPvpSeasonEndDownScoreNtfMsgRsp;

    // --- Awards for the highest number of cups; currently there are none
    bool IsRankRewardReceived(int cup) const;
    bool IsAvaReceiveRankReward() const { return false; }
    Reply<protocol::PvpAwardTopCupAckMsg> SendPvpAwardTopCupReqMsg(int cup);
    Event<const protocol::PvpAwardTopCupAckMsg&> OnPvpAwardTopCupAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void TellWhoWaits();
    void OnLoadPvpInfoAckMsg(const protocol::LoadPvpInfoAckMsg& answer);
    void TakeStanding(const protocol::LoadPvpInfoAckMsg& answer);
    void OnPvpOpponentChangeNtfMsg(const protocol::PvpOpponentChangeNtfMsg& notice);
    void OnPvpCupChgNtfMsg(const protocol::PvpCupChgNtfMsg& notice);
    void OnPvpSeasonAwardNtfMsg(const protocol::PvpSeasonAwardNtfMsg& notice);
    void OnPvpSeasonEndDownScoreNtfMsg(const protocol::PvpSeasonEndDownScoreNtfMsg& notice);
    void OnTakePvpSeasonAwardAckMsg(const protocol::TakePvpSeasonAwardAckMsg& answer);
    void OnPvpAwardTopCupAckMsg(const protocol::PvpAwardTopCupAckMsg& answer);
    void RegisterBattleMessages();
    void OnChallengePvpStartAckMsg(const protocol::ChallengePvpStartAckMsg& answer);
    void OnChallengePvpFinishAckMsg(const protocol::ChallengePvpFinishAckMsg& answer);

    uint64_t mPlayerId = 0;
    std::vector<Callback<void()>> mOnLoaded;
    bool mIsWaitingPvpInfo = false;
    int mSeason = 0;
    RaidSeasons mSeasons;
    int mSeasonOfStanding = 0;  // number of the season in which PlayerSaveDataInfo was loaded
    std::vector<int> mAwardedTopCups;
    std::optional<protocol::Pvp_Record> mCurrentBattleRecord;
    std::vector<protocol::Pvp_Record> mPvpAttackRecord;
    uint64_t mLastBattleOpponent = 0;
};

PlayerCardInfoData* OwnCard();  // null until loaded
int OwnCups();
PvpService::Slots OwnDefenceSlots();  // all slots in order, with updated ship powers
