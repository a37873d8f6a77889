#include "protocol/battle/campaign_battle.pb.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

// Each level costs 3 orders. The first victory in level 1 gives 5,000 silver and 20 orders. Level 3 only admits
// destroyers and cruisers.
struct ExpeditionSandboxTest : SandboxTest {
    static constexpr int kOrders = 50, kDestroyer = 1104, kBattleship = 1302;

    ExpeditionSandboxTest() {
        LogIn("nell");
        destroyer = Give({{kDestroyer}}).ships[0].id();
        battleship = Give({{kBattleship}}).ships[0].id();
    }

    RetCode Begin(int level, uint64_t ship) {
        ChallengeRookieCampaignStartReqMsg request;
        request.set_campaign_id(level);
        request.add_team()->set_ship_id(ship);
        return Ask<ChallengeRookieCampaignStartAckMsg>(request).ret();
    }
    ChallengeRookieCampaignFinishAckMsg End(int level, bool isWon) {
        ChallengeRookieCampaignFinishReqMsg request;
        request.set_campaign_id(level);
        request.set_win(isWon);
        request.set_sec_time(60);
        request.set_round(9);
        return Ask<ChallengeRookieCampaignFinishAckMsg>(request);
    }
    ChallengeRookieCampaignFinishAckMsg Fight(int level, bool isWon = true) {
        EXPECT_EQ(Begin(level, destroyer), RcOk);
        return End(level, isWon);
    }

    uint64_t destroyer = 0, battleship = 0;
};

TEST_F(ExpeditionSandboxTest, LevelsOpenInTheirOrderAndRewardTheFirstVictory) {
    const int64_t silver = Count(kSilver), orders = Count(kOrders);
    EXPECT_EQ(Begin(2, destroyer), RcBattleCampaignCannotChallenge);
    const auto defeat = Fight(1, false);
    EXPECT_EQ(defeat.last_campaign_id(), 1u);
    EXPECT_FALSE(defeat.has_statistics_info());
    EXPECT_EQ(Count(kSilver), silver);

    const auto victory = Fight(1);
    EXPECT_EQ(victory.last_campaign_id(), 2u);
    EXPECT_EQ(victory.statistics_info().best_round(), 9u);
    EXPECT_EQ(End(1, true).ret(), RcBattleType);
    EXPECT_TRUE(Fight(1).battle_drops_show_info().first_win_reward().empty());
    EXPECT_EQ(Count(kSilver), silver + 5000);
    EXPECT_EQ(Count(kOrders), orders + 20 - 3 * 3);
    EXPECT_EQ(RestartAndLogIn().player_assets().rookie_campaign_record().last_campaign_id(), 2u);
}

TEST_F(ExpeditionSandboxTest, ALevelBarsShipsThatItDoesNotAdmit) {
    Fight(1);
    Fight(2);
    EXPECT_EQ(Begin(3, battleship), RcBattleShips);
    EXPECT_EQ(Begin(3, destroyer), RcOk);
}
