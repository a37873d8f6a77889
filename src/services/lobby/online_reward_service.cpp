/*
 * Counts today's online time between server messages and finds the next reward to reach. A
 * progress notice sets the starting point, and UpdateOnlineTime then adds the seconds passed since
 * the last update or starts again on a new day. The remaining time and the hint are derived from
 * that count, so the methods that do not update it show the state of the last update.
 */
#include "services/lobby/online_reward_service.h"

#include <algorithm>

#include "config/online_reward_raw.h"
#include "framework/time_manager.h"
#include "services/service_manager.h"

namespace {

// Number of whole days in the server's timestamp, so the day changes at midnight UTC.
int64_t ServerDate() { return TimeManager::Instance().ServerSecondTimestamp() / kSecondsOfDay; }

int LongestOnlineTime() {
    const auto& rows = online_reward_raw::GetDataList();
    // Relies on the table being sorted by rising online_time.
    return rows.empty() ? 0 : rows.back()->online_time;
}

}  // namespace

void OnlineRewardService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&OnlineRewardService::OnOnlineRewardProgressNtfMsg);
    RegisterOnMessageReceived(&OnlineRewardService::OnTakeOnlineRewardAckMsg);
}

void OnlineRewardService::ClearOnLogout() {
    mCurrentRewardRaw = nullptr;
    mOnlineTime = 0;
    mGotRewards.clear();
}

bool OnlineRewardService::IsTimerEnd() const { return mOnlineTime > LongestOnlineTime(); }

bool OnlineRewardService::IsRewardHint() const {
    return std::ranges::any_of(online_reward_raw::GetDataList(), [this](const online_reward_raw* row) {
        // Strictly less: a reward at 300 seconds is hinted from second 301.
        return row->online_time < mOnlineTime && !IsGotReward(row->id);
    });
}

bool OnlineRewardService::IsGotReward(int onlineRewardId) const {
    return std::ranges::count(mGotRewards, onlineRewardId) > 0;
}

const online_reward_raw* OnlineRewardService::FirstRewardAhead() const {
    return online_reward_raw::GetFirstDataIf([this](const auto& row) { return row.online_time > mOnlineTime; });
}

void OnlineRewardService::UpdateOnlineTime() {
    const int64_t now = ServerNow();
    // exchange stores the new stamp and returns the old one, so no second is added twice.
    const int64_t passed = now - std::exchange(mLastTimeStamp, now);
    // Compares the previous day with today while storing today. On a new day the passed seconds
    // are dropped, including those since midnight.
    if (std::exchange(mDate, ServerDate()) == ServerDate()) {
        mOnlineTime += static_cast<int>(passed);
        return;
    }
    mOnlineTime = 0;
    mGotRewards.clear();
    mCurrentRewardRaw = FirstRewardAhead();
    OnOnlineDataChange.Raise();
}

int OnlineRewardService::GetOnlineTime() {
    UpdateOnlineTime();
    return mOnlineTime;
}

int OnlineRewardService::GetLeftTime() {
    UpdateOnlineTime();
    // Moves on once the current reward has been passed, or searches again if none is set although
    // some are still ahead. With rewards at 300 and 600 and a time of 310, the next is 600 and 290
    // seconds are left.
    if (mCurrentRewardRaw ? mCurrentRewardRaw->online_time < mOnlineTime : mOnlineTime < LongestOnlineTime()) {
        mCurrentRewardRaw = FirstRewardAhead();
        OnOnlineDataChange.Raise();
    }
    return mCurrentRewardRaw ? mCurrentRewardRaw->online_time - mOnlineTime : 0;
}

void OnlineRewardService::OnOnlineRewardProgressNtfMsg(const protocol::OnlineRewardProgressNtfMsg& notice) {
    mOnlineTime = notice.online_progress();
    mGotRewards.assign(notice.taken_rewards().begin(), notice.taken_rewards().end());
    mDate = ServerDate();
    mLastTimeStamp = ServerNow();
    // Depends on mOnlineTime, so it has to follow the assignment above.
    mCurrentRewardRaw = FirstRewardAhead();
    OnOnlineDataChange.Raise();
}

Reply<protocol::TakeOnlineRewardAckMsg> OnlineRewardService::SendTakeOnlineRewardReq(int rewardId) {
    // Only one request may be open at a time, since a second one would overwrite this id before
    // the first answer uses it.
    mGetRewardId = rewardId;
    protocol::TakeOnlineRewardReqMsg request;
    request.set_reward_id(rewardId);
    return Send<protocol::TakeOnlineRewardAckMsg>(request);
}

void OnlineRewardService::OnTakeOnlineRewardAckMsg(const protocol::TakeOnlineRewardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mGotRewards.push_back(mGetRewardId);
    OnTakeOnlineReward.Raise(answer);
}

SERVICE(OnlineRewardService, 50)
