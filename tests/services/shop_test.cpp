/*
 * Tests automatic purchases and the daily award of a gold card against the sandbox server. Both
 * tests queue a refusal before the request that is to receive it, then check that the refusal
 * affects that request alone. The gold card also depends on data from the data host, which has to
 * be published and fetched before the service can find the card. The player's side of the card is
 * put into the assets sent at login.
 */
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "sandbox/data_host.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"
#include "services/shop/gold_card_service.h"
#include "services/shop/shop_service.h"

namespace {

using Shop = OwnerTest;

TEST_F(Shop, GivesEachAutomaticPurchaseItsOwnAnswer) {
    Enter("admiral");
    std::vector<std::pair<int, protocol::RetCode>> answers;
    // The number is captured by value because the answer arrives after this call has returned. It
    // shows which purchase an answer was delivered to.
    const auto buy = [&](int number, int itemId) {
        return Service<ShopService>().TryAutoBuyEnergyRefillItem(
            itemId, Guard(this, [&, number](const protocol::BuyShopItemAckMsg& answer) {
                answers.emplace_back(number, answer.ret());
            }));
    };
    sandbox.RefuseNext("BuyShopItem", protocol::RcItemNotEnough);
    // An unknown item is turned down before anything is sent, so it does not use up the queued
    // refusal. That still waits for purchase 1.
    EXPECT_FALSE(buy(0, 987'654));
    // All three purchases are started before the test waits for answers, so several are pending at
    // once and a mix-up of their callbacks would show.
    for (const int number : {1, 2, 3}) EXPECT_TRUE(buy(number, 2));
    RunUntil([&] { return answers.size() == 3; });
    EXPECT_EQ(answers, (decltype(answers){{1, protocol::RcItemNotEnough}, {2, protocol::RcOk}, {3, protocol::RcOk}}));
}

TEST_F(Shop, GoldCardCountsTheMidnightsSinceItsLastClaim) {
    constexpr int kCard = 7, kDay = 86'400;
    // The handler leaves the answer empty, so the number of days in the results comes from the
    // client's own count.
    Handle(+[](sandbox::Player&, const protocol::TakeGoldCardActivityDaysAwardReqMsg&,
               protocol::TakeGoldCardActivityDaysAwardAckMsg&) {});
    protocol::GoldCardEventList cards;
    cards.add_list()->set_activity_id(kCard);
    protocol::ActivityConfigData published;
    published.add_data()->set_field_idx(protocol::AtGoldCard);
    published.mutable_data(0)->set_data(cards.SerializeAsString());
    sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "77", published);
    Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    EnterWith([](protocol::PlayerAssets& assets) {
        auto& activity = *assets.mutable_activity_infos()->add_activity_infos();
        // The integer division rounds down to the last midnight in UTC, from which the other times
        // are derived.
        const uint32_t today = sandbox::NowInSeconds() / kDay * kDay;
        activity.mutable_activity_head()->set_activity_id(kCard);
        activity.mutable_activity_head()->set_end_time(today + 30 * kDay);
        activity.mutable_activity_head()->set_close_time(today + 30 * kDay);
        auto& card = *activity.mutable_activity_body()->mutable_activity_gold_card();
        // The card was bought in the last second of the day three days ago. From then until
        // yesterday, its last day, two midnights passed, so two days can be claimed.
        card.set_buy_time(today - 2 * kDay - 1);
        card.set_expired_time(today + kDay - 1);  // yesterday was its last day
    });
    auto& service = Service<GoldCardService>();
    ExpectError("Gold card config not found: 8");
    // A card without configuration gives an empty result, while a refusal by the server gives a
    // result that holds the response.
    EXPECT_FALSE(Finish(service.RequestTake(8)));
    sandbox.RefuseNext("TakeGoldCardActivityDaysAward");
    EXPECT_EQ(Finish(service.RequestTake(kCard))->response.ret(), protocol::RcErr);
    // The refused claim must not count as taken, so both days are still there. Once they are
    // claimed, a repeat on the same day finds none.
    EXPECT_EQ(Finish(service.RequestTake(kCard))->takedDays, 2);
    EXPECT_EQ(Finish(service.RequestTake(kCard))->takedDays, 0);
    const auto& card = Service<ActivityService>().GetActivityInfo(kCard)->record.activity_body().activity_gold_card();
    EXPECT_EQ(card.taked_award_days(), 2);
}

}  // namespace
