// The summaries of ship ratings. content/scripts/hangar_index.txt tests the window.
#include "framework/time_manager.h"
#include "protocol/ship/ship_rating.pb.h"
#include "services/hangar/ship_rate_service.h"
#include "services/owner_test.h"

namespace {

using ShipRateTest = OwnerTest;

// Counts the requests that reach the server's handler, which is how the test tells a summary kept
// by the client from one that was asked for again. The counter outlives a test, so a test that
// uses it has to reset it first.
int sSummariesAsked = 0;

// Modes 1 and 5 have no ratings.
void TellFewRatings(sandbox::Player&, const protocol::ShipRateInfoReqMsg& request,
                    protocol::ShipRateInfoAckMsg& answer) {
    ++sSummariesAsked;
    answer.mutable_rate_db_info()->set_ship_cfg_id(request.ship_cfg_id());
    // The second number is a sum of scores and the third the number of ratings: mode 4 averages 7
    // / 2 = 3.5, mode 3 averages 99 / 25 = 3.96 and mode 2 averages 8 / 2 = 4.
    for (const auto& [mode, sum, times] : {std::tuple(4, 7, 2), {3, 99, 25}, {2, 8, 2}}) {
        auto& rate = *answer.mutable_rate_db_info()->add_rates();
        rate.set_sys(mode);
        rate.set_rate(sum);
        rate.set_times(times);
    }
}

TEST_F(ShipRateTest, ASummaryIsSortedAndServesForHalfAMinute) {
    sSummariesAsked = 0;
    Handle(TellFewRatings);
    Enter();
    auto& ratings = Service<ShipRateService>();
    int told = 0;
    ratings.OnShipRateInfoAck.Add(&listener, [&](const ShipRateInfo*) { ++told; });
    // The waits add up, so the requests come 0, 20 and 30 seconds after the first one. The third
    // finds the summary too old and reaches the server; the fourth does so without any wait
    // because it is forced.
    for (const auto& [seconds, force, asked] :
         {std::tuple(0, false, 1), {20, false, 1}, {10, false, 2}, {0, true, 3}}) {
        Do(fmt::format("wait {}", seconds));
        ratings.SendShipRateInfoReqMsg(103, force);
        Settle();
        EXPECT_EQ(sSummariesAsked, asked);
    }
    // Listeners are told about all four requests, including the second one, which the server never
    // saw.
    EXPECT_EQ(told, 4);

    std::string shown;
    for (const RateInfo& mode : ratings.GetShipRateInfo(103)->RateInfos)
        shown += fmt::format("{}={} ", mode.SysIndex, mode.AverageRateStr());
    // Mode 3 is shown rounded and stands before mode 2, although 3.96 is less than 4, so the order
    // does not follow the exact averages. The modes without ratings are added at the end with 0.
    EXPECT_EQ(shown, "3=4 2=4 4=3.5 1=0 5=0 ");
    // The expected total is the 25 ratings of mode 3, not the sum 2 + 25 + 2 = 29.
    EXPECT_EQ(ratings.GetShipRateInfo(103)->TotalRateNum, 25);
}

TEST_F(ShipRateTest, AShipCanBeRatedOnceADay) {
    EnterWithShips({Ship(1, 103, 5)});
    auto& ratings = Service<ShipRateService>();
    const auto rate = [&](int kind, int score) {
        return Finish(ratings.SendRateShipReqMsg(kind, {{.SysIndex = 2, .SelfRate = score}}))->ret();
    };
    // Nothing waits for this answer directly. The two refused ratings below give it time to arrive
    // before the summary is dereferenced.
    ratings.SendShipRateInfoReqMsg(103, true);
    EXPECT_EQ(rate(105, 4), protocol::RcShipNotFound);
    EXPECT_EQ(rate(103, 6), protocol::RcErr);
    const ShipRateInfo& summary = *ratings.GetShipRateInfo(103);
    const int before = summary.RateInfos[1].RateTimes;
    EXPECT_FALSE(summary.IsAlreadyRateToday());
    EXPECT_EQ(rate(103, 4), protocol::RcOk);

    // The day for ratings starts at five o'clock.
    Do(fmt::format("pass {} minutes", TimeManager::Instance().GetTodayLeftSec(5 * 3600) / 60 - 2));
    // The division drops part of a minute, so this is two to three minutes before the new day. The
    // four minutes passed next therefore end one to two minutes after it.
    EXPECT_TRUE(summary.IsAlreadyRateToday());
    EXPECT_EQ(rate(103, 1), protocol::RcAlready);
    Do("pass 4 minutes");
    EXPECT_FALSE(summary.IsAlreadyRateToday());
    EXPECT_EQ(rate(103, 2), protocol::RcOk);

    ratings.SendShipRateInfoReqMsg(103, true);
    Settle();
    // The reference taken before the forced request is still used here, so a refresh has to update
    // the summary in place.
    EXPECT_EQ(summary.RateInfos[1].SelfRate, 2);
    EXPECT_EQ(summary.RateInfos[1].RateTimes, before + 1);  // the new score has replaced the player's old one
}

}  // namespace
