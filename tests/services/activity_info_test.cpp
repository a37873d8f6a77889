/*
 * Checks how an ActivityInfo judges its state from its start, close and end times, from its
 * published type and from a bundle the player has bought. The tests build records with times
 * relative to now and ask them directly, without a server. Publish puts the type and the bundles
 * into the shared BackstageDataManager, where an activity looks them up by its id. Because that
 * manager is a singleton, the fixture destroys it after each test.
 */
#include "services/activities/activity_info.h"

#include <gtest/gtest.h>

#include "framework/time_manager.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/shop/recharge.pb.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"

namespace {

constexpr int kYear = 365 * 86400;

struct ActivityInfoTest : testing::Test {
    ~ActivityInfoTest() override { DestroySingletons(); }

    // The times are in seconds from now. At 0, an activity has already begun or ended.
    ActivityInfo Activity(int64_t start, int64_t close, int64_t end, int id = 0) const {
        ActivityInfo activity;
        activity.record.mutable_activity_head()->set_activity_id(id);
        activity.record.mutable_activity_head()->set_start_time(now + start);
        activity.record.mutable_activity_head()->set_close_time(now + close);
        activity.record.mutable_activity_head()->set_end_time(now + end);
        return activity;
    }

    // Publishes a configuration as the operators do. Bundles are those of the type.
    static void Publish(int id, protocol::ActivityType type,
                        const protocol::RechargeBundleShopActivityConfigs& bundles = {}) {
        // The id is tied to a type in one list, and the bundles are stored as bytes in another
        // under the number of that type. Later calls add to what is there, so a test can publish
        // several activities in turn.
        protocol::ActivityConfigData config;
        config.add_activity_infos()->set_id(id);
        config.mutable_activity_infos(0)->set_type(type);
        config.add_data()->set_field_idx(type);
        config.mutable_data(0)->set_data(bundles.SerializeAsString());
        BackstageDataManager::Instance().GetData<ActivityBackstageData>().AddActivityConfigData(config);
    }

    // Read once per test, so all offsets refer to the same moment. The clock may move on during
    // the test, hence the tolerance of 2 seconds for the times left.
    const int64_t now = TimeManager::Instance().ServerSecondUtcTimestamp();
};

TEST_F(ActivityInfoTest, AnActivityIsActiveUntilItsCloseAndValidUntilItsEnd) {
    // Close and end are judged separately. In the last case the end has passed but the close has
    // not: the activity still counts as active, yet it is expired and no longer valid.
    struct {
        int start, close, end;
        bool valid, active, closed, closeNotEnd, expired;
    } const cases[] = {
        {100, 200, 300, false, false, false, false, false},  // announced
        {0, 200, 300, true, true, false, false, false},      // running
        {-50, 0, 300, true, false, true, true, false},       // closed: rewards can still be taken
        {-50, -20, 0, false, false, true, false, true},      // over
        {-50, 200, 0, false, true, true, false, true},
    };
    for (const auto& each : cases) {
        ActivityInfo activity = Activity(each.start, each.close, each.end);
        // The flag isExpired is not calculated when it is read; this call sets it.
        activity.CheckExpired();
        SCOPED_TRACE(testing::Message() << each.start << " " << each.close << " " << each.end);
        EXPECT_EQ(activity.IsValid(), each.valid);
        EXPECT_EQ(activity.IsActive(), each.active);
        EXPECT_EQ(activity.IsClosedOrEnd(), each.closed);
        EXPECT_EQ(activity.IsCloseNotEnd(), each.closeNotEnd);
        EXPECT_EQ(activity.isExpired, each.expired);
        // A triggered bundle is stricter than IsActive, because a passed end also stops it, as in
        // the last case.
        EXPECT_EQ(activity.IsTriggerRechargeBundleActive(), each.active && !each.closed);
        // The flag overrides the times in every case, even for an activity that is over or has not
        // begun.
        activity.isRechargeShopBundleActive = true;  // continues for this player
        EXPECT_TRUE(activity.IsValid() && activity.IsActive() && activity.IsTriggerRechargeBundleActive());
        EXPECT_FALSE(activity.IsCloseNotEnd());
    }
}

TEST_F(ActivityInfoTest, TimeLeft) {
    const ActivityInfo activity = Activity(-100, -50, 1000);
    EXPECT_NEAR(activity.EndLeftTime(), 1000, 2);
    EXPECT_NEAR(activity.CloseLeftTime(), -50, 2);
    // The close was 50 seconds ago, and the smaller of the two times is shown as 0 instead of a
    // negative number. Below, the end after 300 seconds comes before the close after 500.
    EXPECT_EQ(activity.MinLeftTime(), 0);
    EXPECT_NEAR(Activity(-100, 500, 300).MinLeftTime(), 300, 2);
}

TEST_F(ActivityInfoTest, LongTermIsMoreThanAYear) {
    // Exactly a year is not yet long; one second more is.
    EXPECT_FALSE(Activity(0, 5, kYear).IsLongTerm());
    EXPECT_TRUE(Activity(0, 5, kYear + 1).IsLongTerm());
    // Here the close counts too: an activity that closes after 5 seconds is not long, however late
    // its end. An offset of -now makes the close time 0, which means none.
    EXPECT_FALSE(Activity(0, 5, kYear + 1).IsLongTimeActivity());
    EXPECT_TRUE(Activity(0, -now, kYear + 1).IsLongTimeActivity());  // without a close it runs to its end
}

TEST_F(ActivityInfoTest, ThePublishedTypeOfABundleDecidesWhenItEnds) {
    // These are created before anything is published. They report their new types afterwards
    // without being changed, so the type is looked up at each call and not stored.
    const ActivityInfo triggered = Activity(-50, 200, 0, 3), combo = Activity(-50, 0, 300, 4),
                       comboPack = Activity(-50, 0, 300, 5);
    EXPECT_EQ(triggered.GetActivityType(), protocol::AtNone);
    EXPECT_TRUE(triggered.IsActive());
    EXPECT_FALSE(combo.IsActive());

    protocol::RechargeBundleShopActivityConfigs combos;
    combos.add_list()->set_activity_id(4);
    combos.add_list()->set_activity_id(5);
    // The two combos have the same times and differ in this value. The one without it runs to its
    // end, while the one with 60 seconds stays inactive after its close.
    combos.mutable_list(1)->set_triggerpack_last_time(60);
    Publish(3, protocol::AtClientTriggerRechargeBundleShop);
    Publish(4, protocol::AtRechargeComboBundle, combos);
    Publish(5, protocol::AtRechargeComboBundle);
    EXPECT_EQ(triggered.GetActivityType(), protocol::AtClientTriggerRechargeBundleShop);
    EXPECT_FALSE(triggered.IsActive());  // until the earlier of its close and its end
    EXPECT_TRUE(combo.IsActive());       // until its end
    EXPECT_FALSE(comboPack.IsActive());
}

TEST_F(ActivityInfoTest, ABoughtBundleStaysActiveUntilAllIsTaken) {
    protocol::RechargeBundleShopActivityConfig daily, level;
    daily.set_bundle_type(protocol::BundleTypeSacredDaily);
    // The days are out of order on purpose: the highest, 3, decides whether all is taken, and not
    // the last in the list.
    for (int day : {1, 3, 2}) daily.add_sacred_dailys()->set_progress(day);
    level.set_bundle_type(protocol::BundleTypeSacredLevel);
    for (int i = 0; i < 3; ++i) level.add_sacred_levels();

    Publish(1, protocol::AtRechargeBundleShop);
    Publish(2, protocol::AtLogin);
    ActivityInfo activity = Activity(-50, -20, 0, 1);
    protocol::RechargeBundleItemInfo bought;
    // Generic pointers let one lambda serve all calls, but a plain nullptr has no type to deduce,
    // hence the cast further below.
    const auto isActive = [&](const auto* item, const auto* bundle) {
        activity.UpdateRechargeBundleShopInfo(item, bundle);
        return activity.isRechargeShopBundleActive;
    };
    // Day 2 of 3 is taken, so something is left. It still does not count before the bundle is
    // bought.
    bought.mutable_sacred_daily_detail_info()->set_last_taked_progress(2);
    EXPECT_FALSE(isActive(&bought, &daily));  // listed, but not bought
    bought.set_bought_times(1);
    EXPECT_TRUE(isActive(&bought, &daily));
    bought.mutable_sacred_daily_detail_info()->set_last_taked_progress(3);
    EXPECT_FALSE(isActive(&bought, &daily));
    // One of three levels is taken, so two are left. The daily progress, which is complete by now,
    // plays no part for this bundle type.
    bought.mutable_sacred_level_detail_info()->add_last_taked_progresses(10);
    EXPECT_TRUE(isActive(&bought, &level));

    EXPECT_FALSE(isActive(static_cast<protocol::RechargeBundleItemInfo*>(nullptr), &level));
    // This type is not kept active by a purchase, although the levels are still in the
    // configuration.
    level.set_bundle_type(protocol::BundleTypeComboRoot);
    EXPECT_FALSE(isActive(&bought, &level));

    level.set_bundle_type(protocol::BundleTypeSacredLevel);
    // Activity 2 was published as AtLogin, so the same purchase and the same levels have no
    // effect.
    activity = Activity(-50, -20, 0, 2);
    EXPECT_FALSE(isActive(&bought, &level));  // no bundle at all
}

TEST_F(ActivityInfoTest, OnlyPointsEarnedTodayCount) {
    protocol::ActivityPointsDetail points;
    points.set_daily_get_points(30);
    // The time of the last points is not set yet, so the 30 points do not belong to today.
    EXPECT_EQ(GetTodayPoint(points), 0);
    points.set_last_get_points_time(now);
    EXPECT_EQ(GetTodayPoint(points), 30);
    points.set_last_get_points_time(now - 86400);
    EXPECT_EQ(GetTodayPoint(points), 0);
}

}  // namespace
