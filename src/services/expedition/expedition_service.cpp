/*
 * Runs the player's expedition battles against the server and keeps the progress in step with the
 * answers. A start stores the level and the team, and both its own request and a later replay are
 * built from them. mIsReplay then decides whether the answer goes to the start event or to the
 * replay event followed by the battle itself.
 */
#include "services/expedition/expedition_service.h"

#include "battle/rules/battle_math.h"
#include "config/novice_expedition_raw.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/player/login.pb.h"
#include "rules/expedition_limits.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"

void ExpeditionService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Reset first, because Init adds to the stored levels and a login may come without a record.
    mExpeditionData = {};
    if (answer.player_assets().has_rookie_campaign_record())
        mExpeditionData.Init(answer.player_assets().rookie_campaign_record());
}

void ExpeditionService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ExpeditionService::OnStart);
    RegisterOnMessageReceived(&ExpeditionService::OnFinish);
}

bool ExpeditionService::IsEffectiveShip(const ShipItemData& ship, const novice_expedition_raw& expeditionRaw) {
    // IsAdmitted takes the ship's row by reference, so a ship without one is turned down before
    // the call.
    return ship.ShipInfoRaw() && IsAdmitted(*ship.ShipInfoRaw(), ship.LevelRankAttribute().Level(), expeditionRaw);
}

// --- Starting

Reply<protocol::ChallengeRookieCampaignStartAckMsg> ExpeditionService::SendExpeditionBattleStartReq(
    const novice_expedition_raw& expeditionRaw, const BattleTeam& ships) {
    mIsReplay = false;
    // Keeps the address and not a copy, so the row must outlive its use by replays and the answer
    // handler.
    mExpeditionData.CurrentExpeditionLevel = &expeditionRaw;
    mExpeditionData.CurrentTeam = ships;
    return SendStart();
}

Reply<protocol::ChallengeRookieCampaignStartAckMsg> ExpeditionService::SendExpeditionBattleReplay() {
    // A replay needs an earlier start. Without one the caller gets a refusal made here, and no
    // request is sent.
    if (!mExpeditionData.CurrentExpeditionLevel) {
        protocol::ChallengeRookieCampaignStartAckMsg refusal;
        refusal.set_ret(protocol::RcNotFound);
        co_return refusal;
    }
    mIsReplay = true;
    co_return co_await SendStart();
}

// Needs a current level, which the start sets and the replay checks. mIsReplay must be set before
// this call too, since OnStart reads it.
Reply<protocol::ChallengeRookieCampaignStartAckMsg> ExpeditionService::SendStart() {
    protocol::ChallengeRookieCampaignStartReqMsg request;
    request.set_campaign_id(mExpeditionData.CurrentExpeditionLevel->id);
    PutTeam(request, mExpeditionData.CurrentTeam);
    return Send<protocol::ChallengeRookieCampaignStartAckMsg>(request);
}

void ExpeditionService::OnStart(const protocol::ChallengeRookieCampaignStartAckMsg& answer) {
    // Counts start answers, with replays and refusals included.
    ++mExpeditionData.ExpeditionBattleCount;
    const novice_expedition_raw* level = mExpeditionData.CurrentExpeditionLevel;
    if (!mIsReplay) return OnExpeditionBattleStartRsp.Raise(answer, level);
    OnExpeditionBattleReplayRsp.Raise(answer);
    BattleInfoManager::Instance().StartReplayExpeditionBattle(answer, Need(level, "level to replay"));
}

// Resumes the battle without waiting for the server to respond.
void ExpeditionService::PveReviveAndContinue() {
    Send(protocol::ReviveBattleNtfMsg());
    BattleInfoManager::Instance().StartPveReviveAndContinue();
}

// --- Finishing

void ExpeditionService::SendExpeditionStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

// The last two arguments, the NPC counts, aren't sent.
Reply<protocol::ChallengeRookieCampaignFinishAckMsg> ExpeditionService::SendExpeditionBattleEndReq(
    int expeditionId, bool isPlayerVictory, float battleTime, int battleTurnCount, int expeditionStars, int, int) {
    protocol::ChallengeRookieCampaignFinishReqMsg request;
    request.set_campaign_id(expeditionId);
    request.set_win(isPlayerVictory);
    request.set_sec_time(Truncate<uint32_t>(battleTime));
    request.set_stars(expeditionStars);
    request.set_round(battleTurnCount);
    return Send<protocol::ChallengeRookieCampaignFinishAckMsg>(request);
}

void ExpeditionService::OnFinish(const protocol::ChallengeRookieCampaignFinishAckMsg& answer) {
    // Updated before the event, so that listeners read the new progress.
    mExpeditionData.ExpeditionFinish(answer);
    OnExpeditionBattleFinishRsp.Raise(answer);
}

SERVICE(ExpeditionService, 50)
