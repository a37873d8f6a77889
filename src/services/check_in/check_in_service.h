// The daily check-in: each day gives the next row of a calendar, whose end repeats for ever. Days that were missed are
// not made up for.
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
        const checkin_reward_raw* reward;  // today's, taken or not; null when the calendar has none
    };
    Today IsHasAvaReceiveReward() const;
    bool IsTabRewardAllReceived(int tab) const;
    static bool CheckPopUnlock();  // whether the lobby may open the calendar by itself
    Event<> OnRewardDue;           // at the login

    Reply<protocol::TakeCheckinAwardAckMsg> SendTakeCheckInAwardReqMsg();
    Event<const protocol::TakeCheckinAwardAckMsg&> OnTakeCheckinAwardAckMsgRsp;  // also after a refusal

protected:
    void RegisterResponseMessages() override;

private:
    void OnTakeCheckinAwardAckMsg(const protocol::TakeCheckinAwardAckMsg& answer);

    CheckInServiceData mData;
};
