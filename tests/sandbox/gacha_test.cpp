// Summons on the server: probabilities, guarantees, prices and points.
#include "protocol/gacha/gacha.pb.h"
#include "protocol/mail/mail.pb.h"

#include "config/ship_info_raw.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/gacha/draws.h"
#include "sandbox/published.h"
#include "sandbox/sandbox_test.h"

namespace {

struct GachaSandboxTest : SandboxTest {
    static constexpr int kWhistles = 331001, kHorns = 331002, kBells = 331003, kConches = 331004;
    static constexpr int kColourful = 333001, kGolden = 334001;

    protocol::GachaAckMsg Summon(int pool, int count) {
        protocol::GachaReqMsg request;
        request.set_gacha_cfg_id(pool);
        request.set_consume_cfg_id(count == 10 ? 1 : count - 1);
        return Ask<protocol::GachaAckMsg>(request);
    }

    protocol::GoldGachaExchangeItemAckMsg Exchange(int item) {
        protocol::GoldGachaExchangeItemReqMsg request;
        request.set_activity_id(41001);
        request.set_item_id(item);
        return Ask<protocol::GoldGachaExchangeItemAckMsg>(request);
    }

    protocol::ActivityBody& Body(int activityId) {
        return *sandbox::ActivityOrRefuse(Player(), activityId).mutable_activity_body();
    }
    int ShipCount() { return Player().Assets().ships().ships_size(); }
    static int RarityOf(uint32_t kind) { return ship_info_raw::GetData(static_cast<int>(kind))->rarity; }
    static int BestRarity(const protocol::GachaAckMsg& answer) {
        int best = 0;
        for (const auto& draw : answer.gachas()) best = std::max(best, RarityOf(draw.ship().cfg_id()));
        return best;
    }
};

// The window with the odds shows the same figures in content/scripts/gacha.txt.
TEST_F(GachaSandboxTest, DrawsMatchTheBoostedOdds) {
    LogIn("summoner");
    constexpr int kDraws = 40'000;
    sandbox::Dice dice{7};
    sandbox::GachaDraws draws(dice, kBells);
    for (const int boost : {11001, 11002})
        draws.Boost(sandbox::Published().Activity<protocol::GachaActivityListConfig>(boost).value());
    std::map<int, double> ofRarity, ofShip;
    for (int i = 0; i < kDraws; ++i) {
        const uint32_t ship = draws.Draw();
        ofRarity[RarityOf(ship)] += 100.0 / kDraws;
        ofShip[ship] += 100.0 / kDraws;
    }
    EXPECT_EQ(ofRarity.size(), 4u);
    EXPECT_NEAR(ofRarity[3], 53.5, 0.8);
    EXPECT_NEAR(ofRarity[4], 33.0, 0.8);
    EXPECT_NEAR(ofRarity[5], 13.0, 0.5);
    EXPECT_NEAR(ofRarity[6], 0.5, 0.12);
    EXPECT_NEAR(ofShip[204], 13.0 * 0.75, 0.5);
    EXPECT_NEAR(ofShip[103], 11.0, 0.5);
}

TEST_F(GachaSandboxTest, EveryPublishedShipHasTheRarityOfItsRow) {
    LogIn("summoner");
    const auto all = sandbox::Published().Record<protocol::ResidentConfig>("resident_config");
    for (const auto& gacha : all.gacha_info_raws()) {
        int total = 0;
        for (const auto& row : gacha.raritys()) {
            total += row.prob();
            for (const auto& ship : all.gacha_pool_info_raws())
                if (ship.pool_id() == row.gacha_pool_id()) EXPECT_EQ(RarityOf(ship.ship_id()), int(row.rarity()));
        }
        EXPECT_EQ(total, 10'000) << gacha.id();
    }
}

TEST_F(GachaSandboxTest, ASummonTakesBothPricesOrNothing) {
    LogIn("summoner");
    const auto first = Summon(kWhistles, 10);
    EXPECT_EQ(Count(20), 30);
    EXPECT_EQ(Count(kSilver), 900'000 - 4'500);
    std::set<uint32_t> kinds;
    for (const auto& draw : first.gachas()) kinds.insert(draw.ship().cfg_id());
    EXPECT_EQ(first.new_unlock_ship_cfg_ids_size(), std::ssize(kinds));

    EXPECT_EQ(Summon(kConches, 10).ret(), protocol::RcItemNotEnough);
    EXPECT_EQ(Summon(kWhistles, 3).ret(), protocol::RcGachaConsume);
    EXPECT_EQ(Summon(1, 1).ret(), protocol::RcGachaCfg);
    Give({{1101, sandbox::BerthsOf(Player()) - 19}});
    EXPECT_EQ(Summon(kWhistles, 10).ret(), protocol::RcMaxSlot);
    sandbox->PassTime(std::chrono::days(3));
    EXPECT_EQ(Summon(kColourful, 1).ret(), protocol::RcActivityExpired);
    EXPECT_EQ(ShipCount(), sandbox::BerthsOf(Player()) - 9);
    EXPECT_EQ(Count(kSilver), 900'000 - 4'500);
    EXPECT_EQ(Count(25), 45);
}

TEST_F(GachaSandboxTest, AGuaranteedShipComesInTimeAndItsCounterOutlivesTheEvent) {
    LogIn("summoner");
    Do([&](sandbox::Player&) {
        auto& counter = *Body(36001).mutable_activity_color_gacha()->add_ship_certain_infos();
        counter.set_ship_id(105);
        counter.set_gacha_cnt(36);
    });
    RestartAndLogIn();
    const auto answer = Summon(kColourful, 10);
    EXPECT_EQ(answer.gachas(3).ship().cfg_id(), 105u);
    EXPECT_EQ(Body(36001).activity_color_gacha().ship_certain_infos(0).gacha_cnt(), 6);

    sandbox->PassTime(std::chrono::days(4));  // the event ends
    EXPECT_EQ(Summon(kColourful, 10).ret(), protocol::RcActivityExpired);
    sandbox->PassTime(std::chrono::days(2));  // and returns
    EXPECT_EQ(Body(36001).activity_color_gacha().ship_certain_infos(0).gacha_cnt(), 6);
}

TEST_F(GachaSandboxTest, EachExtraShipIsGivenOnce) {
    LogIn("summoner");
    EXPECT_EQ(Summon(kHorns, 10).extra_ship_size(), 0);
    const auto twentieth = Summon(kHorns, 10);
    ASSERT_EQ(twentieth.extra_ship_size(), 1);
    EXPECT_EQ(twentieth.extra_ship(0).cfg_id(), 103u);
    EXPECT_EQ(Summon(kHorns, 10).extra_ship_size(), 0);

    Give({{23, 20}});
    const auto legend = Summon(kConches, 10);
    ASSERT_GE(BestRarity(legend), 5);
    ASSERT_EQ(legend.extra_ship_size(), 1);
    EXPECT_EQ(RarityOf(legend.extra_ship(0).cfg_id()), 4);
    EXPECT_EQ(Summon(kConches, 10).extra_ship_size(), 0);
    EXPECT_EQ(ShipCount(), 52);
}

TEST_F(GachaSandboxTest, ANewPlayersFirstTenSummonsContainAnEpicShip) {
    LogIn("mirren");
    Give({{20, 20}, {kSilver, 10'000}});
    EXPECT_EQ(BestRarity(Summon(kWhistles, 10)), 4);
    EXPECT_TRUE(Body(33001).activity_gacha_ten_give().draw());
}

TEST_F(GachaSandboxTest, TheTutorialsShipComesOnce) {
    LogIn("fresh");
    EXPECT_EQ(Ask<protocol::RookieGachaAckMsg>(protocol::RookieGachaReqMsg()).ret(), protocol::RcOk);
    EXPECT_EQ(Ask<protocol::RookieGachaAckMsg>(protocol::RookieGachaReqMsg()).ret(), protocol::RcAlready);
    EXPECT_EQ(ShipCount(), 1);
    EXPECT_EQ(Count(20), 4);
}

TEST_F(GachaSandboxTest, SummonPointsBuyOffersUntilTheEventEnds) {
    LogIn("summoner");
    Summon(kGolden, 10);
    Summon(kGolden, 1);
    EXPECT_EQ(Count(kGold), 9'000 - 1'350 - 150);
    EXPECT_EQ(Exchange(23).ret(), protocol::RcItemNotEnough);
    EXPECT_EQ(Exchange(21).ret(), protocol::RcItemNotFound);
    EXPECT_EQ(Exchange(25).ret(), protocol::RcOk);
    EXPECT_EQ(Count(25), 47);
    EXPECT_EQ(Body(41001).activity_gold_gacha().gain_points(), 70);
    Take<protocol::NewMailNtfMsg>();
    sandbox->PassTime(std::chrono::days(13));
    EXPECT_EQ(Exchange(25).ret(), protocol::RcItemNotEnough);
    std::string enclosed;
    for (const auto& letter : Take<protocol::NewMailNtfMsg>())
        if (letter.mail().mail_brief().mail_title().find("GACHA_SOVEREIGN") != std::string::npos)
            for (const auto& item : letter.mail().mail_brief().attachments().mail_items())
                enclosed += fmt::format("{}x{} ", item.count(), item.cfg_id());
    EXPECT_EQ(enclosed, "1x22 1x411 ") << "for 50 and for 20 of the 70 points";
}

}  // namespace
