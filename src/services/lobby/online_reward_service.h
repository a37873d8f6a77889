// The rewards for time spent in the game today. Between the server's notices it counts the seconds itself.
#pragma once

#include <vector>

#include "protocol/player/player_card.pb.h"
#include "services/lobby_session_service.h"

struct online_reward_raw;

class OnlineRewardService : public LobbySessionService {
public:
    void ClearOnLogout() override;

    // --- As of the last count
    int OnlineTime() const { return mOnlineTime; }  // seconds
    bool IsTimerEnd() const;                        // the time of the last reward has passed
    bool IsRewardHint() const;                      // one can be taken
    const std::vector<int>& GotRewards() const { return mGotRewards; }
    bool IsGotReward(int onlineRewardId) const;
    Event<> OnOnlineDataChange;  // news from the server, a new day, or a reward is reached

    // --- These count first
    void UpdateOnlineTime();
    int GetOnlineTime();
    int GetLeftTime();  // to the next reward; 0 after the last

    Reply<protocol::TakeOnlineRewardAckMsg> SendTakeOnlineRewardReq(int rewardId);
    Event<const protocol::TakeOnlineRewardAckMsg&> OnTakeOnlineReward;

protected:
    void RegisterResponseMessages() override;

private:
    const online_reward_raw* FirstRewardAhead() const;
    void OnOnlineRewardProgressNtfMsg(const protocol::OnlineRewardProgressNtfMsg& notice);
    void OnTakeOnlineRewardAckMsg(const protocol::TakeOnlineRewardAckMsg& answer);

    const online_reward_raw* mCurrentRewardRaw = nullptr;  // the next to reach
    int64_t mDate = -1, mLastTimeStamp = 0;                // day and second of the last count
    int mOnlineTime = 0;
    std::vector<int> mGotRewards;
    int mGetRewardId = 0;  // of the request that is under way: its answer does not tell
};
