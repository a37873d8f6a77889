// Battles of the campaign, test battles, and the rewards for stars.
#pragma once

#include "items/battle_team.h"
#include "protocol/battle/campaign_test_battle.pb.h"
#include "services/campaign/campaign_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
// Forward declarations are enough for these, because the header names them only in references and
// as template arguments. ChallengeTestStartReqMsg is held by value below, so it needs its full
// definition.
class BattleStatisticsNtfMsg;
class ChallengeCampaignFinishAckMsg;
class ChallengeCampaignStartAckMsg;
class TakeCampaignStarAwardAckMsg;
}  // namespace protocol

class CampaignService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    // The leading :: is needed because this method's name hides the type of the same name inside
    // the class. The reference is to the service's own data, so a caller who keeps it sees later
    // changes and not a snapshot.
    const ::CampaignData& CampaignData() const { return mCampaignData; }

    // --- Battles. Pass the answer to BattleInfoManager to start one; for replays, the service does that.
    Reply<protocol::ChallengeCampaignStartAckMsg> SendCampaignBattleStart(const campaign_level_raw& level,
                                                                          const BattleTeam& ships, bool isMultiBattle);
    // ships: null keeps the last team.
    Reply<protocol::ChallengeCampaignStartAckMsg> SendCampaignBattleReplay(const BattleTeam* ships, bool isMultiBattle);
    // Gives back no Reply, unlike the requests for a battle's start and end, so a caller cannot
    // wait here for the server's answer.
    void SendCampaignStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeCampaignFinishAckMsg> SendCampaignBattleEndReq(int campaignLevelId, bool isPlayerVictory,
                                                                            float battleTime, int battleTurnCount,
                                                                            int campaignStars, int npcCount,
                                                                            int killNpcCount);
    void PveReviveAndContinue();

    Reply<protocol::TakeCampaignStarAwardAckMsg> SendTakeCampaignStarAwardReqMsg(int hard, int star);

    // --- For level designers
    Reply<protocol::ChallengeTestStartAckMsg> SendPveTestBattleStart(const BattleTeam& ships);
    // Takes no team, unlike SendPveTestBattleStart, so the team has to come from what the service
    // holds.
    Reply<protocol::ChallengeTestStartAckMsg> SendPveBattleTestReplay();
    Task<> CampaignBattleTest(int campaignId, int testCount, Callback<void()> onAck);

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::ChallengeCampaignStartAckMsg&, const campaign_level_raw*> OnCampaignBattleStartRsp;
    // Handlers get the message by const reference, so one that needs it after returning should
    // copy it.
    Event<const protocol::ChallengeCampaignFinishAckMsg&> OnCampaignBattleFinishRsp;
    Event<const protocol::ChallengeTestStartAckMsg&> OnChallengeTestStartAckMsgRsp;
    Event<const protocol::ChallengeTestFinishAckMsg&> OnChallengeTestFinishAckMsgRsp;
    Event<const protocol::TakeCampaignStarAwardAckMsg&> OnTakeCampaignStarAwardAckMsgRsp;

private:
    // Private here, so code that holds a CampaignService cannot call it; the base class reaches it
    // through virtual dispatch.
    void RegisterResponseMessages() override;
    void OnCampaignStartRsp(const protocol::ChallengeCampaignStartAckMsg& answer);
    void OnCampaignFinishRsp(const protocol::ChallengeCampaignFinishAckMsg& answer);
    void OnChallengeTestStartAckMsg(const protocol::ChallengeTestStartAckMsg& answer);
    void OnTakeCampaignStarAwardAckMsg(const protocol::TakeCampaignStarAwardAckMsg& answer);

    Reply<protocol::ChallengeCampaignStartAckMsg> SendStart(int levelId, bool isMultiBattle);

    ::CampaignData mCampaignData;
    protocol::ChallengeTestStartReqMsg mBattleTestStartReqCache;
    bool mIsReplay = false;
};
