/*
 * Sends the player's doom tower requests to the server and files finish, refresh and ranking
 * answers in mDoomTowerData before raising their events. Battle starts and replays share one
 * cached request, and mIsReplay tells the answer handler whether it has to start the battle
 * itself. Rankings are fetched on demand: a request is noted under its difficulty or level id, the
 * answer handler clears that note, and an accepted answer holds back unforced requests for a few
 * seconds. Clearing a ranking drops its notes together with its lists.
 */
#include "services/doom_tower/doom_tower_service.h"

#include "battle/rules/battle_math.h"
#include "config/doomtower_level_raw.h"
#include "framework/time_manager.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/player/login.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"

namespace {

// Marks the request for a ranking as answered. Returns false if the server has refused it.
template <class Asked, class Answer>
bool TakeRanks(Asked& asked, const Answer& answer) {
    // Cleared before the check, so that a refusal doesn't block later requests for this key. A
    // refusal leaves lastUpdate as it was and so starts no new waiting interval.
    asked.isInRequest = false;
    if (answer.ret() != protocol::RcOk) return false;
    asked.lastUpdate = ServerNow();
    return true;
}

// List can't be deduced from the argument, so callers have to name it. An answer without ranks
// gives an empty list.
template <class List, class Answer>
List RanksOf(const Answer& answer) {
    return {answer.ranks().begin(), answer.ranks().end()};
}

}  // namespace

void DoomTowerService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Reset first, so that a login without tower info doesn't leave the state of the previous
    // session in place.
    mDoomTowerData = {};
    if (answer.player_assets().has_doom_tower_info()) mDoomTowerData.Init(answer.player_assets().doom_tower_info());
}

// Drops the rankings and the notes about their requests. The rest of mDoomTowerData stays until
// InitOnLogin replaces it.
void DoomTowerService::ClearOnLogout() {
    ClearMainRanks();
    ClearMainLvRanks();
    ClearFleetRanks();
    ClearFleetLvRanks();
}

// Answers reach the handlers through these registrations. Without the one for OnMainRanks, for
// example, isInRequest would stay set and unforced requests for that difficulty would stop after
// the first.
void DoomTowerService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&DoomTowerService::OnStart);
    RegisterOnMessageReceived(&DoomTowerService::OnFinish);
    RegisterOnMessageReceived(&DoomTowerService::OnRefresh);
    RegisterOnMessageReceived(&DoomTowerService::OnMainRanks);
    RegisterOnMessageReceived(&DoomTowerService::OnFleetRanks);
    RegisterOnMessageReceived(&DoomTowerService::OnMainLvRanks);
    RegisterOnMessageReceived(&DoomTowerService::OnFleetLvRanks);
}

// --- Starting

Reply<protocol::ChallengeDoomTowerStartAckMsg> DoomTowerService::SendDoomTowerBattleStart(
    const doomtower_level_raw& level, const BattleTeam& team, bool, uint32_t activitySuperRaidId) {
    mDoomTowerData.CurrentTeam = team;
    mDoomTowerStartReqCache.set_doom_tower_lv_id(level.id);
    // Stays in the cached request: a replay writes the level and the team anew but sends this id
    // again.
    mDoomTowerStartReqCache.set_activity_super_raid_id(activitySuperRaidId);
    PutTeam(mDoomTowerStartReqCache, team);
    // Set before sending, because OnStart reads it when the answer comes in.
    mIsReplay = false;
    return SendBattleStartReq();
}

// Sends the cached request as it stands, so a start or replay must have filled it before.
// mIsReplay isn't touched either: the answer is handled like that of the last start or replay.
Reply<protocol::ChallengeDoomTowerStartAckMsg> DoomTowerService::SendBattleStartReq() {
    return Send<protocol::ChallengeDoomTowerStartAckMsg>(mDoomTowerStartReqCache);
}

Reply<protocol::ChallengeDoomTowerStartAckMsg> DoomTowerService::SendDoomTowerBattleReplay(const BattleTeam* ships,
                                                                                           bool) {
    const doomtower_level_raw* level = mDoomTowerData.CurrDoomTowerLevel;
    // Without a current level there is nothing to repeat. The caller gets an answer made up here,
    // and no request is sent.
    if (!level) {
        protocol::ChallengeDoomTowerStartAckMsg refusal;
        refusal.set_ret(protocol::RcNotFound);
        co_return refusal;
    }
    if (ships) mDoomTowerData.CurrentTeam = *ships;
    mDoomTowerStartReqCache.set_doom_tower_lv_id(level->id);
    PutTeam(mDoomTowerStartReqCache, mDoomTowerData.CurrentTeam);
    mIsReplay = true;
    co_return co_await SendBattleStartReq();
}

void DoomTowerService::OnStart(const protocol::ChallengeDoomTowerStartAckMsg& answer) {
    // Both values are read before the event, so a listener that starts another battle can't change
    // how this answer is handled.
    const bool isReplay = mIsReplay;
    const doomtower_level_raw* level = mDoomTowerData.CurrDoomTowerLevel;
    OnChallengeDoomTowerStartAckMsg.Raise(answer, level);
    if (isReplay && level) BattleInfoManager::Instance().StartReplayDoomTowerBattle(answer, *level);
}

// --- Finishing

void DoomTowerService::SendDoomTowerStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

// The level id and the stars, the first and fifth arguments, aren't sent. OnFinish takes the level
// from the answer.
Reply<protocol::ChallengeDoomTowerFinishAckMsg> DoomTowerService::SendDoomTowerBattleEndReq(
    int, bool isPlayerVictory, float battleTime, int battleTurnCount, int, int npcCount, int killNpcCount) {
    protocol::ChallengeDoomTowerFinishReqMsg request;
    request.set_win(isPlayerVictory);
    request.set_round(battleTurnCount);
    request.set_sec_time(Truncate<uint32_t>(battleTime));
    request.set_total_npc_count(npcCount);
    request.set_kill_npc_count(killNpcCount);
    return Send<protocol::ChallengeDoomTowerFinishAckMsg>(request);
}

void DoomTowerService::OnFinish(const protocol::ChallengeDoomTowerFinishAckMsg& answer) {
    mDoomTowerData.DoomTowerFinish(answer);
    OnDoomTowerBattleFinishAckMsg.Raise(answer);
    // Looked up by the id in the answer and not taken from CurrDoomTowerLevel, which may have
    // changed since the battle began.
    const auto* level = mDoomTowerData.GetDoomTowerLevel(static_cast<int>(answer.doom_tower_lv_id())).DoomTowerLevelRaw;
    const auto& reward = answer.battle_drops_show_info().reward();
    if (level && EDoomTowerLevelType(level->level_type) == EDoomTowerLevelType::Special && !reward.empty())
        OnFragmentsFound.Raise({reward.begin(), reward.end()});
}

// --- The period

Reply<protocol::RefreshDoomTowerTimeInfoAckMsg> DoomTowerService::SendRefreshDoomTowerTimeInfoReq() {
    return Send<protocol::RefreshDoomTowerTimeInfoAckMsg>(protocol::RefreshDoomTowerTimeInfoReqMsg());
}

void DoomTowerService::OnRefresh(const protocol::RefreshDoomTowerTimeInfoAckMsg& answer) {
    // A refusal leaves the data of the current period in place, but listeners still hear of it.
    if (answer.ret() == protocol::RcOk) mDoomTowerData.Init(answer.doom_tower_info());
    OnRefreshDoomTowerTimeInfoAckMsg.Raise(answer);
}

// --- Rankings

bool DoomTowerService::IsInRankReqInterval(int64_t lastUpdateTime) {
    // After an answer at second 100, requests are held back up to 104 and pass again from 105. A
    // lastUpdate of 0, for a key without a successful answer, lies so far back that it holds
    // nothing up.
    return ServerNow() - lastUpdateTime < RankRequestInterval;
}

// The shared path of the four ranking requests: asked picks the map, key is a difficulty or a
// level id, and setKey writes it into the request. An unknown key gets a default entry through
// operator[], so its first request passes. force skips both checks, so a second request can go out
// while one is still running. The answer isn't awaited here; it arrives at the handler for its
// message type.
template <class Answer, class Request>
void DoomTowerService::TryAsk(AskedByKey DoomTowerService::*asked, int key, bool force,
                              void (Request::*setKey)(int32_t)) {
    Asked& last = (this->*asked)[key];
    if (!force && (last.isInRequest || IsInRankReqInterval(last.lastUpdate))) return;
    last.isInRequest = true;
    Request request;
    (request.*setKey)(key);
    SendUntilAnswered<Answer>(request).WithoutWaiting();
}

void DoomTowerService::TrySendDoomTowerMainRankReqMsg(EDoomTowerDifficulty difficulty, bool force) {
    TryAsk<protocol::DoomTowerRanksAckMsg>(&DoomTowerService::mMainRankListReqs, static_cast<int>(difficulty), force,
                                           &protocol::DoomTowerRanksReqMsg::set_difficulty);
}

void DoomTowerService::TrySendDoomTowerFleetRankReqMsg(EDoomTowerDifficulty difficulty, bool force) {
    TryAsk<protocol::DoomTowerFleetRanksAckMsg>(&DoomTowerService::mFleetRankListReqs, static_cast<int>(difficulty),
                                                force, &protocol::DoomTowerFleetRanksReqMsg::set_difficulty);
}

void DoomTowerService::TrySendDoomTowerMainBestTeamReqMsg(int levelId, bool force) {
    TryAsk<protocol::DoomTowerLvRanksAckMsg>(&DoomTowerService::mMainLvRankListReqs, levelId, force,
                                             &protocol::DoomTowerLvRanksReqMsg::set_lv_cfg_id);
}

void DoomTowerService::TrySendDoomTowerFleetBestTeamReqMsg(int levelId, bool force) {
    TryAsk<protocol::DoomTowerFleetLvRanksAckMsg>(&DoomTowerService::mFleetLvRankListReqs, levelId, force,
                                                  &protocol::DoomTowerFleetLvRanksReqMsg::set_lv_cfg_id);
}

// The note is found by the difficulty in the answer, which must therefore equal the one asked for,
// or isInRequest would stay set under the requested key. After a refusal the old list remains.
void DoomTowerService::OnMainRanks(const protocol::DoomTowerRanksAckMsg& answer) {
    if (TakeRanks(mMainRankListReqs[answer.difficulty()], answer))
        mDoomTowerData.SetMainRankList(answer.difficulty(), RanksOf<DoomTowerData::Ranks>(answer));
    OnDoomTowerRanksAckMsg.Raise(answer);
}

void DoomTowerService::OnFleetRanks(const protocol::DoomTowerFleetRanksAckMsg& answer) {
    if (TakeRanks(mFleetRankListReqs[answer.difficulty()], answer))
        mDoomTowerData.SetFleetRankList(answer.difficulty(), RanksOf<DoomTowerData::Ranks>(answer));
    OnDoomTowerFleetRanksAckMsg.Raise(answer);
}

// Works like OnMainRanks but by level id. Levels and difficulties have separate maps, so level 1
// and difficulty 1 don't hold each other back.
void DoomTowerService::OnMainLvRanks(const protocol::DoomTowerLvRanksAckMsg& answer) {
    if (TakeRanks(mMainLvRankListReqs[answer.lv_cfg_id()], answer))
        mDoomTowerData.SetMainLvRankList(answer.lv_cfg_id(), RanksOf<DoomTowerData::LevelRanks>(answer));
    OnDoomTowerLvRanksAckMsg.Raise(answer);
}

void DoomTowerService::OnFleetLvRanks(const protocol::DoomTowerFleetLvRanksAckMsg& answer) {
    if (TakeRanks(mFleetLvRankListReqs[answer.lv_cfg_id()], answer))
        mDoomTowerData.SetFleetLvRankList(answer.lv_cfg_id(), RanksOf<DoomTowerData::LevelRanks>(answer));
    OnDoomTowerFleetLvRanksAckMsg.Raise(answer);
}

// The notes go together with the lists. If they stayed, a recent answer could hold back the
// request that has to fill the emptied list again.
void DoomTowerService::ClearMainRanks() {
    mMainRankListReqs.clear();
    mDoomTowerData.ClearMainRankLists();
}

void DoomTowerService::ClearMainLvRanks() {
    mMainLvRankListReqs.clear();
    mDoomTowerData.ClearMainLvRankLists();
}

void DoomTowerService::ClearFleetRanks() {
    mFleetRankListReqs.clear();
    mDoomTowerData.ClearFleetRankLists();
}

void DoomTowerService::ClearFleetLvRanks() {
    mFleetLvRankListReqs.clear();
    mDoomTowerData.ClearFleetLvRankLists();
}

SERVICE(DoomTowerService, 50)
