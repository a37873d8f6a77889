/*
 * Sends the campaign's requests and applies the answers to CampaignData before raising events for
 * them. A start stores the level and the team so that a replay can repeat them, and mIsReplay
 * carries the kind of start from the request to its answer. Test battles share that flag but
 * repeat a cached request instead. Starts and finishes also record the count of the orders item
 * before sending, and the answer handlers complete that tracking.
 */
#include "services/campaign/campaign_service.h"

#include "battle/rules/battle_math.h"
#include "config/campaign_level_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/orders_item.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/player/login.pb.h"
#include "services/account/custom_data_service.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"

namespace {

void RememberLevel(const campaign_level_raw& level) {
    auto& records = Service<CustomDataService>();
    auto record = records.Get<protocol::CampaignRecordSerialization>(GlobalDefine::CAMPAIGN_RECORD_CONFIG);
    if (!record) record = std::make_shared<protocol::CampaignRecordSerialization>();
    // Repeating the same level needs no new save.
    if (static_cast<int>(record->level_id()) == level.id) return;
    record->set_level_id(level.id);
    records.Set(GlobalDefine::CAMPAIGN_RECORD_CONFIG, record);
    records.Save();
}

}  // namespace

void CampaignService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Init only adds to the data, so without this reset the levels and star rewards of an earlier
    // login would remain. It also empties CurrentTeam.
    mCampaignData = {};
    mCampaignData.Init(answer.player_assets().campaign_record());
}

void CampaignService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&CampaignService::OnCampaignStartRsp);
    RegisterOnMessageReceived(&CampaignService::OnCampaignFinishRsp);
    RegisterOnMessageReceived(&CampaignService::OnChallengeTestStartAckMsg);
    PassOn(OnChallengeTestFinishAckMsgRsp);
    RegisterOnMessageReceived(&CampaignService::OnTakeCampaignStarAwardAckMsg);
}

// --- Starting

Reply<protocol::ChallengeCampaignStartAckMsg> CampaignService::SendCampaignBattleStart(const campaign_level_raw& level,
                                                                                       const BattleTeam& ships,
                                                                                       bool isMultiBattle) {
    // The level, team and flag must be set before sending, because SendStart reads the team and
    // OnCampaignStartRsp reads the level and the flag.
    RememberLevel(level);
    mCampaignData.CurrentTeam = ships;
    mIsReplay = false;
    return SendStart(level.id, isMultiBattle);
}

Reply<protocol::ChallengeCampaignStartAckMsg> CampaignService::SendCampaignBattleReplay(const BattleTeam* ships,
                                                                                        bool isMultiBattle) {
    // The level comes from the stored record and may date from an earlier login. The team does
    // not: without ships, CurrentTeam is used, which is empty until a start or replay in this
    // login has set it.
    const campaign_level_raw* level = mCampaignData.CurrentBattleLevel();
    if (!level) {
        // Makes up a refusal so that the caller can treat it like a server answer. Nothing is
        // sent, so OnCampaignStartRsp does not run and no event is raised.
        protocol::ChallengeCampaignStartAckMsg refusal;
        refusal.set_ret(protocol::RcCampiagnId);
        co_return refusal;
    }
    if (ships) mCampaignData.CurrentTeam = *ships;
    mIsReplay = true;
    co_return co_await SendStart(level->id, isMultiBattle);
}

Reply<protocol::ChallengeCampaignStartAckMsg> CampaignService::SendStart(int levelId, bool isMultiBattle) {
    protocol::ChallengeCampaignStartReqMsg request;
    request.set_campaign_id(levelId);
    PutTeam(request, mCampaignData.CurrentTeam);
    request.set_multi_battle(isMultiBattle);
    // Must come before the request is sent; TrackRefillItemCost in OnCampaignStartRsp is its
    // counterpart.
    TrackAnalysisManager::Instance().RecordRefillItemCount(kOrdersItem);
    return Send<protocol::ChallengeCampaignStartAckMsg>(request);
}

void CampaignService::OnCampaignStartRsp(const protocol::ChallengeCampaignStartAckMsg& answer) {
    ++mCampaignData.CampaignBattleCount;
    // The flag and the level are read before the event, because a listener may start another
    // battle and change both.
    const bool isReplay = mIsReplay;
    const campaign_level_raw* level = mCampaignData.CurrentBattleLevel();
    OnCampaignBattleStartRsp.Raise(answer, level);
    // Runs after the listeners, and only for a replay whose level is still in the table.
    if (isReplay && level) BattleInfoManager::Instance().StartReplayCampaignBattle(answer, *level);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kOrdersItem);
}

void CampaignService::PveReviveAndContinue() {
    // No answer is awaited; the battle continues at once.
    Send(protocol::ReviveBattleNtfMsg());
    BattleInfoManager::Instance().StartPveReviveAndContinue();
}

// --- Finishing

void CampaignService::SendCampaignStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

Reply<protocol::ChallengeCampaignFinishAckMsg> CampaignService::SendCampaignBattleEndReq(
    int campaignLevelId, bool isPlayerVictory, float battleTime, int battleTurnCount, int campaignStars, int npcCount,
    int killNpcCount) {
    // Its counterpart is in OnCampaignFinishRsp, as with a start.
    TrackAnalysisManager::Instance().RecordRefillItemCount(kOrdersItem);
    protocol::ChallengeCampaignFinishReqMsg request;
    request.set_win(isPlayerVictory);
    request.set_campaign_id(campaignLevelId);
    request.set_stars(campaignStars);
    request.set_round(battleTurnCount);
    request.set_sec_time(Truncate<uint32_t>(battleTime));
    request.set_total_npc_count(npcCount);
    request.set_kill_npc_count(killNpcCount);
    return Send<protocol::ChallengeCampaignFinishAckMsg>(request);
}

void CampaignService::OnCampaignFinishRsp(const protocol::ChallengeCampaignFinishAckMsg& answer) {
    // Updates the data first, so listeners already see new stars and unlocked levels. A refused
    // answer changes nothing but is still raised, so listeners must check ret.
    mCampaignData.CampaignFinish(answer);
    OnCampaignBattleFinishRsp.Raise(answer);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kOrdersItem);
}

// --- Stars

Reply<protocol::TakeCampaignStarAwardAckMsg> CampaignService::SendTakeCampaignStarAwardReqMsg(int hard, int star) {
    protocol::TakeCampaignStarAwardReqMsg request;
    request.set_hard_lv(hard);
    // This is the star count that the reward needs, not the id of its row; the answer is matched
    // by the same pair.
    request.set_star(star);
    return Send<protocol::TakeCampaignStarAwardAckMsg>(request);
}

void CampaignService::OnTakeCampaignStarAwardAckMsg(const protocol::TakeCampaignStarAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk)
        mCampaignData.OnTakeCampaignStarAwardAck(answer.hard_lv(), static_cast<int>(answer.star()));
    // Raised for refusals too, and after the reward is recorded, so IsReceivedStarReward is
    // already up to date.
    OnTakeCampaignStarAwardAckMsgRsp.Raise(answer);
}

// --- Tests

Reply<protocol::ChallengeTestStartAckMsg> CampaignService::SendPveTestBattleStart(const BattleTeam& ships) {
    // The request is built in a member so that SendPveBattleTestReplay can send it again with the
    // same team.
    PutTeam(mBattleTestStartReqCache, ships);
    mIsReplay = false;
    return Send<protocol::ChallengeTestStartAckMsg>(mBattleTestStartReqCache);
}

Reply<protocol::ChallengeTestStartAckMsg> CampaignService::SendPveBattleTestReplay() {
    // Relies on an earlier SendPveTestBattleStart to have filled the cached request.
    mIsReplay = true;
    return Send<protocol::ChallengeTestStartAckMsg>(mBattleTestStartReqCache);
}

void CampaignService::OnChallengeTestStartAckMsg(const protocol::ChallengeTestStartAckMsg& answer) {
    // Copied before the event for the same reason as in OnCampaignStartRsp: a listener may start
    // another battle.
    const bool isReplay = mIsReplay;
    OnChallengeTestStartAckMsgRsp.Raise(answer);
    if (isReplay) BattleInfoManager::Instance().StartReplayPveTestBattle(answer);
}

// onAck is taken by value, so it lives in the coroutine until the answer arrives. It runs for any
// answer, whatever its result code, but not if none comes.
Task<> CampaignService::CampaignBattleTest(int campaignId, int testCount, Callback<void()> onAck) {
    protocol::TestChallengeCampaignReqMsg request;
    request.set_campaign_id(campaignId);
    request.set_battle_times(testCount);
    if (co_await Send<protocol::TestChallengeCampaignAckMsg>(request)) onAck();
}

SERVICE(CampaignService, 50)
