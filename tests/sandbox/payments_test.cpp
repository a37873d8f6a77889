// Each paid order is delivered once, to the player who ordered it, whatever happens on the way.
#include <nlohmann/json.hpp>

#include "engine/files.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/mail/mail.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "rules/recharge_limits.h"
#include "sandbox/account_server.h"
#include "sandbox/features/payments/store_ledger.h"
#include "sandbox/published.h"
#include "sandbox/sandbox_test.h"

namespace {

constexpr int kValid = 2000, kForged = 148560, kDelivered = 148590;

struct Payments : SandboxTest {
    protocol::RechargeOrderAckMsg Order(protocol::RechargeEntrance entrance, uint32_t id) {
        protocol::RechargeOrderReqMsg request;
        request.set_entrance(entrance);
        request.set_entrance_cfg_id(id);
        return Ask<protocol::RechargeOrderAckMsg>(request);
    }

    std::string PayFor(const protocol::RechargeOrderAckMsg& order) {
        std::string receipt;
        sandbox->Do([&] {
            const nlohmann::json payload{{"orderId", order.info().order_id()}, {"playerId", "anybody"}};
            const auto& paid = sandbox->world.Record<sandbox::StoreLedger>().Buy("anything", payload.dump());
            receipt = nlohmann::json::parse(
                nlohmann::json::parse(paid.Receipt(sandbox::NowInSeconds()))["Payload"].get<std::string>())["json"];
        });
        return receipt;
    }

    int Check(const std::string& receipt) {
        Tell(protocol::SyncTimestampReqMsg());  // starts the next frame, which delivers the goods
        const std::lock_guard guard(sandbox->accounts.lock);
        return sandbox->accounts.checkReceipt({{"datastr", nlohmann::json{{"receipt", receipt}}.dump()}});
    }

    protocol::RechargeSuccessNtfMsg Buy(protocol::RechargeEntrance entrance, uint32_t id) {
        const auto order = Order(entrance, id);
        EXPECT_EQ(order.ret(), protocol::RcOk) << id;
        EXPECT_EQ(Check(PayFor(order)), kValid);
        return Await<protocol::RechargeSuccessNtfMsg>();
    }

    template <class Answer, class Request>
    protocol::RetCode Try(Request request, void (Request::*setId)(uint32_t), uint32_t id) {
        (request.*setId)(id);
        return Ask<Answer>(request).ret();
    }
};

TEST_F(Payments, GiveTheGoodsOncePerPurchase) {
    LogIn("admiral");
    const int64_t before = Count(kGold);
    const auto order = Order(protocol::ReShop, 2001);
    EXPECT_EQ(order.info().recharge_money(), 99u);
    const std::string receipt = PayFor(order);
    EXPECT_EQ(Count(kGold), before);  // unchecked payments give nothing
    EXPECT_EQ(Check("{\"purchaseToken\":\"made up\"}"), kForged);
    EXPECT_EQ(Check(""), kForged);
    // Both checks arrive before the goods are delivered.
    EXPECT_EQ(Check(receipt), kValid);
    EXPECT_EQ(Check(receipt), kValid);
    EXPECT_EQ(Await<protocol::RechargeSuccessNtfMsg>().shop_item().bought_times(), 1u);
    EXPECT_TRUE(Take<protocol::NewMailNtfMsg>().empty());
    EXPECT_EQ(Count(kGold), before + 60);
    RestartAndLogIn();
    EXPECT_EQ(Check(receipt), kDelivered);
    EXPECT_TRUE(Take<protocol::RechargeSuccessNtfMsg>().empty());
    EXPECT_EQ(Count(kGold), before + 60);
    // A second payment for the same order
    EXPECT_EQ(Check(PayFor(order)), kValid);
    Await<protocol::RechargeSuccessNtfMsg>();
    EXPECT_EQ(Count(kGold), before + 120);
}

TEST_F(Payments, ALatePaymentIsAnnouncedByMail) {
    LogIn("admiral");
    const auto order = Order(protocol::ReShop, 2001);
    sandbox->PassTime(std::chrono::hours(1));
    Take<protocol::NewMailNtfMsg>();
    EXPECT_EQ(Check(PayFor(order)), kValid);
    Await<protocol::RechargeSuccessNtfMsg>();
    EXPECT_EQ(Await<protocol::NewMailNtfMsg>().mail().mail_brief().mail_title(), "Your purchase has arrived");
}

TEST_F(Payments, ALatePassPurchaseIsMailed) {
    LogIn("admiral");
    const auto order = Order(protocol::ReBattlepassHigh, 2001);
    sandbox->PassTime(std::chrono::days(28));
    LogIn("admiral");
    Take<protocol::NewMailNtfMsg>();
    EXPECT_EQ(Check(PayFor(order)), kValid);
    EXPECT_FALSE(Await<protocol::RechargeSuccessNtfMsg>().has_activity_battle_pass_detail()) << "the next season's";
    EXPECT_GT(Await<protocol::NewMailNtfMsg>().mail().mail_brief().attachments().mail_items_size(), 10);
    EXPECT_EQ(Await<protocol::NewMailNtfMsg>().mail().mail_brief().mail_title(), "Your purchase has arrived");
    EXPECT_EQ(Order(protocol::ReBattlepassNormal, 2001).ret(), protocol::RcOk);
}

TEST_F(Payments, ALatePaymentForTheCaptainsPassKeepsTheAdmiralsPass) {
    LogIn("admiral");
    const auto order = Order(protocol::ReBattlepassNormal, 2001);
    Buy(protocol::ReBattlepassHigh, 2001);
    EXPECT_EQ(Check(PayFor(order)), kValid);
    const auto notice = Await<protocol::RechargeSuccessNtfMsg>();
    EXPECT_EQ(notice.activity_battle_pass_detail().point_detail().pay_type(), protocol::AbpptHigh);
}

TEST_F(Payments, ALatePaymentDoesNotCountForTheNextOffersLimit) {
    constexpr uint32_t kShells = 51008;  // two for each pool, which is open on five of seven days
    LogIn("admiral");
    const auto order = Order(protocol::ReBundle, kShells);
    sandbox->PassTime(std::chrono::days(3));
    EXPECT_EQ(Order(protocol::ReBundle, kShells).ret(), protocol::RcActivityData);
    EXPECT_EQ(Check(PayFor(order)), kValid);
    Await<protocol::RechargeSuccessNtfMsg>();
    sandbox->PassTime(std::chrono::days(2));
    Buy(protocol::ReBundle, kShells);
    Buy(protocol::ReBundle, kShells);
    EXPECT_EQ(Order(protocol::ReBundle, kShells).ret(), protocol::RcBuyLimit);
}

TEST_F(Payments, ALatePaymentForABundleChainAlsoMailsItsNextFreePart) {
    constexpr uint32_t kFirst = 510061, kSecond = 510062;
    LogIn("admiral");
    Try<protocol::BuyRechargeBundleItemAckMsg>(protocol::BuyRechargeBundleItemReqMsg(),
                                               &protocol::BuyRechargeBundleItemReqMsg::set_bundle_item_id, kFirst);
    const auto order = Order(protocol::ReBundle, kSecond);
    EXPECT_EQ(order.ret(), protocol::RcOk);
    sandbox->PassTime(std::chrono::days(14));
    LogIn("admiral");
    Take<protocol::NewMailNtfMsg>();
    EXPECT_EQ(Check(PayFor(order)), kValid);
    EXPECT_EQ(Await<protocol::NewMailNtfMsg>().mail().mail_brief().attachments().mail_items(0).cfg_id(), 21u);
}

TEST_F(Payments, ACheckedPaymentIsDeliveredAfterARestart) {
    LogIn("admiral");
    const int64_t before = Count(kGold);
    const std::string receipt = PayFor(Order(protocol::ReShop, 2001));
    EXPECT_EQ(Check(receipt), kValid);
    RestartAndLogIn();
    EXPECT_EQ(Count(kGold), before);
    EXPECT_EQ(Check(receipt), kValid);
    Await<protocol::RechargeSuccessNtfMsg>();
    EXPECT_EQ(Count(kGold), before + 60);
}

TEST_F(Payments, APaymentGoesToTheAccountThatOrdered) {
    LogIn("admiral");
    const int64_t before = Count(kGold);
    const std::string receipt = PayFor(Order(protocol::ReShop, 2001));
    RestartAndLogIn();
    LogIn("collector");  // on the same device
    const int64_t othersGold = Count(kGold);
    EXPECT_EQ(Check(receipt), kValid);
    EXPECT_TRUE(Take<protocol::RechargeSuccessNtfMsg>().empty());
    EXPECT_EQ(Count(kGold), othersGold);
    EXPECT_EQ(sandbox::CountOf(*sandbox->FindPlayer("admiral"), kGold), before + 60);
}

TEST_F(Payments, OrdersBeyondTheLimitAreRefusedBeforeThePayment) {
    LogIn("admiral");
    Buy(protocol::ReShop, 1003);
    EXPECT_EQ(Order(protocol::ReShop, 1003).ret(), protocol::RcBuyLimit);
    EXPECT_EQ(Order(protocol::ReShop, 1001).ret(), protocol::RcEmptyIapId);  // it is free
    EXPECT_EQ(Order(protocol::ReShop, 1).ret(), protocol::RcRechargeItem);
    EXPECT_EQ(Order(protocol::ReMonthCard, 101).ret(), protocol::RcRechargeItem);  // product 101 is gold, not a card
    sandbox->PassTime(std::chrono::days(5));                                       // from Wednesday to Monday
    EXPECT_EQ(Order(protocol::ReShop, 1003).ret(), protocol::RcOk);

    const auto take = [&](uint32_t id) {
        return Try<protocol::BuyRechargeShopItemAckMsg>(protocol::BuyRechargeShopItemReqMsg(),
                                                        &protocol::BuyRechargeShopItemReqMsg::set_shop_item_id, id);
    };
    EXPECT_EQ(take(1001), protocol::RcOk);
    EXPECT_EQ(take(1001), protocol::RcBuyLimit);
    EXPECT_EQ(take(2001), protocol::RcRechargeItem);  // costs money
    sandbox->PassTime(std::chrono::hours(20));
    EXPECT_EQ(take(1001), protocol::RcOk);
}

TEST_F(Payments, ARepeatedCardPurchaseExtendsTheCard) {
    LogIn("admiral");
    constexpr uint32_t kDay = 86'400;
    const uint32_t now = sandbox::NowInSeconds();
    EXPECT_EQ(Buy(protocol::ReMonthCard, 201).month_card_info().expired_time(), now + 37 * kDay);  // with a bonus week
    EXPECT_EQ(Buy(protocol::ReMonthCard, 201).month_card_info().expired_time(), now + 67 * kDay);
    EXPECT_EQ(Buy(protocol::ReHalfYearCard, 202).month_card_info().expired_time(), now + 247 * kDay);

    const int64_t gold = Count(kGold);
    Buy(protocol::ReGoldCard, 44001);
    EXPECT_EQ(Count(kGold), gold + 650);
    Buy(protocol::ReGoldCard, 44001);
    EXPECT_EQ(Count(kGold), gold + 1250);
    const auto claim = [&] {
        return Try<protocol::TakeGoldCardActivityDaysAwardAckMsg>(
            protocol::TakeGoldCardActivityDaysAwardReqMsg(),
            &protocol::TakeGoldCardActivityDaysAwardReqMsg::set_activity_id, 44001);
    };
    EXPECT_EQ(claim(), protocol::RcActivityAwarded);
    sandbox->PassTime(std::chrono::days(2));
    EXPECT_EQ(claim(), protocol::RcOk);
    EXPECT_EQ(Count(kGold), gold + 1350);
    // Bought again an hour after its end, the card continues, and the 58 unclaimed days can still be claimed.
    sandbox->PassTime(std::chrono::days(58) + std::chrono::hours(1));
    Buy(protocol::ReGoldCard, 44001);
    EXPECT_EQ(Count(kGold), gold + 1950);
    EXPECT_EQ(claim(), protocol::RcOk);
    EXPECT_EQ(Count(kGold), gold + 1950 + 58 * 50);
}

// One bundle of each kind, as published by operators.
struct BundlePayments : Payments {
    static constexpr uint32_t kDaily = 1, kLevel = 2, kPersonal = 3, kChain = 4, kCombo = 5, kOffer = 6;

    BundlePayments() {
        protocol::RechargeBundleShopActivityConfigs bundles, combos;
        protocol::TriggerpackRechargeBundleShopActivityConfigs offers;
        const auto hold = [](auto* goods, int silver) {
            goods->set_goods_id(kSilver);
            goods->set_goods_num(silver);
        };
        const auto add = [&](auto& list, uint32_t id, protocol::RechargeBundleType type) {
            auto* bundle = list.add_list();
            bundle->set_activity_id(id);
            bundle->set_bundle_type(type);
            bundle->set_iap_id(401);
            bundle->set_limit_times(1);
            return bundle;
        };
        auto* daily = add(bundles, kDaily, protocol::BundleTypeSacredDaily);
        auto* level = add(bundles, kLevel, protocol::BundleTypeSacredLevel);
        for (const int step : {1, 2}) {
            daily->add_sacred_dailys()->set_progress(step);
            hold(daily->mutable_sacred_dailys(step - 1)->add_goods(), step);
            level->add_sacred_levels()->set_progress(step * 40);
            hold(level->mutable_sacred_levels(step - 1)->add_goods(), step);
        }
        auto* personal = add(bundles, kPersonal, protocol::BundleTypePersonal);
        for (const int silver : {10, 20}) hold(personal->mutable_customized_items()->Add()->add_goods(), silver);
        hold(personal->mutable_customized_items(1)->add_goods(), 50);
        auto* chain = add(bundles, kChain, protocol::BundleTypeChianRoot);
        for (const uint32_t id : {41, 42}) {
            auto* part = chain->add_sub_bundle();
            part->set_id(id);
            part->set_limit_times(1);
            part->set_iap_id(id == 41 ? 401 : 0);
            hold(part->add_goods(), 1);
        }
        auto* combo = add(combos, kCombo, protocol::BundleTypeComboRoot);
        combo->set_combo_bundle_extra_reward_limit(2);
        hold(combo->add_combo_bundle_extra_rewards(), 500);
        combo->add_combo_bundle()->set_id(51);
        combo->mutable_combo_bundle(0)->set_iap_id(401);
        auto* offer = add(offers, kOffer, protocol::BundleTypeNormal);
        offer->set_triggerpack_last_time(3600);

        const auto publish = [&](const char* name, const auto& record) {
            WriteFile(folder.path / "published" / name, record.SerializeAsString());
        };
        publish("AtRechargeBundleShop.data", bundles);
        publish("AtRechargeComboBundle.data", combos);
        publish("AtClientTriggerRechargeBundleShop.data", offers);
        protocol::RechargeConfig products;
        products.add_recharge_info_raws()->set_id(401);
        products.mutable_recharge_info_raws(0)->set_price(99);
        publish("recharge_conf.data", products);
        WriteFile(folder.path / "published" / "activities.csv",
                  "id,type,sub_type,from,notice,start,close,end,every\n"
                  "1,AtRechargeBundleShop\n2,AtRechargeBundleShop\n3,AtRechargeBundleShop\n"
                  "4,AtRechargeBundleShop\n5,AtRechargeComboBundle\n6,AtClientTriggerRechargeBundleShop\n");
        published.emplace(folder.path / "published");
        LogIn("admiral");  // at level 42
    }

    std::optional<sandbox::OtherPublishedFolder> published;
};

TEST_F(BundlePayments, BundlesCanPayOutByDaysOrLevels) {
    const auto takeDay = [&] {
        return Try<protocol::TakeRechargeBundleSacredDialyAwardAckMsg>(
            protocol::TakeRechargeBundleSacredDialyAwardReqMsg(),
            &protocol::TakeRechargeBundleSacredDialyAwardReqMsg::set_bundle_item_id, kDaily);
    };
    EXPECT_EQ(takeDay(), protocol::RcRechargeItem);
    Buy(protocol::ReBundle, kDaily);
    EXPECT_EQ(takeDay(), protocol::RcOk);
    EXPECT_EQ(takeDay(), protocol::RcSameDay);
    sandbox->PassTime(std::chrono::days(1));
    EXPECT_EQ(takeDay(), protocol::RcOk);
    sandbox->PassTime(std::chrono::days(1));
    EXPECT_EQ(takeDay(), protocol::RcActivityAwarded);

    Buy(protocol::ReBundle, kLevel);
    const auto takeLevel = [&](uint32_t level) {
        protocol::TakeRechargeBundleSacredLevelAwardReqMsg request;
        request.set_bundle_item_id(kLevel);
        return Try<protocol::TakeRechargeBundleSacredLevelAwardAckMsg>(
            request, &protocol::TakeRechargeBundleSacredLevelAwardReqMsg::set_level, level);
    };
    EXPECT_EQ(takeLevel(40), protocol::RcOk);
    EXPECT_EQ(takeLevel(40), protocol::RcActivityAwarded);
    EXPECT_EQ(takeLevel(80), protocol::RcPlayerLv);
    EXPECT_EQ(takeLevel(41), protocol::RcRechargeItem);
}

TEST_F(BundlePayments, PersonalBundlesContainTheChosenItems) {
    EXPECT_EQ(Order(protocol::ReBundle, kPersonal).ret(), protocol::RcRechargeItem);  // nothing chosen yet
    protocol::ChooseBundlePersonalItemReqMsg choice;
    choice.set_bundle_id(kPersonal);
    choice.add_idx(0);
    EXPECT_NE(Ask<protocol::ChooseBundlePersonalItemAckMsg>(choice).ret(), protocol::RcOk);  // one choice of two
    choice.add_idx(2);
    EXPECT_NE(Ask<protocol::ChooseBundlePersonalItemAckMsg>(choice).ret(), protocol::RcOk);  // there is no third item
    choice.set_idx(1, 1);
    EXPECT_EQ(Ask<protocol::ChooseBundlePersonalItemAckMsg>(choice).ret(), protocol::RcOk);
    const int64_t before = Count(kSilver);
    const auto order = Order(protocol::ReBundle, kPersonal);
    choice.set_idx(1, 0);  // a choice changed before the payment only applies to the next order
    EXPECT_EQ(Ask<protocol::ChooseBundlePersonalItemAckMsg>(choice).ret(), protocol::RcOk);
    EXPECT_EQ(Check(PayFor(order)), kValid);
    Await<protocol::RechargeSuccessNtfMsg>();
    EXPECT_EQ(Count(kSilver), before + 60);
}

TEST_F(BundlePayments, BundlesOfAChainAreSoldInOrder) {
    const auto takeFree = [&] {
        return Try<protocol::BuyRechargeBundleItemAckMsg>(
            protocol::BuyRechargeBundleItemReqMsg(), &protocol::BuyRechargeBundleItemReqMsg::set_bundle_item_id, 42);
    };
    EXPECT_EQ(takeFree(), protocol::RcRechargeItem);
    EXPECT_EQ(Order(protocol::ReBundle, kChain).ret(), protocol::RcRechargeItem);  // only its parts are sold
    Buy(protocol::ReBundle, 41);
    EXPECT_EQ(Order(protocol::ReBundle, 41).ret(), protocol::RcBuyLimit);
    EXPECT_EQ(takeFree(), protocol::RcOk);
}

TEST_F(BundlePayments, ComboBundlesGiveAnExtraReward) {
    const auto takeExtra = [&] {
        return Try<protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg>(
            protocol::TakeActivityRechargeComboBundleExtraRewardReqMsg(),
            &protocol::TakeActivityRechargeComboBundleExtraRewardReqMsg::set_activity_id, kCombo);
    };
    Buy(protocol::ReBundle, 51);
    EXPECT_EQ(takeExtra(), protocol::RcActivityUnfinished);
    Buy(protocol::ReBundle, 51);
    EXPECT_EQ(takeExtra(), protocol::RcOk);
    EXPECT_EQ(takeExtra(), protocol::RcActivityUnfinished);
}

TEST_F(BundlePayments, ATriggeredOfferOpensOnceForALimitedTime) {
    const auto open = [&] {
        return Try<protocol::ClientTriggerActivityAckMsg>(
            protocol::ClientTriggerActivityReqMsg(), &protocol::ClientTriggerActivityReqMsg::set_activity_id, kOffer);
    };
    EXPECT_EQ(Order(protocol::ReBundle, kOffer).ret(), protocol::RcActivityExpired);
    EXPECT_EQ(open(), protocol::RcOk);
    EXPECT_EQ(Order(protocol::ReBundle, kOffer).ret(), protocol::RcOk);
    sandbox->PassTime(std::chrono::hours(1));
    EXPECT_EQ(Order(protocol::ReBundle, kOffer).ret(), protocol::RcActivityExpired);
    EXPECT_EQ(open(), protocol::RcTime);  // only opens once
}

TEST(PaymentLimits, LimitsEndWithTheDayWeekOrMonth) {
    using namespace std::chrono;
    const auto end = [](int type, sys_days day) { return floor<days>(GetTimeEndByType(type, day + 20h)); };
    EXPECT_EQ(end(protocol::RsltDaily, 2025y / 1 / 31), sys_days(2025y / 2 / 1));
    EXPECT_EQ(end(protocol::RsltWeekly, 2025y / 1 / 13), sys_days(2025y / 1 / 20));  // a Monday
    EXPECT_EQ(end(protocol::RsltWeekly, 2025y / 1 / 19), sys_days(2025y / 1 / 20));  // a Sunday
    EXPECT_EQ(end(protocol::RsltMonthly, 2025y / 12 / 31), sys_days(2026y / 1 / 1));
}

}  // namespace
