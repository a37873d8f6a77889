// The novices' expedition: the player's progress, and the battles.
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

    // --- Battles. Pass the answer to BattleInfoManager to start one; for replays, the service does that.
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendExpeditionBattleStartReq(
        const novice_expedition_raw& expeditionRaw, const BattleTeam& ships);
    // Repeats the last level with the same team.
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendExpeditionBattleReplay();
    void SendExpeditionStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeRookieCampaignFinishAckMsg> SendExpeditionBattleEndReq(
        int expeditionId, bool isPlayerVictory, float battleTime, int battleTurnCount, int expeditionStars,
        int npcCount, int killNpcCount);
    void PveReviveAndContinue();

    // --- Raised after the state was updated, also for refusals
    // Not raised for replays.
    Event<const protocol::ChallengeRookieCampaignStartAckMsg&, const novice_expedition_raw*> OnExpeditionBattleStartRsp;
    // Raised instead of OnExpeditionBattleStartRsp when the player repeats a battle.
    Event<const protocol::ChallengeRookieCampaignStartAckMsg&> OnExpeditionBattleReplayRsp;
    Event<const protocol::ChallengeRookieCampaignFinishAckMsg&> OnExpeditionBattleFinishRsp;

private:
    void RegisterResponseMessages() override;
    void OnStart(const protocol::ChallengeRookieCampaignStartAckMsg& answer);
    void OnFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer);
    Reply<protocol::ChallengeRookieCampaignStartAckMsg> SendStart();

    ::ExpeditionData mExpeditionData;
    bool mIsReplay = false;
};
