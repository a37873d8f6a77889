// Requests about the fleet boss: state, battles and awards.
#include <algorithm>

#include "battle/rules/battle_math.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_boss_reward_raw.h"
#include "framework/time_manager.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/fleet/fleet_service.h"

namespace {

// The item handed to TrackAnalysisManager before a start or finish request goes out and again once
// that request is through.
constexpr int kAttackItem = 52;
constexpr int64_t kOnlineTimeInterval = 600, kRefreshInterval = 10;  // seconds

}  // namespace

void FleetService::RegisterFleetBossMessages() {
    RegisterOnMessageReceived(&FleetService::OnQueryFleetBossInfoAckMsg);
    RegisterOnMessageReceived(&FleetService::OnQueryFleetBossRankInfoAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetBossBattleStartAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetBossRewardAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetBossRewardNtfMsg);
}

// --- State

Task<> FleetService::SendQueryFleetBossInfo(bool forceUpdate) {
    // Without a fleet there is no boss to ask about, even if forced. Unforced calls also end here
    // while the stored state is fresh enough.
    if (!IsPlayerJoinFleet() || !(forceUpdate || mFleetBoss.NeedUpdateBossInfo())) co_return;
    // Calls made while a query is running share it and wait for the same answer; force doesn't
    // start a second one.
    if (!mFleetBossInfoQuery || mFleetBossInfoQuery->IsDone()) {
        protocol::QueryFleetBossInfoReqMsg request;
        request.set_fleet_id(OwnFleetId());
        mFleetBossInfoQuery = SendUntilAnswered<protocol::QueryFleetBossInfoAckMsg>(request);
    }
    // A later call may put a new query into the member while this one is suspended, so the wait is
    // on a copy.
    const auto query = *mFleetBossInfoQuery;
    co_await query;
}

void FleetService::OnQueryFleetBossInfoAckMsg(const protocol::QueryFleetBossInfoAckMsg& answer) {
    // A refusal leaves the stored state and its dirty mark alone, so the next unforced query isn't
    // held back by it.
    if (answer.ret() != protocol::RcOk) return;
    mFleetBoss.UpdateBossData(answer);
    OnFleetBossInfoUpdatedListener.Raise();
}

Task<> FleetService::SendQueryFleetBossRankInfo(int difficulty, bool forceUpdate) {
    if (!IsPlayerJoinFleet() || !(forceUpdate || mFleetBoss.NeedUpdateRankInfo(difficulty))) co_return;
    if (!mFleetBossRankQuery || mFleetBossRankQuery->IsDone()) {
        protocol::QueryFleetBossDmgRankReqMsg request;
        request.set_fleet_id(OwnFleetId());
        request.set_boss_lv(difficulty);
        mFleetBossRankQuery = SendUntilAnswered<protocol::QueryFleetBossDmgRankAckMsg>(request);
    }
    const auto query = *mFleetBossRankQuery;
    co_await query;
}

void FleetService::OnQueryFleetBossRankInfoAckMsg(const protocol::QueryFleetBossDmgRankAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mFleetBoss.UpdateBossDamageRank(answer);
}

// Has no timer of its own: it acts when called, so it must be called again and again. The online
// time notice and the boss refresh run on separate clocks, and a call may trigger both.
void FleetService::TryNotifyServerToCheckOnlineTime() {
    if (!IsPlayerJoinFleet()) return;
    const int64_t now = ServerNow();
    // After a notice at second 1000, a call at 1600 does nothing and one at 1601 sends the next.
    if (now - mData.ServerUtcTimeStampOnLastCheck > kOnlineTimeInterval) {
        Send(protocol::ClientCalcOnlineTimeNtfMsg());
        mData.ServerUtcTimeStampOnLastCheck = now;
    }
    // Once the boss period is over, this asks for the new one. The stamp is set when sending, so
    // while the answer is outstanding or still shows the old period, calls in the next 10 seconds
    // don't ask again.
    if (mFleetBoss.NeedCheckNextRefresh() && now - mFleetBoss.LastRefreshUtcServerTimeSec > kRefreshInterval) {
        SendQueryFleetBossInfo(true);
        mFleetBoss.LastRefreshUtcServerTimeSec = now;
    }
}

// --- Battles

Reply<protocol::ChallengeFleetBossStartAckMsg> FleetService::SendChallengeFleetBossStartReqMsg(
    const BattleTeam& playerTeam) {
    mFleetBoss.CurrentTeam = playerTeam;
    const FleetBossDifficultyData* boss = mFleetBoss.GetCurrentBossDifficultyData();
    // Remembered because a replay must name the same difficulty, and the answer handler looks up
    // the boss by it. The current boss may have changed by then.
    mStartedBossDifficulty = boss ? boss->Difficulty() : 0;
    return SendFleetBossBattleReplay();
}

// Sends both first battles and replays, from the stored team and difficulty. A replay therefore
// needs an earlier SendChallengeFleetBossStartReqMsg.
Reply<protocol::ChallengeFleetBossStartAckMsg> FleetService::SendFleetBossBattleReplay() {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kAttackItem);
    protocol::ChallengeFleetBossStartReqMsg request;
    PutTeam(request, mFleetBoss.CurrentTeam);
    request.set_boss_lv(mStartedBossDifficulty);
    return Send<protocol::ChallengeFleetBossStartAckMsg>(request);
}

void FleetService::OnFleetBossBattleStartAckMsg(const protocol::ChallengeFleetBossStartAckMsg& answer) {
    OnFleetBossBattleStartRspListener.Raise(answer, mFleetBoss.GetFleetBossDifficultyData(mStartedBossDifficulty));
    TrackAnalysisManager::Instance().TrackRefillItemCost(kAttackItem);
}

void FleetService::SendStatics(const protocol::BattleStatisticsNtfMsg& statistics) { Send(statistics); }

// Reports the damage, then reloads the boss state and the ranking before it raises the event, so
// listeners find both requests behind them. The caller's reply completes after that as well, not
// as soon as the server has answered.
Reply<protocol::ChallengeFleetBossFinishAckMsg> FleetService::SendChallengeFleetBossFinishReqMsg(float totalDamage) {
    TrackAnalysisManager::Instance().RecordRefillItemCount(kAttackItem);
    protocol::ChallengeFleetBossFinishReqMsg request;
    request.set_dmg(Truncate<uint64_t>(totalDamage));
    const auto answer = co_await Send<protocol::ChallengeFleetBossFinishAckMsg>(request);
    TrackAnalysisManager::Instance().TrackRefillItemCost(kAttackItem);
    // Without an answer there is no reload and no event. A refusal is an answer and goes on
    // through the steps below.
    if (!answer) co_return answer;
    // Must come before the lookup below, which reads the current boss from the reloaded state. The
    // forced ranking request then asks for that boss, which need not be the one the battle started
    // with.
    co_await SendQueryFleetBossInfo(true);
    if (const FleetBossDifficultyData* boss = mFleetBoss.GetCurrentBossDifficultyData()) {
        mFleetBoss.SaveBattleHighestDifficulty(boss->Difficulty());
        co_await SendQueryFleetBossRankInfo(boss->Difficulty(), true);
    }
    OnFleetBossBattleFinishRspListener.Raise(*answer);
    co_return answer;
}

// --- Awards

std::optional<Reply<protocol::FleetBossRewardAckMsg>> FleetService::TryClaimFleetBossReward(int difficulty) {
    FleetBossDifficultyData* boss = mFleetBoss.GetFleetBossDifficultyData(difficulty);
    if (!boss) return {};
    // Finds the first award not yet being claimed. With two awards, the first call claims one, the
    // second call the other, and a third returns empty.
    const auto award = std::ranges::find(boss->LastBossRewards, false, &HeldFleetBossAward::IsPendingClaiming);
    if (award == boss->LastBossRewards.end()) return {};
    // Marked before sending, so that a repeated call can't request the same award twice.
    award->IsPendingClaiming = true;
    mFleetBoss.LastRequiredBossRewardDifficulty = difficulty;
    // The reward row depends on the damage dealt at that difficulty. If the table has no match, 0
    // is sent as its id.
    const auto* box = fleet_boss_reward_raw::GetFleetBossRewardInfo(award->record.boss_lv(), award->record.dmg());
    return SendFleetBossRewardReqMsg(award->record.boss_lv(), box ? box->id : 0, award->record.dmg());
}

Reply<protocol::FleetBossRewardAckMsg> FleetService::SendFleetBossRewardReqMsg(int difficulty, int rewardCfgId,
                                                                               uint64_t damage) {
    protocol::FleetBossRewardReqMsg request;
    request.set_boss_lv(difficulty);
    request.set_boss_reward_cfg_id(rewardCfgId);
    request.set_dmg(static_cast<int64_t>(damage));
    return Send<protocol::FleetBossRewardAckMsg>(request);
}

void FleetService::OnFleetBossRewardAckMsg(const protocol::FleetBossRewardAckMsg& answer) {
    protocol::FleetBossRewardAckMsg claimed = answer;
    // The answer is const, so the difficulty remembered by TryClaimFleetBossReward is written into
    // a copy. After a claim for difficulty 3, listeners get 3 and the stored value returns to 0.
    claimed.set_boss_difficulty(std::exchange(mFleetBoss.LastRequiredBossRewardDifficulty, 0));
    OnFleetBossRewardAckMsgListener.Raise(claimed);
}
