/*
 * Claims the daily payouts of a gold card and works out how many days a claim covers. Days are
 * counted from the purchase, once up to now and once up to the last claim, and the caller gets the
 * difference. The local card changes only if the server accepts, but listeners are told after a
 * refusal too.
 */
#include "services/shop/gold_card_service.h"

#include <algorithm>

#include "protocol/operator_data/event_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

bool IsPublishedCard(int activityId) {
    return ActivityService::FindConfig<protocol::GoldCardEventList>(protocol::AtGoldCard, activityId) != nullptr;
}

// Returns null if the activity is not running.
protocol::ActivityGoldCardDetail* FindCard(int activityId) {
    ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(activityId);
    return activity && activity->IsValid() ? activity->record.mutable_activity_body()->mutable_activity_gold_card()
                                           : nullptr;
}

// Counts the UTC midnights in between; 0 if `to` is earlier.
int DaysBetween(int64_t from, int64_t to) {
    // Dates are compared, not durations: from 23:59 to 00:01 is one day.
    const auto dateOf = [](int64_t time) { return floor<std::chrono::days>(GoldCardService::ToDateTime(time)); };
    return std::max(0, static_cast<int>((dateOf(to) - dateOf(from)).count()));
}

}  // namespace

Task<std::optional<TakeRewardRespData>> GoldCardService::RequestTake(int activityId) {
    protocol::ActivityGoldCardDetail* card = FindCard(activityId);
    // The order matters, because buy_time() may be read only once card is known not to be null.
    const char* problem = !IsPublishedCard(activityId) ? "config not found"
                          : !card                      ? "activity info not found"
                          : card->buy_time() == 0      ? "not bought"
                                                       : nullptr;
    if (problem) {
        LogError("Gold card {}: {}", problem, activityId);
        co_return std::nullopt;
    }
    // Taken before the request, so the stored time and claimableDays still match if midnight
    // passes during the wait.
    const int64_t now = ServerNow();
    const auto daysUntil = [&](int64_t time) {
        // Counting stops one day before the expiry. A card that expires 30 days after its purchase
        // reaches 29 at most, however late the claim.
        return DaysBetween(card->buy_time(), std::min(time, int64_t{card->expired_time()} - kSecondsOfDay));
    };
    const int claimableDays = daysUntil(now);
    // A time before the purchase, such as 0 for no claim yet, counts as 0 days.
    const int claimedDays = daysUntil(card->last_taked_day_award_time());

    protocol::TakeGoldCardActivityDaysAwardReqMsg request;
    request.set_activity_id(activityId);
    const auto answer = co_await WhilePlayerWaits(Send<protocol::TakeGoldCardActivityDaysAwardAckMsg>(request));
    if (!answer) co_return std::nullopt;

    card = FindCard(activityId);  // the activities may have been reloaded during the request
    // TellRefusal stands first so that it runs even if the card is gone.
    if (!TellRefusal(*answer) && card) {
        card->set_taked_award_days(claimableDays);
        card->set_last_taked_day_award_time(static_cast<uint32_t>(now));
    }
    RunAndLogErrors([this] { OnTakeGoldCardRewards.Raise(); });
    // With the last claim on day 2 and now day 5, this reports 3. The number is filled in after a
    // refusal too, so callers must check the response.
    co_return TakeRewardRespData{*answer, claimableDays - claimedDays};
}

SERVICE(GoldCardService, 50)
