// Events on the server: which points count, daily limits, and rewards that are given once.
#include "config/crews_info_raw.h"
#include "config/ship_info_raw.h"
#include "engine/device_date.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/activity/battle_pass.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/mail/mail.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/features/activities/event_points.h"
#include "sandbox/features/battle.h"
#include "sandbox/handlers.h"
#include "sandbox/sandbox_test.h"

namespace {

using namespace std::chrono_literals;
using protocol::RetCode;

struct Events : SandboxTest {
    static constexpr int kDrills = 18001, kRoad = 26001, kNationMonth = 42001, kPass = 2001;
    static constexpr int kLanterns = 7300, kStamps = 63;

    protocol::ActivityBody& Body(int activityId) {
        return *sandbox::ActivityOrRefuse(Player(), activityId).mutable_activity_body();
    }
    void Earn(protocol::ActivityShipRoadAwadPointType way, int points) {
        Do([&](sandbox::Player& player) { Did(player, sandbox::EarnedEventPoints{way, points, 0}); });
    }
    RetCode ClaimDrill(uint32_t points) {
        protocol::TakePointsActivityRewardReqMsg request;
        request.set_activity_id(kDrills);
        request.set_points(points);
        return Ask<protocol::TakePointsActivityRewardAckMsg>(request).ret();
    }
    protocol::UnlockShipRoadActivityPosAckMsg Unlock(uint32_t position) {
        protocol::UnlockShipRoadActivityPosReqMsg request;
        request.set_activity_id(kRoad);
        request.set_unlock_pos(position);
        return Ask<protocol::UnlockShipRoadActivityPosAckMsg>(request);
    }
    RetCode ClaimLevel(protocol::ActivityBattlePassPointAwardType type, uint32_t points) {
        protocol::TakeActivityBattlePassPointAwardReqMsg request;
        request.set_activity_id(kPass);
        request.set_award_type(type);
        request.set_points(points);
        return Ask<protocol::TakeActivityBattlePassPointAwardAckMsg>(request).ret();
    }
    int64_t MailedItem(uint32_t item, int tab = 3) {
        protocol::LoadMailsReqMsg request;
        request.set_sender_type(tab);
        request.set_page(1);
        int64_t count = 0;
        const auto page = Ask<protocol::LoadMailsAckMsg>(request);
        for (const auto& mail : page.mail())
            for (const auto& attachment : mail.mail_brief().attachments().mail_items())
                if (attachment.cfg_id() == item) count += attachment.count();
        return count;
    }
};

TEST_F(Events, EventPointsAreLimitedPerDay) {
    LogIn("fresh");
    Earn(protocol::AsraptCrewLvup, 350);
    Earn(protocol::AsraptCrewLvup, 350);
    Earn(protocol::AsraptGacha, 350);  // this event has not begun
    EXPECT_EQ(Body(kDrills).activity_points_detail().total_get_points(), 400u);
    sandbox->PassTime(14h);  // midnight
    Earn(protocol::AsraptCrewLvup, 30);
    EXPECT_EQ(Body(kDrills).activity_points_detail().total_get_points(), 430u);
    EXPECT_EQ(Body(kDrills).activity_points_detail().daily_get_points(), 30u);
}

TEST_F(Events, PointRewardsAreClaimedOnceAndTheRestIsMailed) {
    LogIn("fresh");
    Earn(protocol::AsraptCrewLvup, 40);
    const int64_t silver = Count(kSilver);
    EXPECT_EQ(ClaimDrill(60), protocol::RcActivityUnfinished);
    EXPECT_EQ(ClaimDrill(11), protocol::RcActivityCfg);
    EXPECT_EQ(ClaimDrill(10), protocol::RcOk);
    RestartAndLogIn();
    EXPECT_EQ(ClaimDrill(10), protocol::RcActivityAwarded);
    EXPECT_EQ(Count(kSilver), silver + 2000);

    sandbox->PassTime(72h);  // closed
    Earn(protocol::AsraptCrewLvup, 100);
    EXPECT_EQ(Body(kDrills).activity_points_detail().total_get_points(), 40u);
    sandbox->PassTime(48h);
    EXPECT_EQ(ClaimDrill(30), protocol::RcActivityData);
    EXPECT_EQ(MailedItem(201), 3);
}

TEST_F(Events, NationMonthPointsHaveABonusForShipsOfTheNation) {
    LogIn("admiral");
    const auto win = [this](int nation) {
        Do([=](sandbox::Player& player) {
            sandbox::Team team;
            for (const auto& ship : player.Assets().ships().ships())
                if (team.empty() && ship_info_raw::GetData(static_cast<int>(ship.cfg_id()))->nation == nation &&
                    ship.rank() == 2)
                    team.Add()->set_ship_id(ship.id());
            sandbox::BeginBattle(player, protocol::BattleModeSpecialAction, 102, team, 5);
            sandbox::EndBattle(player, protocol::BattleModeSpecialAction, 102);
            Did(player, sandbox::FinishedBattle{protocol::BattleModeSpecialAction, 102, true, 3});
        });
        return Body(kNationMonth).activity_nation_month().total_get_points();
    };
    Give({{1102, 1}, {1301, 1}});  // of the first nation and of the third, with two stars
    EXPECT_EQ(win(1), 22u);        // 20 plus 10 percent
    EXPECT_EQ(win(3), 42u);
}

TEST_F(Events, ShipRoadPositionsAreUnlockedInOrder) {
    LogIn("fresh");
    EXPECT_EQ(Unlock(1).ret(), protocol::RcItemNotEnough);
    Give({{kLanterns, 100'000}});
    EXPECT_EQ(Body(kRoad).ship_road_detail().total_points(), 15'000u);
    EXPECT_EQ(Unlock(2).ret(), protocol::RcActivityUnfinished);
    for (const uint32_t position : {1u, 2u, 4u, 6u, 8u}) EXPECT_EQ(Unlock(position).ret(), protocol::RcOk) << position;
    EXPECT_EQ(Unlock(8).ret(), protocol::RcActivityAwarded);
    EXPECT_EQ(Unlock(99).ret(), protocol::RcActivityCfg);
    const auto& road = Body(kRoad).ship_road_detail();
    EXPECT_EQ(road.left_key_num(), 2u);  // one was used at the gate, where two more were found
    EXPECT_EQ(road.left_points(), 15'000u - 100 - 150 - 250 - 400);
    sandbox->PassTime(24h * 12);
    EXPECT_EQ(MailedItem(1205), 1) << "what was left leads to the road's end";
}

TEST_F(Events, CrewsDroppedInBattleEarnShipRoadPoints) {
    LogIn("fresh");
    protocol::BattleDropsShowInfo shown;
    Do([&](sandbox::Player& player) {
        for (const int kind : {11011, 11033}) {  // of one star and of three
            const auto crew = sandbox::NewCrew(player, *crews_info_raw::GetData(kind));
            sandbox::GrantDroppedCrew(player, crew, shown);
        }
        sandbox::GrantLoot(player, {{kSilver, 100}}, protocol::IcsFinishChallengeCampaign, false, shown);
    });
    EXPECT_EQ(shown.ship_road_info().item_cnt(), 5u + 45);
    EXPECT_EQ(Body(kRoad).ship_road_detail().left_points(), 5u + 45);
}

TEST_F(Events, BattlePassRewardsNeedPointsAndPaidOnesAPurchase) {
    LogIn("diver");
    Give({{kStamps, 120}});
    EXPECT_EQ(Take<protocol::UpdateBattlePassActivityPointsNtfMsg>().back().infos(0).total_points(), 120u);
    EXPECT_EQ(ClaimLevel(protocol::AbpatFree, 150), protocol::RcActivityUnfinished);
    EXPECT_EQ(ClaimLevel(protocol::AbpatPay, 50), protocol::RcActivityBattlePassNoPay);
    EXPECT_EQ(ClaimLevel(protocol::AbpatFree, 50), protocol::RcOk);
    RestartAndLogIn();
    EXPECT_EQ(ClaimLevel(protocol::AbpatFree, 50), protocol::RcActivityAwarded);
    sandbox->PassTime(24h * 27);
    EXPECT_EQ(MailedItem(50), 10);  // from the second level
}

TEST_F(Events, PassPointsEarnedBetweenSeasonsCountForTheNext) {
    LogIn("diver");
    sandbox->PassTime(std::chrono::seconds(sandbox::ActivityOrRefuse(Player(), kPass).activity_head().close_time() -
                                           sandbox::NowInSeconds()) +
                      24h);
    Give({{kStamps, 1000}});
    sandbox->PassTime(24h);
    LogIn("diver");
    EXPECT_GE(Body(kPass).activity_battle_pass_detail().point_detail().points(), 1000u);
}

TEST_F(Events, TheBattlePassContinuesAfterTheClockIsSetBack) {
    LogIn("diver");
    Give({{kStamps, 120}});
    Do([&](sandbox::Player&) {
        Body(kPass).mutable_activity_battle_pass_detail()->mutable_point_detail()->set_pay_type(protocol::AbpptNormal);
    });
    EXPECT_EQ(ClaimLevel(protocol::AbpatFree, 50), protocol::RcOk);
    constexpr std::chrono::days kAhead(40);
    sandbox->PassTime(kAhead);
    LogIn("diver");
    EXPECT_EQ(ClaimLevel(protocol::AbpatFree, 50), protocol::RcActivityUnfinished) << "it is the next one";
    Stop();
    Start();
    DeviceDate::Instance().Advance(-std::chrono::milliseconds(kAhead).count());
    LogIn("diver");
    for (const auto type : {protocol::AbpatFree, protocol::AbpatPay})
        EXPECT_EQ(ClaimLevel(type, 100), protocol::RcActivityAwarded) << "by mail";
    Give({{kStamps, 30}});
    EXPECT_EQ(ClaimLevel(protocol::AbpatPay, 150), protocol::RcOk);
}

TEST_F(Events, UnclaimedOnlineTimeRewardsComeByMail) {
    LogIn("fresh");
    sandbox->PassTime(6min);
    Poll();
    sandbox->PassTime(24h);
    Poll();
    EXPECT_EQ(MailedItem(kSilver, 1), 500);
}

// Each of these offers has its own button in the port.
TEST_F(Events, NewPlayersGetTheirOffersDayByDay) {
    LogIn("fresh");
    constexpr uint32_t kChest = 51009, kCard = 44001, kTreasure = 28001, kTreasureForAll = 27001;
    const auto offersAfter = [&](std::chrono::hours time) {
        sandbox->PassTime(time);
        Poll();
        std::set<uint32_t> offers;
        for (const auto& activity : Player().Assets().activity_infos().activity_infos())
            if (const uint32_t id = activity.activity_head().activity_id();
                std::ranges::count(std::array<uint32_t, 5>{kChest, kPass, kCard, kTreasure, kTreasureForAll}, id) > 0)
                offers.insert(id);
        return offers;
    };
    using Offers = std::set<uint32_t>;
    EXPECT_EQ(offersAfter(0h), Offers{});
    EXPECT_EQ(offersAfter(24h), Offers{kChest});
    EXPECT_EQ(offersAfter(24h), (Offers{kChest, kPass}));
    EXPECT_FALSE(sandbox::IsOpen(Player(), protocol::SysRechargeShopGoldCard));
    EXPECT_EQ(offersAfter(48h), (Offers{kChest, kPass, kCard}));
    EXPECT_TRUE(sandbox::IsOpen(Player(), protocol::SysRechargeShopGoldCard)) << "the page on which it is sold";
    EXPECT_EQ(offersAfter(96h), (Offers{kPass, kCard, kTreasure}));
}

}  // namespace
