// The rewards for reaching levels.
#pragma once

#include <vector>

#include "protocol/player/level_rewards.pb.h"
#include "services/lobby_session_service.h"

// Keeps the claim state between login and logout. Claims are requested here, but the state changes
// only when the server's answer arrives.
class LevelRewardService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Result of the last CheckReward, not computed anew.
    bool IsHasReward() const { return mIsHasReward; }
    bool IsClaimedLv(int lv) const;
    void CheckReward(int lv);  // call it with the player's level
    Event<> OnCheckReward;

    Reply<protocol::TakePlayerLvRewardAckMsg> SendTakeLvRewardReqMsg(int lv);
    Event<const protocol::TakePlayerLvRewardAckMsg&> OnGetPlayerLvRewardAckMsg;

protected:
    void RegisterResponseMessages() override;

private:
    void OnTakePlayerLvRewardAckMsg(const protocol::TakePlayerLvRewardAckMsg& answer);

    // Levels whose reward was taken, not row ids. Replaced as a whole at each login.
    std::vector<int> mTakenRewardLv;
    bool mIsHasReward = false;
};
