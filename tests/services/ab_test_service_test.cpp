/*
 * Checks how a number, derived from an account or drawn at random, selects a case of an A/B test
 * by the weights of the plan. It also follows a drawn number through logout and login, where it is
 * kept for the player or for the device.
 */
#include "services/analytics/ab_test_service.h"

#include <gtest/gtest.h>

#include "engine/preferences.h"
#include "engine/test_folder.h"
#include "protocol/player/login.pb.h"

TEST(ABTestService, AnAccountAlwaysFallsIntoTheSameCase) {
    const ABTestPlan plan{.id = 1};
    EXPECT_EQ(plan.NumberOfAccount(1000), 16382);
    EXPECT_EQ(plan.NumberOfAccount(1001), 32766);
    EXPECT_EQ(plan.CaseOfNumber(16382), 0);
    EXPECT_EQ(plan.CaseOfNumber(32766), 1);
    // Weights of 1 and 3 give a quarter of the accounts to case 0: here accounts 0 and 4.
    const ABTestPlan uneven{.id = 1, .weights = {1, 3}};
    for (uint32_t account = 0; account < 8; ++account)
        EXPECT_EQ(uneven.CaseOfNumber(uneven.NumberOfAccount(account)), account % 4 == 0 ? 0 : 1);
}

TEST(ABTestService, ADrawnCaseStaysWithThePlayerOrTheDevice) {
    const TestFolder folder;
    // Without a plan nothing is stored, and -1 stands for no number.
    ABTestService none;
    none.SetABRandomNumber(5);
    EXPECT_EQ(none.GetABRandomNumber(), -1);

    protocol::PlayerLoginAckMsg answer;
    answer.mutable_base_info()->set_player_id(7);
    ABTestService players({.id = 2, .useAccountId = false});
    // A number for a player needs the player's id, so there is no case before the login.
    EXPECT_EQ(players.CurrentABTestCase(), -1);
    players.InitOnLogin(answer);
    players.SetABRandomNumber(40000);
    // The 40000 is limited to 32766 before it is saved under the ids of plan and player.
    EXPECT_EQ(Preferences::Instance().GetInt("ABTEST_KEY_2_PLAYER_ID_7"), 32766);
    players.ClearOnLogout();
    EXPECT_EQ(players.CurrentABTestCase(), -1);
    players.InitOnLogin(answer);
    EXPECT_EQ(players.CurrentABTestCase(), 1);

    ABTestService device({.id = 2, .isPlayerRelative = false});
    const int drawn = device.GetABRandomNumber();
    device.ClearOnLogout();
    device.InitOnLogin(answer);
    // A second service finds the same number, so it was saved and outlived the logout.
    EXPECT_EQ(ABTestService({.id = 2, .isPlayerRelative = false}).GetABRandomNumber(), drawn);
    EXPECT_GE(drawn, 0);
    EXPECT_GE(device.CurrentABTestCase(), 0);
    DestroySingletons();
}
