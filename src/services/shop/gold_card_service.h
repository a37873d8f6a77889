// Gold cards, which are bought once and pay out daily for some time.
#pragma once

#include "framework/time_manager.h"
#include "protocol/activity/activity.pb.h"
#include "services/lobby_session_service.h"

struct TakeRewardRespData {
    protocol::TakeGoldCardActivityDaysAwardAckMsg response;
    int takedDays = 0;
};

class GoldCardService : public LobbySessionService {
public:
    // Claims all days up to today. Returns nothing if the player does not have the card, or no answer arrives.
    Task<std::optional<TakeRewardRespData>> RequestTake(int activityId);
    Event<> OnTakeGoldCardRewards;
    Event<> OnPurchaseGoldCard;  // raised by the page that sells the cards

    static DateTime ToDateTime(int64_t seconds) { return TimeManager::SecondsToDateTime(seconds); }
};
