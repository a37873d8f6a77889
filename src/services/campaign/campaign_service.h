// Starts and finishes the battles of the campaign, and the test battles; claims the rewards for stars.
#pragma once

#include "items/battle_team.h"
#include "protocol/battle/campaign_test_battle.pb.h"
#include "services/campaign/campaign_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
class BattleStatisticsNtfMsg;
class ChallengeCampaignFinishAckMsg;
class ChallengeCampaignStartAckMsg;
class TakeCampaignStarAwardAckMsg;
}  // namespace protocol

class CampaignService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    const ::CampaignData& CampaignData() const { return mCampaignData; }

    // --- Battles. Who starts one hands the answer to BattleInfoManager; the service itself does that for a replay.
    Reply<protocol::ChallengeCampaignStartAckMsg> SendCampaignBattleStart(const campaign_level_raw& level,
                                                                          const BattleTeam& ships, bool isMultiBattle);
    // Without ships it is the same team. When the last level is not known, it is refused here, with RcCampiagnId.
    Reply<protocol::ChallengeCampaignStartAckMsg> SendCampaignBattleReplay(const BattleTeam* ships, bool isMultiBattle);
    void SendCampaignStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeCampaignFinishAckMsg> SendCampaignBattleEndReq(int campaignLevelId, bool isPlayerVictory,
                                                                            float battleTime, int battleTurnCount,
                                                                            int campaignStars, int npcCount,
                                                                            int killNpcCount);
    void PveReviveAndContinue();

    Reply<protocol::TakeCampaignStarAwardAckMsg> SendTakeCampaignStarAwardReqMsg(int hard, int star);

    // --- For the makers of levels
    Reply<protocol::ChallengeTestStartAckMsg> SendPveTestBattleStart(const BattleTeam& ships);
    Reply<protocol::ChallengeTestStartAckMsg> SendPveBattleTestReplay();
    Task<> CampaignBattleTest(int campaignId, int testCount, Callback<void()> onAck);

    // --- What the server has said, once the state follows it. Refusals too.
    Event<const protocol::ChallengeCampaignStartAckMsg&, const campaign_level_raw*> OnCampaignBattleStartRsp;
    Event<const protocol::ChallengeCampaignFinishAckMsg&> OnCampaignBattleFinishRsp;
    Event<const protocol::ChallengeTestStartAckMsg&> OnChallengeTestStartAckMsgRsp;
    Event<const protocol::ChallengeTestFinishAckMsg&> OnChallengeTestFinishAckMsgRsp;
    Event<const protocol::TakeCampaignStarAwardAckMsg&> OnTakeCampaignStarAwardAckMsgRsp;

private:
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
