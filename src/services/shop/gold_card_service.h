// A gold card is bought once and pays out every day for a while. Its state is that of its activity.
#pragma once

#include "framework/time_manager.h"
#include "protocol/activity/activity.pb.h"
#include "services/lobby_session_service.h"

struct TakeRewardRespData {
    protocol::TakeGoldCardActivityDaysAwardAckMsg response;
    int takedDays = 0;  // that this request claimed, or would have
};

class GoldCardService : public LobbySessionService {
public:
    // Claims all days up to today. Gives nothing for a card that the player does not have, and after silence.
    Task<std::optional<TakeRewardRespData>> RequestTake(int activityId);
    Event<> OnTakeGoldCardRewards;
    Event<> OnPurchaseGoldCard;  // at its page

    static DateTime ToDateTime(int64_t seconds) { return TimeManager::SecondsToDateTime(seconds); }
};
