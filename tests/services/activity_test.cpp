/*
 * Runs the client's activity services against the sandbox server and checks what the player would
 * see: events, offers, progress, rewards and queued windows. The usual test gives its
 * configurations to Describe, then PlanAndEnter publishes the plan and logs in, so the services
 * start with both. Later changes come as notices through Tell, as time that passes by Do, or
 * straight into the client's records through BodyOf. After time has passed, tests request the
 * activity list again and wait with Settle before they look. Services, server and published data
 * keep their state between the steps, so the order of the steps matters.
 */
#include "framework/time_manager.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/battle/special_action_battle_data.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "sandbox/books/activities.h"
#include "services/activities/activity_service.h"
#include "services/activities/unlisted_activities.h"
#include "services/battle/super_raid_service.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/published_test.h"
#include "services/shop/recharge_service.h"
#include "services/tasks/welfare_service.h"
#include "ui/activities/ship_road_story_window.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

struct ActivityTest : PublishedTest {
    // The plan must be published before the login. Configurations that the services need at the
    // login have to be given to Describe even earlier.
    void PlanAndEnter(const std::string& rows) {
        Publish(rows);
        Enter();
    }

    // Gives access to the record that the client itself uses, so a change takes effect without a
    // message from the server. The activity must be known to the service, as the result of the
    // search is used unchecked.
    static protocol::ActivityBody& BodyOf(int id) {
        return *Service<ActivityService>().GetActivityInfo(id)->record.mutable_activity_body();
    }

    // Writes each waiting window as its order type and id in the order of the queue, such as
    // "16:8001 16:8003 ". The space after the last entry is part of the expected texts.
    static std::string Queued() {  // without the siege of the player's fleet, if there is one
        std::string entries;
        for (const auto& entry : NotificationPopWindowManager::Instance().PopWindowInfos())
            if (entry.OrderType != NotiPopWindowOrderType::FleetSiege)
                entries += fmt::format("{}:{} ", static_cast<int>(entry.OrderType), entry.Id);
        return entries;
    }
};

}  // namespace

TEST_F(ActivityTest, AnEventIsAnnouncedOpenClosedAndRepeated) {
    protocol::PointsActivityListConfig events;
    events.add_list()->set_activity_id(16001);
    Describe("AtPointsGacha", events);
    PlanAndEnter("16001,AtPointsGacha,,,3,4,5,6,5");
    int expiries = 0;
    // Counts how often the end of an activity is reported, however many times the list is loaded
    // again.
    Service<ActivityService>().OnActivityInfoExpired.Add(this, [&] { ++expiries; });

    // Asks in a fixed order: an active event is new or running depending on its red dot, and one
    // that is no longer active but still valid can only be claimed. What is listed but neither
    // active nor valid has not begun yet.
    const auto state = [&]() -> std::string {
        const auto listed = Service<ActivityService>().GetEventsActivityInfos();
        if (listed.empty()) return "none";
        if (listed[0]->IsActive()) return Service<ActivityService>().IsHasNewActivityEventsRedDot() ? "new" : "running";
        return listed[0]->IsValid() ? "claim" : "announced";
    };
    // One entry for each day. From the sixth on the list begins again, which is the second round
    // of the same event.
    for (const std::string expected : {"none", "announced", "new", "claim", "none", "none", "announced", "new"}) {
        EXPECT_EQ(state(), expected);
        Server([&](sandbox::Player& player) {
            // The comparison with a bool expects one running activity on the open day and none on
            // the others, so client and server must agree about the day.
            EXPECT_EQ(sandbox::RunningActivities(player, protocol::AtPointsGacha).size(), expected == "new");
        });
        if (expected == "new") {
            // Reading the event removes its red dot, and the reset afterwards brings it back, so
            // that the check leaves no trace for the second round.
            Service<ActivityService>().ReadActivityEventRedDotSerialization(16001);
            EXPECT_EQ(state(), "running");
            Service<ActivityService>().ResetActivityEventRedDot(16001);
        }
        Do("pass 1 day \n wait 2");
        Service<ActivityService>().SendReloadActivityDataReqMsg();  // as on each return to the port
        Settle();
    }
    // Two rounds have begun, but only the first has ended, and the reloads must not report it
    // again.
    EXPECT_EQ(expiries, 1);
}

TEST_F(ActivityTest, AnEventWithPointsIsListedInsteadOfOthersOfItsType) {
    protocol::PointsActivityListConfig events;
    for (const int id : {16001, 16002, 16003}) {
        auto& event = *events.add_list();
        event.set_activity_id(id);
        // Each event has a single reward at 10 points.
        event.add_datas()->set_point(10);
    }
    Describe("AtPointsGacha", events);
    PlanAndEnter("16001,AtPointsGacha\n16002,AtPointsGacha\n16003,AtPointsGacha");
    // Nobody has points yet, so the order alone decides, and the last of the three is listed.
    EXPECT_EQ(Service<ActivityService>().GetEventsActivityInfos().at(0)->Id(), 16003);
    EXPECT_FALSE(Service<ActivityService>().IsHasActivityEventsRewardReceive());

    protocol::UpdatePointsActivityNtfMsg points;
    // Two events receive exactly the 10 points for their reward. The id 999 belongs to no
    // activity, and the client has to get over it.
    for (const int id : {16002, 16003, 999}) {
        auto& info = *points.add_infos();
        info.set_activity_id(id);
        info.mutable_activity_points_detail()->set_total_get_points(10);
    }
    Tell(points);
    EXPECT_EQ(Service<ActivityService>().GetEventsActivityInfos().at(0)->Id(), 16002);
    // The server's answer repeats the id and the points of the request. The plus sign turns the
    // lambda into a plain function pointer, so it cannot capture anything.
    Handle(+[](sandbox::Player&, const protocol::TakePointsActivityRewardReqMsg& request,
               protocol::TakePointsActivityRewardAckMsg& answer) {
        answer.set_activity_id(request.activity_id());
        answer.set_points(request.points());
    });
    // The refusal applies to the first request only. The reward must remain after it and disappear
    // after the second, which the server accepts.
    sandbox.RefuseNext("TakePointsActivityReward");
    for (const bool isLeft : {true, false}) {
        Finish(Service<ActivityService>().SendTakePointsActivityRewardAckMsg(16002, 10));
        EXPECT_EQ(Service<ActivityService>().IsHasActivityEventsRewardReceive(), isLeft);
    }
}

TEST_F(ActivityTest, RechargeProgressShowsThePreviousAndNextGrade) {
    protocol::AccumulatedRechargeActivityInfoConfigs configs;
    // This one comes first and has no grades, so its progress must be shown as zeros and not fail.
    configs.add_list()->set_activity_id(28001);  // without grades
    for (const int id : {27001, 29001}) {
        auto& config = *configs.add_list();
        config.set_activity_id(id);
        for (const int amount : {100, 300, 600}) config.add_grade_data()->set_recharge_amount(amount);
    }
    for (const char* type : {"AtNewPlayerPersistRecharge", "AtPersistRecharge", "AtDailyPersistRecharge"})
        Describe(type, configs);
    PlanAndEnter("28001,AtNewPlayerPersistRecharge\n27001,AtPersistRecharge\n29001,AtDailyPersistRecharge");
    const auto points = [] {
        const auto [previous, current, next] = Service<ActivityService>().GetAccumulatedRechargeActivityPoint();
        return fmt::format("{} {} {}", previous, current, next);
    };
    EXPECT_EQ(points(), "0 0 0");

    // Marked as expired, the activity gives way to the next kind of recharge, so one login serves
    // for all three.
    Service<ActivityService>().GetActivityInfo(28001)->isExpired = true;
    // The grades are 100, 300 and 600. A total of exactly 300 has reached its grade, so 300 is the
    // previous and 600 the next. Beyond the last grade, at 700, the display stays with 300 and
    // 600.
    for (const auto& [total, expected] : {std::pair(0, "0 0 100"), {300, "300 300 600"}, {700, "300 700 600"}}) {
        BodyOf(27001).mutable_persist_recharge_detail()->set_total_value(total);
        EXPECT_EQ(points(), expected);
    }

    Service<ActivityService>().GetActivityInfo(27001)->isExpired = true;
    // Exactly 24 hours earlier always falls on an earlier day, whatever the time at which the test
    // runs.
    const uint32_t today = sandbox::NowInSeconds(), yesterday = today - 86'400;
    auto& daily = *BodyOf(29001).mutable_daily_persist_recharge_detail();
    daily.set_total_value(150);
    // In the daily kind the number of days selects the grade. With one day reached today, the goal
    // is still 100 and the total of 150 is shown. If it was reached yesterday, the second grade of
    // 300 is next and the total starts at 0. Nine days are more than there are grades, so the last
    // one, 600, remains and the total is kept.
    for (const auto& [days, last, expected] :
         {std::tuple(1, today, "0 150 100"), {1, yesterday, "0 0 300"}, {9, yesterday, "0 150 600"}}) {
        daily.set_can_take_award_days(days);
        daily.set_last_reach_time(last);
        daily.set_last_recharge_time(last);
        EXPECT_EQ(points(), expected);
    }
}

TEST_F(ActivityTest, OffersTheBundleWithTheBestDiscountThatCanBeBought) {
    protocol::RechargeBundleShopActivityConfigs bundles;
    // The columns are the id, the item, the discount and the product in the store, where 0 means
    // none.
    for (const auto& [id, item, discount, product] :
         {std::tuple(7001, 1, 20, 0), {7002, 1, 20, 0}, {7003, 1, 50, 9}, {7004, 2, 90, 0}}) {
        auto& bundle = *bundles.add_list();
        bundle.set_activity_id(id);
        bundle.set_shop_type(protocol::RstLimitTimeScale);
        bundle.set_discount_num(discount);
        bundle.set_iap_id(product);
        bundle.add_goods()->set_goods_id(item);
    }
    Describe("AtRechargeBundleShop", bundles);
    PlanAndEnter(
        "7001,AtRechargeBundleShop\n7002,AtRechargeBundleShop\n7003,AtRechargeBundleShop\n7004,AtRechargeBundleShop");
    // Without a wanted item the highest discount of all wins, which is 90. For gold only the
    // bundles with item 1 are compared, and 50 is the best of these.
    EXPECT_EQ(Service<ActivityService>().TryFindMostSuitableActivity(0).activityId, 7004);
    EXPECT_EQ(Service<ActivityService>().TryFindMostSuitableActivity(protocol::ItemSubGold).activityId, 7003);
    // Bundle 7003 has a product of the store and drops out when purchases are disabled. The other
    // two with gold both have a discount of 20, and the first of them is taken.
    BackstageDataManager::Instance().GetData<RechargeBackstageData>().SetPurchaseEnable(false);
    EXPECT_EQ(Service<ActivityService>().TryFindMostSuitableActivity(protocol::ItemSubGold).activityId, 7001);
    // No bundle contains this item, so the answer names a shop instead of an activity.
    EXPECT_EQ(Service<ActivityService>().TryFindMostSuitableActivity(protocol::ItemSubGoldPaid).shopType,
              protocol::RstBank);
}

TEST_F(ActivityTest, ShipRoadPointsOfABatchAreShownAsOneSum) {
    protocol::ShipRoadActivityInfoConfigs roads;
    roads.add_list()->set_activity_id(26001);
    roads.mutable_list(0)->set_need_point_id(2);
    Describe("AtShipRoad", roads);
    PlanAndEnter("26001,AtShipRoad");
    // Sends points for the ship road as the server does, each time in a message of its own, so
    // that adding them up is left to the client.
    const auto win = [&](int points, protocol::ActivityShipRoadAwadPointSrcType source) {
        protocol::UpdateShipRoadActivityPointsNtfMsg notice;
        auto& info = *notice.add_infos();
        info.set_activity_id(26001);
        info.set_add_points(points);
        info.set_src_type(source);
        Tell(notice);
    };
    // These points arrive before the batch begins and must not be part of its sum.
    win(100, protocol::AsraptSrcNormal);
    Tell(protocol::UpdateShipRoadActivityPointsBeginNtfMsg());
    win(30, protocol::AsraptSrcNormal);
    // Points from a battle are left out of the sum even within the batch.
    win(200, protocol::AsraptSrcBattle);
    win(7, protocol::AsraptSrcNormal);
    // The end of the batch makes the client show the sum, 30 + 7 = 37. Any of the other points
    // would change this number.
    sandbox.Do([&] { sandbox.FindPlayer(kPlayer)->Send(protocol::UpdateShipRoadActivityPointsEndNtfMsg()); });
    Do("see \"37\"");
}

TEST_F(ActivityTest, StoryHasItsConfiguredNumberOfLines) {
    protocol::ShipRoadActivityInfoConfigs roads;
    auto& road = *roads.add_list();
    road.set_activity_id(26001);
    road.set_story_bg("Assets/InnerResources/Textures/ShipRoad/Story_[3]");
    road.add_story_text_num(1);  // only of the first picture
    Describe("AtShipRoad", roads);
    PlanAndEnter("26001,AtShipRoad");
    Show<UIShipRoadStoryWindow>(26001);
    // The second tap is made only if the picture is still there, so the window may close after one
    // tap or after two. It must be gone at the end.
    Do("see Story_Main_New \n tap Story_Main_New/Picture \n tap Story_Main_New/Picture if there \n see no "
       "Story_Main_New");
}

TEST_F(ActivityTest, ABattlePassPurchaseArrivesWithoutAnOpenWindow) {
    protocol::BattlePassActivityInfoConfigs passes;
    passes.add_list()->set_activity_id(2001);
    // The pass has two levels, reached at 50 and at 100 points.
    for (const uint32_t points : {50u, 100u}) passes.mutable_list(0)->add_reward_data()->set_need_score_num(points);
    Describe("AtBattlepass", passes);
    PlanAndEnter("2001,AtBattlepass");
    EXPECT_FALSE(Service<BattlePassService>().IsExistBattlePassRewardNotReceive());

    protocol::RechargeSuccessNtfMsg notice;
    // The entrance and the id tell the client what was paid for. No window of the pass is open, so
    // the service alone has to apply the purchase.
    notice.mutable_recharge()->set_entrance(protocol::ReBattlepassNormal);
    notice.mutable_recharge()->set_entrance_cfg_id(2001);
    notice.mutable_activity_battle_pass_detail()->mutable_point_detail()->set_points(50);
    ExpectError("Cannot Find Pending Product");  // not bought in this device's store
    Tell(notice);
    const BattlePassActivityModel& pass = *Service<BattlePassService>().GetBattlePassModel(2001);
    EXPECT_TRUE(pass.hasPaid);
    // The 50 points that come with the purchase reach the first level exactly, and the second
    // needs 100.
    EXPECT_EQ(pass.CurrentProgress().level, 1);
    EXPECT_TRUE(Service<BattlePassService>().IsExistBattlePassRewardNotReceive());  // of the level just reached
}

TEST_F(ActivityTest, WindowsForDueRewardsAndBulletinsAreQueuedOnce) {
    protocol::BulletinConfigs bulletins;
    // The columns are the id, the bulletin type, the pop type and whether it pops. Of the two with
    // pop type 1 only 8001 is queued, because 8002 does not pop. With pop type 3 bulletin 8003 is
    // queued without that mark, and 8004, which is of another type, is not queued in spite of it.
    for (const auto& [id, type, popType, pops] :
         {std::tuple(8001, 3, 1, 1), {8002, 3, 1, 0}, {8003, 3, 3, 0}, {8004, 1, 2, 1}}) {
        auto& bulletin = *bulletins.add_list();
        bulletin.set_activity_id(id);
        bulletin.set_bulletin_type(type);
        bulletin.set_pop_type(popType);
        bulletin.set_bulletin_pop(pops);
    }
    Describe("AtBulletin", bulletins);
    protocol::LoginRewardActivityConfigs week;
    week.add_list()->set_activity_id(1001);
    week.mutable_list(0)->add_rewards()->set_day(4);
    Describe("AtLogin", week);
    protocol::GoldCardEventList cards;
    cards.add_list()->set_activity_id(44001);
    Describe("AtGoldCard", cards);
    // The plan already contains 8005, although no bulletin describes it yet.
    PlanAndEnter(
        "8001,AtBulletin\n8002,AtBulletin\n8003,AtBulletin\n8004,AtBulletin\n1001,AtLogin,1001,player,0,0,,30\n"
        "44001,AtGoldCard\n8005,AtBulletin,,,0,0,1,1,1");
    EXPECT_EQ(Queued(), "16:8001 16:8003 ");

    // Day 3 and the card's reward are marked as taken just now, so nothing is due today. After the
    // next day both are due: day 4 of the login rewards and the next reward of the card, which is
    // valid for 30 days.
    Server([](sandbox::Player& player) {
        const uint32_t now = sandbox::NowInSeconds();
        auto& login = *sandbox::ActivityOrRefuse(player, 1001).mutable_activity_body()->mutable_login_detail();
        login.set_last_taked_day(3);
        login.set_last_taked_award_time(now);
        auto& card = *sandbox::ActivityOrRefuse(player, 44001).mutable_activity_body()->mutable_activity_gold_card();
        card.set_buy_time(now);
        card.set_last_taked_day_award_time(now);
        card.set_expired_time(now + 30 * 86'400);
    });
    // Held across the reload below. The service must update this object and not replace it, or a
    // window that keeps such a reference would lose its activity.
    const Ref<ActivityInfo> card = Service<ActivityService>().GetActivityInfo(44001);
    bulletins.add_list()->set_activity_id(8005);  // another version
    // Describing the type again replaces its configuration while the game is running, so the
    // client meets a changed list at the next reload.
    Describe("AtBulletin", bulletins);
    Do("pass 1 day \n wait 2");
    Service<ActivityService>().SendReloadActivityDataReqMsg();
    Settle();
    // The two due rewards have joined the queue. The bulletins are still there once each, although
    // the list was loaded a second time.
    EXPECT_EQ(Queued(), "3:0 5:0 16:8001 16:8003 ");
    EXPECT_TRUE(card && card->Body().activity_gold_card().buy_time() > 0);  // a window that shows it can continue
}

TEST_F(ActivityTest, ARepeatedBundleCanBeBoughtAgain) {
    protocol::RechargeBundleShopActivityConfigs bundles;
    bundles.add_list()->set_activity_id(7001);
    // The bundle contains another one with an id of its own. Purchases are recorded for each id,
    // so a new round has to reset both.
    bundles.mutable_list(0)->add_sub_bundle()->set_id(7101);
    Describe("AtRechargeBundleShop", bundles);
    PlanAndEnter("7001,AtRechargeBundleShop,,,,0,,3,3");
    // Records a purchase directly in the service, for the bundle and the one inside it, without a
    // store or a server.
    const auto buy = [] {
        protocol::RechargeBundleItemInfo bought;
        bought.set_bought_times(1);
        for (const int id : {7001, 7101}) {
            bought.set_bundle_item_id(id);
            Service<RechargeService>().UpdateRechargeBundleItemInfo(bought);
        }
    };
    const auto expectBought = [](uint32_t times) {
        for (const int id : {7001, 7101})
            EXPECT_EQ(Service<RechargeService>().GetRechargeBundleItemInfo(id)->bought_times(), times);
    };
    buy();
    // Stops shortly before the end and then waits beyond it, so the change of rounds happens while
    // the game runs. The client has to notice it without a new login.
    Do("pass until activity 7001 has 2 seconds left \n wait 5");
    expectBought(0);

    // An activity that is only extended stays the same. A newer list may also bring the next round.
    buy();
    protocol::UpdateActivityNtfMsg longer;
    protocol::ActivityInfo& bundle = *longer.add_activitys();
    bundle = Service<ActivityService>().GetActivityInfo(7001)->record;
    // Only the end moves, by an hour. The start stays the same, so this is still the same round
    // and the purchase remains.
    bundle.mutable_activity_head()->set_end_time(bundle.activity_head().end_time() + 3600);
    Tell(longer);
    expectBought(1);
    // A later start marks another round. This one begins where the extended round ends, so the
    // purchase is forgotten.
    bundle.mutable_activity_head()->set_start_time(bundle.activity_head().end_time());
    protocol::ReloadActivityDataAckMsg list;
    *list.mutable_activity_assets()->add_activity_infos() = bundle;
    Tell(list);
    expectBought(0);
}

TEST_F(ActivityTest, BoughtBundleStaysActiveAfterDelisting) {
    protocol::RechargeBundleShopActivityConfigs bundles;
    auto& bundle = *bundles.add_list();
    bundle.set_activity_id(30);
    bundle.set_bundle_type(protocol::BundleTypeSacredDaily);
    for (const int day : {1, 2}) bundle.add_sacred_dailys()->set_progress(day);
    // The full configuration of the activity goes into a file of its own, which the regular list
    // does not contain.
    protocol::ActivityConfigData begun;
    begun.add_activity_infos()->set_id(30);
    begun.mutable_activity_infos(0)->set_type(protocol::AtRechargeBundleShop);
    begun.add_data()->set_field_idx(protocol::AtRechargeBundleShop);
    begun.mutable_data(0)->set_data(bundles.SerializeAsString());
    sandbox.dataHost.PublishFile("progress_activity_30_a.data", begun.SerializeAsString());
    // The list holds just the id and the digest. Together they form the name of the file above,
    // with 30 and "a", and both must match for the client to find it.
    protocol::ActivityConfigData all;
    all.add_progress_activity_digests()->set_activity_id(30);
    all.mutable_progress_activity_digests(0)->set_md5("a");
    sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "2", all);
    // The purchase must be in the player's data before the login. One of two days is taken, so a
    // reward is left. The activity has no times, so only this purchase can keep it active.
    sandbox.Do([&] {
        protocol::PlayerAssets& assets = sandbox.FindPlayer("admiral")->Assets();
        assets.mutable_activity_infos()->add_activity_infos()->mutable_activity_head()->set_activity_id(30);
        auto& bought = *assets.mutable_recharge_bundle_info()->add_bundle_item_infos();
        bought.set_bundle_item_id(30);
        bought.set_bought_times(1);
        bought.mutable_sacred_daily_detail_info()->set_last_taked_progress(1);
    });

    const auto check = [&] {
        Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    };
    const auto isActive = [] { return Service<ActivityService>().GetActivityInfo(30)->isRechargeShopBundleActive; };
    // The list has to be loaded before the login, because it tells the client which file to fetch
    // for the bought bundle.
    check();
    EnterGame("admiral");
    // The file is fetched separately, so the bundle becomes active only some time after the login.
    EXPECT_TRUE(RunUntil(isActive));

    // A newer list, which does not contain it either, arrives during the game.
    Handle(+[](sandbox::Player& player, const protocol::ReloadActivityDataReqMsg&,
               protocol::ReloadActivityDataAckMsg& answer) {
        answer.set_ver(3);
        *answer.mutable_activity_assets() = player.Assets().activity_infos();
    });
    // The new version has the same content as before, so the bundle is again missing from the list
    // itself.
    sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "3", all);
    check();
    Service<ActivityService>().SendReloadActivityDataReqMsg();
    Settle();
    // With the new list the configuration of the bundle is gone, although the server still sends
    // the purchase. Loading the unlisted activities again restores it.
    EXPECT_FALSE(isActive());
    Finish(LoadUnlistedActivities(Service<ActivityService>()));
    EXPECT_TRUE(isActive());
}

TEST_F(ActivityTest, ANewActivityListIsLoadedWhenTheServerAnnouncesIt) {
    // Loads the list that is current at this point, so that the later version 3 can only come from
    // the announcement.
    Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    Enter();
    Handle(+[](sandbox::Player&, const protocol::ReloadActivityDataReqMsg&,
               protocol::ReloadActivityDataAckMsg& answer) { answer.set_ver(3); });
    // The list must be available before the notice is sent, since the client starts to load it as
    // soon as it hears of the version.
    sandbox.dataHost.Publish("activity_ver", "activity_list_{}.data", "3", protocol::ActivityConfigData());
    protocol::UpdateActivityVerNtfMsg notice;
    notice.set_ver(3);
    Tell(notice);
    EXPECT_TRUE(
        RunUntil([] { return BackstageDataManager::Instance().GetData<ActivityBackstageData>().Version() == "3"; }));
}

TEST_F(ActivityTest, SuperRaidRateNeedsSelectionAndAWonLevel) {
    protocol::SuperRaidActivityConfigs configs;
    // Both raids triple the reward and differ in the level group they belong to.
    for (const int group : {1, 2}) {
        auto& config = *configs.add_list();
        config.set_activity_id(31000 + group);
        config.set_type(protocol::AsrstSpecialAction);
        config.set_level_info_id(group);
        config.set_rate(3);
    }
    Describe("AtSuperRaid", configs);
    PlanAndEnter("31001,AtSuperRaid,,,,1,5,5\n31002,AtSuperRaid,,,,1,3,3");
    auto& raids = Service<SuperRaidService>();
    protocol::SpecialActionLvStatisticsInfo lost, won;
    // A best time is what marks a level as won; the other record keeps the default of 0.
    won.set_best_time_sec(60);
    EXPECT_EQ(SuperRaidService::GetOneSuperRaidActivity(protocol::AsrstSpecialAction).activity->Id(), 31002);

    raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, 2);
    // The choice applies to the raid of group 2 set just before. It gives the rate of 3 for a won
    // level, while a level that is not won yet keeps the rate of 1.
    raids.SetSelected(true);
    EXPECT_EQ(raids.GetActualRate(&won), 3u);
    EXPECT_EQ(raids.GetActualRate(&lost), 1u);
    // The raid of group 1 is open as well, but the player has not selected it, so even a won level
    // counts once.
    raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, 1);
    EXPECT_TRUE(raids.IsSuperRaidActivityOpen());
    EXPECT_EQ(raids.GetActualRate(&won), 1u);

    Do("pass 1 day \n wait 2");
    // Returning to group 2 a day later does not bring the earlier selection back, so the rate is 1
    // again.
    raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, 2);
    EXPECT_FALSE(raids.Selection());
    EXPECT_EQ(raids.Rate(), 1u);
}

TEST_F(ActivityTest, HiddenNewPlayerTasksAreNotClaimable) {
    PlanAndEnter("35001,AtNewPlayerTask,,player,,0,,14,");
    // Each task is reported as finished, so the only difference between the calls is whether its
    // reward has been taken.
    const auto tell = [this](uint32_t taskId, bool isAwarded) {
        protocol::UpdateActivityTaskNtfMsg notice;
        notice.set_daily_or_weeks(protocol::AtdtTaskDwtNewPlayerTask);
        auto& task = *notice.add_task_infos();
        task.mutable_task_base()->set_task_id(taskId);
        task.set_is_finished(true);
        task.set_is_awarded(isAwarded);
        Tell(notice);
    };
    // Task 502 is finished and its reward is not taken, but it stays hidden while 501 is open, and
    // a hidden task must not raise a hint.
    tell(502, false);
    EXPECT_FALSE(Service<WelfareService>().HasClaimableTask());
    // Once the reward of 501 is taken, 502 appears and can be claimed, without another message
    // about it.
    tell(501, true);
    EXPECT_TRUE(Service<WelfareService>().HasClaimableTask());
}
