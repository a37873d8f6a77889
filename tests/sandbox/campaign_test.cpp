#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "sandbox/books/ships.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

// Level 1101 costs 5 orders and has four slots. It gives 160 silver, 25 experience to the player and 160 to the ships.
// The first victory gives 10 gold and 350 silver.
struct CampaignSandboxTest : SandboxTest {
    static constexpr int kOrders = 50;

    CampaignSandboxTest() {
        LogIn("fresh");
        for (const auto& ship : Give({{1101, 2}}).ships) ships.push_back(ship.id());
    }

    RetCode Begin(int level, const std::vector<std::pair<int, uint64_t>>& team) {
        ChallengeCampaignStartReqMsg request;
        request.set_campaign_id(level);
        for (const auto& [slot, ship] : team) {
            request.add_team()->set_idx(slot);
            request.mutable_team()->rbegin()->set_ship_id(ship);
        }
        return Ask<ChallengeCampaignStartAckMsg>(request).ret();
    }
    ChallengeCampaignFinishAckMsg End(int level, int stars, int seconds = 60, int sunk = 3) {
        ChallengeCampaignFinishReqMsg request;
        request.set_campaign_id(level);
        request.set_win(stars > 0);
        request.set_stars(stars);
        request.set_sec_time(seconds);
        request.set_total_npc_count(3);
        request.set_kill_npc_count(sunk);
        return Ask<ChallengeCampaignFinishAckMsg>(request);
    }
    ChallengeCampaignFinishAckMsg Fight(int level, int stars, int seconds = 60, int sunk = 3) {
        EXPECT_EQ(Begin(level, {{0, ships[0]}, {1, ships[1]}}), RcOk);
        return End(level, stars, seconds, sunk);
    }

    std::vector<uint64_t> ships;
};

TEST_F(CampaignSandboxTest, AStartChecksLevelTeamAndOrders) {
    const int64_t orders = Count(kOrders);
    EXPECT_EQ(Begin(999, {{0, ships[0]}}), RcCampiagnId);
    EXPECT_EQ(Begin(1102, {{0, ships[0]}}), RcBattleCampaignCannotChallenge);
    EXPECT_EQ(Begin(1101, {}), RcBattleShips);
    EXPECT_EQ(Begin(1101, {{4, ships[0]}}), RcBattleShips);
    EXPECT_EQ(Begin(1101, {{0, ships[0]}, {0, ships[1]}}), RcBattleShips);
    EXPECT_EQ(Begin(1101, {{0, ships[0]}, {1, ships[0]}}), RcBattleShips);
    EXPECT_EQ(Begin(1101, {{0, ships[0] + (uint64_t{1} << 32)}}), RcBattleShips);
    EXPECT_NE(Begin(1101, {{0, 777}}), RcOk);
    EXPECT_EQ(Count(kOrders), orders);

    Do([&](sandbox::Player& player) { sandbox::Pay(player, {{kOrders, orders - 4}}, IcsChallengeCampaign); });
    EXPECT_EQ(Begin(1101, {{0, ships[0]}}), RcEnergy);
    EXPECT_EQ(End(1101, 3).ret(), RcBattleType);
}

TEST_F(CampaignSandboxTest, TheFirstVictoryIsRewardedAndTheBestResultIsKept) {
    const int64_t silver = Count(kSilver), gold = Count(kGold);
    const auto first = Fight(1101, 2, 80);
    EXPECT_EQ(first.last_campaign_id(), 1102u);
    EXPECT_EQ(first.battle_drops_show_info().first_win_reward(0).cnt(), 10u);
    EXPECT_EQ(End(1101, 3).ret(), RcBattleType);
    EXPECT_EQ(Count(kSilver) - silver, 160 + 350);
    EXPECT_EQ(Count(kGold) - gold, 10);

    EXPECT_TRUE(Fight(1101, 1, 50).battle_drops_show_info().first_win_reward().empty());
    const CampaignRecord kept = RestartAndLogIn().player_assets().campaign_record();
    EXPECT_EQ(kept.last_campaign_id(), 1102u);
    ASSERT_EQ(kept.campaign_statistics_size(), 2);
    EXPECT_EQ(kept.campaign_statistics(1).star(), 0u);  // makes the client play the level's opera
    EXPECT_EQ(kept.campaign_statistics(0).star(), 2u);
    EXPECT_EQ(kept.campaign_statistics(0).best_time_sec(), 50u);
}

TEST_F(CampaignSandboxTest, ADefeatOnlyGivesExperienceForSunkShips) {
    const int64_t silver = Count(kSilver);
    const auto lost = Fight(1101, 0, 60, 1);
    EXPECT_EQ(lost.last_campaign_id(), 1101u);
    EXPECT_EQ(lost.statistics_info().campaign_id(), 1101u);
    EXPECT_EQ(lost.statistics_info().star(), 0u);
    EXPECT_EQ(lost.statistics_info().best_time_sec(), 0u);
    EXPECT_EQ(Count(kSilver), silver);
    EXPECT_EQ(Player().Role().exp(), 0u);
    EXPECT_EQ(sandbox::ShipOrRefuse(Player(), ships[1]).exp(), 26u);  // a third of 160, shared by two ships
}

TEST_F(CampaignSandboxTest, AStarRewardNeedsItsStarsAndIsGivenOnce) {
    TakeCampaignStarAwardReqMsg request;
    request.set_hard_lv(1);
    request.set_star(8);
    Fight(1101, 3);
    Fight(1102, 99);  // counts as three
    EXPECT_EQ(Ask<TakeCampaignStarAwardAckMsg>(request).ret(), RcPrecondition);
    Fight(1103, 2);
    const int64_t gold = Count(kGold);
    EXPECT_EQ(Ask<TakeCampaignStarAwardAckMsg>(request).ret(), RcOk);
    EXPECT_EQ(Ask<TakeCampaignStarAwardAckMsg>(request).ret(), RcAlready);
    EXPECT_EQ(Count(kGold) - gold, 20);
}

TEST_F(CampaignSandboxTest, LostSpecialActionGivesExperienceUnlessLimited) {
    constexpr uint32_t kUsual = 401, kLimited = 2101;
    LogIn("diver");
    const uint64_t ship = Give({{1101, 1}}).ships.at(0).id();
    for (const uint32_t level : {kLimited, kUsual}) {
        ChallengeSpecaiActionStartReqMsg start;
        start.set_action_lv_id(level);
        start.add_team()->set_ship_id(ship);
        ASSERT_EQ(Ask<ChallengeSpecaiActionStartAckMsg>(start).ret(), RcOk);
        ChallengeSpecaiActionFinishReqMsg defeat;
        defeat.set_action_lv_id(level);
        defeat.set_total_npc_count(9);
        defeat.set_kill_npc_count(1);
        ASSERT_EQ(Ask<ChallengeSpecaiActionFinishAckMsg>(defeat).ret(), RcOk);
        EXPECT_EQ(sandbox::ShipOrRefuse(Player(), ship).exp() > 0, level == kUsual);
    }
}
