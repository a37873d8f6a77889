/*
 * Sends the requests of the nation war and handles the answers, while the state itself is kept in
 * mData. A battle begins with a normal start or a replay; both store what they need and go through
 * SendStart, which reads the level and team from mData. A later finish request reports the result.
 * Answers that change the state go to mData first and to the listeners afterwards, so these see
 * the new values. For starts and finishes, the energy count is recorded before the request is sent
 * and its cost is tracked after the listeners were called.
 */
#include "services/nation_war/nation_war_service.h"

#include "battle/rules/battle_math.h"
#include "config/nation_war_level_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/nation_war.pb.h"
#include "protocol/player/login.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"

void NationWarService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Without nation data in the answer, mData stays as it is; emptying it is left to
    // ClearOnLogout.
    if (answer.player_assets().has_nation_assets_info()) mData.InitOnLogin(answer.player_assets().nation_assets_info());
}

void NationWarService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&NationWarService::OnNationWarStartRsp);
    RegisterOnMessageReceived(&NationWarService::OnNationWarFinishRsp);
    RegisterOnMessageReceived(&NationWarService::OnTakeNationWarStarAwardAckMsg);
    RegisterOnMessageReceived(&NationWarService::OnNationWarEnergyChangeNtf);
}

// --- Levels

NationWarLevelData* NationWarService::GetNationWarLevelData(int levelId) {
    NationWarData* nation = GetNationWarDataByLevelId(levelId);
    return nation ? nation->GetLevelDataById(levelId) : nullptr;
}

const protocol::NationStatisticsInfo* NationWarService::GetLevelStatisticsInfo(const nation_war_level_raw& level) {
    const NationWarData* nation = GetNationWarData(level.nation_war);
    // The row names its nation, so no search by level id is needed here.
    return nation ? nation->GetStatisticsInfo(level.id) : nullptr;
}

bool NationWarService::CheckIsOpenedByLevel(const NationWarLevelData& level, int64_t& nextOpenOrCloseTime) {
    // Set first, because an unknown nation ends the expression below before CheckIsOpened can
    // write a value, and the caller would read whatever was there.
    nextOpenOrCloseTime = 0;
    return GetNationWarData(level.LevelRaw->nation_war) &&
           CheckIsOpened(level.LevelRaw->nation_war, nextOpenOrCloseTime);
}

bool NationWarService::IsLevelUnlock(const nation_war_level_raw& level) {
    const NationWarData* nation = GetNationWarData(level.nation_war);
    const auto* reached = nation && nation->RecordInfo
                              ? nation_war_level_raw::GetData(static_cast<int>(nation->RecordInfo->last_nation_lv_id()))
                              : nullptr;
    // The comparison uses the level's number within the nation, not its id. If the record's last
    // level is number 4, levels 1 to 4 are unlocked and 5 is not. A last level that belongs to
    // another nation does not count, and without a record only level 1 is open.
    return level.level == 1 || (reached && reached->nation_war == level.nation_war && reached->level >= level.level);
}

// --- Starting

Reply<protocol::ChallengeNationStartAckMsg> NationWarService::SendNationWarBattleStart(
    const nation_war_level_raw& level, const BattleTeam& ships, bool) {
    // Kept after the start, so that a replay can repeat the battle and the answer's handler can
    // pass the level on. Only the address is stored, so the row must outlive its use here.
    mData.CurrentBattleLevel = &level;
    mData.CurrentTeam = ships;
    // An earlier replay may have left this set. The answer's handler would then start the battle
    // itself, in addition to the caller who passes the answer on.
    mIsReplay = false;
    return SendStart();
}

Reply<protocol::ChallengeNationStartAckMsg> NationWarService::SendNationWarBattleReplay(const BattleTeam* ships, bool) {
    // Before any normal start there is no battle to repeat. The caller gets a refusal made here;
    // nothing is sent, and no start event is raised.
    if (!mData.CurrentBattleLevel) {
        protocol::ChallengeNationStartAckMsg refusal;
        refusal.set_ret(protocol::RcNotFound);
        co_return refusal;
    }
    if (ships) mData.CurrentTeam = *ships;
    mIsReplay = true;
    // The local refusal above makes this method a coroutine, so it has to await the reply of
    // SendStart and cannot simply return it.
    co_return co_await SendStart();
}

// Needs CurrentBattleLevel to be set, as it is dereferenced without a test. One caller assigns it
// just before, the other refuses when it is null.
Reply<protocol::ChallengeNationStartAckMsg> NationWarService::SendStart() {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kNationWarEnergy);
    protocol::ChallengeNationStartReqMsg request;
    request.set_nation_lv_id(mData.CurrentBattleLevel->id);
    PutTeam(request, mData.CurrentTeam);
    return Send<protocol::ChallengeNationStartAckMsg>(request);
}

void NationWarService::OnNationWarStartRsp(const protocol::ChallengeNationStartAckMsg& answer) {
    // Both values are copied before the event is raised. A listener may start another battle at
    // once, which would overwrite mIsReplay and CurrentBattleLevel while this answer is still
    // being handled.
    const bool isReplay = mIsReplay;
    const nation_war_level_raw* level = mData.CurrentBattleLevel;
    OnNationWarBattleStartRsp.Raise(answer, level);
    if (isReplay && level) BattleInfoManager::Instance().StartReplayNationWarBattle(answer, *level);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kNationWarEnergy);
}

// --- Finishing

void NationWarService::SendNationWarStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

Reply<protocol::ChallengeNationFinishAckMsg> NationWarService::SendNationWarBattleEndReq(
    int nationWarLevelId, bool isPlayerVictory, float battleTime, int battleTurnCount, int nationWarStars, int, int) {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kNationWarEnergy);
    protocol::ChallengeNationFinishReqMsg request;
    request.set_nation_lv_id(nationWarLevelId);
    request.set_win(isPlayerVictory);
    request.set_sec_time(Truncate<uint32_t>(battleTime));
    request.set_stars(nationWarStars);
    request.set_round(battleTurnCount);
    return Send<protocol::ChallengeNationFinishAckMsg>(request);
}

void NationWarService::OnNationWarFinishRsp(const protocol::ChallengeNationFinishAckMsg& answer) {
    // The answer is passed on whatever its result, so telling success from refusal is left to
    // mData and the listeners.
    mData.OnNationWarFinished(answer);
    OnNationWarBattleFinishRsp.Raise(answer);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kNationWarEnergy);
}

// --- Stars and energy

Reply<protocol::TakeNationStarAwardAckMsg> NationWarService::SendTakeNationStarAwardReq(
    const nation_war_star_reward_raw& reward) {
    protocol::TakeNationStarAwardReqMsg request;
    request.set_star(reward.need_stars);
    request.set_nation_war_star_reward_id(reward.id);
    return Send<protocol::TakeNationStarAwardAckMsg>(request);
}

// Unlike SendTakeNationStarAwardReq, this leaves the reward id unset, so the star count alone
// names the reward. The answers to both arrive in the same handler.
Reply<protocol::TakeNationStarAwardAckMsg> NationWarService::SendTakeNationWarStarAwardReqMsg(int star) {
    protocol::TakeNationStarAwardReqMsg request;
    request.set_star(star);
    return Send<protocol::TakeNationStarAwardAckMsg>(request);
}

void NationWarService::OnTakeNationWarStarAwardAckMsg(const protocol::TakeNationStarAwardAckMsg& answer) {
    mData.OnTakenStarAward(answer);
    OnTakeNationWarStarAwardAckMsgRsp.Raise(answer);
}

// Listeners receive just the id of the nation and have to read the energy from its data, so mData
// must be updated before the event.
void NationWarService::OnNationWarEnergyChangeNtf(const protocol::NationKeyChangeNtfMsg& notice) {
    mData.OnEnergyChanged(notice);
    OnNationWarEnergyChangedRsp.Raise(static_cast<int>(notice.nation_id()));
}

SERVICE(NationWarService, 50)
