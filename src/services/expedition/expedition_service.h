// The novices' expedition: how far the player has come, and its battles.
#pragma once

#include "items/battle_team.h"
#include "services/expedition/expedition_data.h"
#include "services/lobby_session_service.h"

class ShipItemData;

namespace protocol {
class BattleStatisticsNtfMsg;
class ChallengeRookieCampaignStartAckMsg;
}  // namespace protocol

class ExpeditionService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    ::ExpeditionData& ExpeditionData() { return mExpeditionData; }
    static bool IsEffectiveShip(const ShipItemData& ship, const novice_expedition_raw& expeditionRaw);

    // --- Battles. Who starts one hands the answer to BattleInfoManager; the service itself does that for a replay.
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendExpeditionBattleStartReq(
        const novice_expedition_raw& expeditionRaw, const BattleTeam& ships);
    // The same level with the same team. Before any start there is nothing to replay, which is refused here.
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendExpeditionBattleReplay();
    void SendExpeditionStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    // The server does not ask for the numbers of enemies.
    Reply<protocol::ChallengeRookieCampaignFinishAckMsg> SendExpeditionBattleEndReq(
        int expeditionId, bool isPlayerVictory, float battleTime, int battleTurnCount, int expeditionStars,
        int npcCount, int killNpcCount);
    void PveReviveAndContinue();

    // --- What the server has said, once the state follows it. Refusals too.
    Event<const protocol::ChallengeRookieCampaignStartAckMsg&, const novice_expedition_raw*>
        OnExpeditionBattleStartRsp;                                                          // not of a replay
    Event<const protocol::ChallengeRookieCampaignStartAckMsg&> OnExpeditionBattleReplayRsp;  // before it begins
    Event<const protocol::ChallengeRookieCampaignFinishAckMsg&> OnExpeditionBattleFinishRsp;

private:
    void RegisterResponseMessages() override;
    void OnStart(const protocol::ChallengeRookieCampaignStartAckMsg& answer);
    void OnFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer);
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendStart();

    ::ExpeditionData mExpeditionData;
    bool mIsReplay = false;
};
