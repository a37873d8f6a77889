// The daily check-in: each day, the player can claim the next reward of a calendar.
#pragma once

#include "protocol/activity/checkin_and_shop.pb.h"
#include "services/check_in/check_in_service_data.h"
#include "services/lobby_session_service.h"

struct checkin_reward_raw;

class CheckInService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    struct Today {
        bool isHasAvaReceiveReward;
        const checkin_reward_raw* reward;  // today's, claimed or not; null if there is none
    };
    Today IsHasAvaReceiveReward() const;
    bool IsTabRewardAllReceived(int tab) const;
    static bool CheckPopUnlock();  // whether the lobby may open the calendar automatically
    Event<> OnRewardDue;           // raised at login if the player can claim a reward

    Reply<protocol::TakeCheckinAwardAckMsg> SendTakeCheckInAwardReqMsg();
    Event<const protocol::TakeCheckinAwardAckMsg&> OnTakeCheckinAwardAckMsgRsp;  // also raised for refusals

protected:
    void RegisterResponseMessages() override;

private:
    void OnTakeCheckinAwardAckMsg(const protocol::TakeCheckinAwardAckMsg& answer);

    CheckInServiceData mData;
};
