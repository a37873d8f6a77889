// The rewards for time spent in the game today.
#pragma once

#include <vector>

#include "protocol/player/player_card.pb.h"
#include "services/lobby_session_service.h"

struct online_reward_raw;

class OnlineRewardService : public LobbySessionService {
public:
    void ClearOnLogout() override;

    // --- Without updating the time
    int OnlineTime() const { return mOnlineTime; }  // seconds
    bool IsTimerEnd() const;                        // whether the player has reached the times of all rewards
    bool IsRewardHint() const;
    const std::vector<int>& GotRewards() const { return mGotRewards; }
    bool IsGotReward(int onlineRewardId) const;
    Event<> OnOnlineDataChange;

    // --- These update the time first
    void UpdateOnlineTime();
    int GetOnlineTime();
    int GetLeftTime();  // seconds until the next reward; 0 after the last

    Reply<protocol::TakeOnlineRewardAckMsg> SendTakeOnlineRewardReq(int rewardId);
    Event<const protocol::TakeOnlineRewardAckMsg&> OnTakeOnlineReward;

protected:
    void RegisterResponseMessages() override;

private:
    const online_reward_raw* FirstRewardAhead() const;
    void OnOnlineRewardProgressNtfMsg(const protocol::OnlineRewardProgressNtfMsg& notice);
    void OnTakeOnlineRewardAckMsg(const protocol::TakeOnlineRewardAckMsg& answer);

    const online_reward_raw* mCurrentRewardRaw = nullptr;  // the next reward to reach
    int64_t mDate = -1, mLastTimeStamp = 0;                // day, and time in UTC seconds, of the last update
    int mOnlineTime = 0;
    std::vector<int> mGotRewards;
    int mGetRewardId = 0;  // id of the requested reward, because the answer does not contain it
};
