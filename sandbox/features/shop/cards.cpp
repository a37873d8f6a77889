// Cards that are bought once and last many days: the raid card, and the gold card with its daily rewards.
#include "config/system_config.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

constexpr uint32_t kMonth = 30 * kSecondsOfDay, kHalfYear = 180 * kSecondsOfDay;

// --- The raid card. The order's id is its recharge id, which determines the price.

constexpr uint32_t kRaidCard = 6;                      // recharge_type of the raid cards
constexpr uint32_t kForAMonth = 1, kForHalfAYear = 2;  // recharge_sub_type of the raid cards

template <uint32_t subType>
uint32_t OrderRaidCard(Player&, Order& order) {
    for (const auto all = Published().Record<protocol::RechargeConfig>("recharge_conf");
         const auto& row : all.recharge_info_raws())
        if (row.id() == order.Id() && row.recharge_type() == kRaidCard && row.recharge_sub_type() == subType)
            return row.id();
    Refuse(protocol::RcRechargeItem, "recharge {} is no such raid card", order.Id());
}

void HandOverRaidCard(Player& player, const Order&, protocol::RechargeSuccessNtfMsg& notice) {
    auto& card = *player.Assets().mutable_recharge_month_card_info();
    const bool isMonth = notice.recharge().entrance() == protocol::ReMonthCard;
    const bool isFirstMonth = isMonth && card.recharge_month_card_times() == 0;
    const uint32_t seconds = (isMonth ? kMonth : kHalfYear) + (isFirstMonth ? SystemConfig::RaidCardBonusSeconds : 0);
    card.set_expired_time(std::max(card.expired_time(), NowInSeconds()) + seconds);
    if (isMonth) card.set_recharge_month_card_times(card.recharge_month_card_times() + 1);
    *notice.mutable_month_card_info() = card;
}

// --- The gold card. The order's id is its activity.

int64_t UtcDateOf(int64_t seconds) { return seconds / kSecondsOfDay; }  // the gold card's days begin at midnight UTC

protocol::GoldCardEvent GoldCardOrRefuse(uint32_t activityId) {
    const auto card = Published().Activity<protocol::GoldCardEventList>(activityId);
    if (!card) Refuse(protocol::RcActivityCfg, "there is no gold card {}", activityId);
    return *card;
}

protocol::ActivityGoldCardDetail& DetailOfGoldCard(Player& player, uint32_t activityId) {
    return *ActivityOrRefuse(player, activityId).mutable_activity_body()->mutable_activity_gold_card();
}

uint32_t OrderGoldCard(Player& player, Order& order) {
    DetailOfGoldCard(player, order.Id());
    return GoldCardOrRefuse(order.Id()).iap();
}

// Returns for how many days, up to today or the card's last day, the player has not taken the gold card's reward.
int64_t DaysToTake(const protocol::ActivityGoldCardDetail& detail) {
    if (detail.buy_time() == 0) return 0;
    return std::min(UtcDateOf(NowInSeconds()), UtcDateOf(detail.expired_time()) - 1) -
           UtcDateOf(detail.last_taked_day_award_time());
}

// Mails the untaken rewards of an expired gold card, because they are paid for.
void MailForgottenDays(Player& player, const protocol::GoldCardEvent& card, protocol::ActivityGoldCardDetail& detail) {
    const int64_t days = DaysToTake(detail);
    if (days <= 0 || NowInSeconds() < detail.expired_time()) return;
    detail.set_last_taked_day_award_time(detail.expired_time() - kSecondsOfDay);
    SendMail(player, letter::GoldCard, {{card.get_item_eday(), card.get_item_eday_count() * days}},
             {std::to_string(days)});
}

void MailAllForgottenDays(Player& player) {
    for (protocol::ActivityInfo* activity : RunningActivities(player, protocol::AtGoldCard))
        MailForgottenDays(player, GoldCardOrRefuse(activity->activity_head().activity_id()),
                          *activity->mutable_activity_body()->mutable_activity_gold_card());
}

// Extends the player's card. If it expired before today, the player gets a new one, and a first daily reward at once.
void HandOverGoldCard(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    const protocol::GoldCardEvent card = GoldCardOrRefuse(order.Id());
    auto& detail = DetailOfGoldCard(player, order.Id());
    Items award{{card.get_item_now(), card.get_item_now_count()}};
    if (UtcDateOf(detail.expired_time()) < UtcDateOf(NowInSeconds())) {
        MailForgottenDays(player, card, detail);
        detail.Clear();
        detail.set_buy_time(NowInSeconds());
        detail.set_expired_time(NowInSeconds());
        detail.set_last_taked_day_award_time(NowInSeconds());
        award.push_back({card.get_item_eday(), card.get_item_eday_count()});
    }
    detail.set_expired_time(detail.expired_time() + card.days() * kSecondsOfDay);
    *notice.mutable_activity_gold_card_detail() = detail;
    Grant(player, award, protocol::IcsBuyGoldCardActivity);
}

void TakeGoldCardDays(Player& player, const protocol::TakeGoldCardActivityDaysAwardReqMsg& request,
                      protocol::TakeGoldCardActivityDaysAwardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    const protocol::GoldCardEvent card = GoldCardOrRefuse(request.activity_id());
    auto& detail = DetailOfGoldCard(player, request.activity_id());
    const int64_t days = DaysToTake(detail);
    if (detail.buy_time() == 0) Refuse(protocol::RcActivityUnfinished, "the player has no card");
    if (days <= 0) Refuse(protocol::RcActivityAwarded, "the player has taken today's");
    detail.set_taked_award_days(detail.taked_award_days() + static_cast<int>(days));
    detail.set_last_taked_day_award_time(NowInSeconds());
    Grant(player, {{card.get_item_eday(), card.get_item_eday_count() * days}},
          protocol::IcsTakeGoldCardActivityDaysReward);
}

void OpenPageOfGoldCard(Player& player, const GotActivity& got) {
    if (got.type == protocol::AtGoldCard) OpenFeatures(player);
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(OpenPageOfGoldCard);
    handlers.Add(TakeGoldCardDays);
    handlers.onDay.Add(MailAllForgottenDays);
}

GATHERED(Products& products) {
    products.Sell(protocol::ReMonthCard, {OrderRaidCard<kForAMonth>, HandOverRaidCard});
    products.Sell(protocol::ReHalfYearCard, {OrderRaidCard<kForHalfAYear>, HandOverRaidCard});
    products.Sell(protocol::ReGoldCard, {OrderGoldCard, HandOverGoldCard});
}

}  // namespace
}  // namespace sandbox
