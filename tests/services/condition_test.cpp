#include "services/condition_service.h"

#include "config/test_database.h"
#include "engine/preferences.h"
#include "engine/test_folder.h"
#include "services/ab_test_service.h"
#include "services/service_manager.h"

TEST(Conditions, HoldWhenWhatTheyCountIsReached) {
    const TestFolder folder;
    OpenTestDatabase(
        "insert into pre_condition_raw (id, type, p1, p2) values (1, 9, 21, 30), (2, 25, 5, 0), (3, 6, 7, 0), (4, 22, "
        "2, 0), (5, 24, 100, 0)");
    ServiceManager::Instance().Init();
    auto& conditions = *ServiceManager::Instance().GetService<ConditionService>();
    const ConditionData tenTickets = SpendData{7, 21, -10};

    EXPECT_FALSE(conditions.CheckCondition(1, tenTickets));
    EXPECT_FALSE(conditions.CheckCondition(1, SpendData{7, 22, -30}));  // other tickets
    EXPECT_FALSE(conditions.CheckCondition(1, SpendData{8, 21, -20}));  // another activity
    EXPECT_FALSE(conditions.CheckCondition(1, tenTickets));
    EXPECT_TRUE(conditions.CheckCondition(1, tenTickets));
    EXPECT_EQ(Preferences::Instance().GetInt("0_Gacha10x_21_7"), 30);

    EXPECT_TRUE(conditions.CheckConditions({2, 99}, {LoginDaysData{5}}));
    EXPECT_FALSE(conditions.CheckConditions({2}, {LoginDaysData{6}}));
    EXPECT_FALSE(conditions.CheckCondition(2));
    EXPECT_FALSE(conditions.CheckCondition(3));
    conditions.SetMoneyLess(7, true);
    EXPECT_TRUE(conditions.CheckCondition(3));
    ConditionService::RecordEnterLobbyTimes();
    EXPECT_FALSE(conditions.CheckCondition(4));
    ConditionService::RecordEnterLobbyTimes();
    EXPECT_TRUE(conditions.CheckCondition(4));
    EXPECT_TRUE(conditions.CheckCondition(5, SpendData{7, 2, -100}));
}

TEST(ABTest, AnAccountAlwaysFallsIntoTheSameCase) {
    const ABTestPlan plan{.id = 1};
    EXPECT_EQ(plan.NumberOfAccount(1000), 16382);
    EXPECT_EQ(plan.NumberOfAccount(1001), 32766);
    EXPECT_EQ(plan.CaseOfNumber(16382), 0);
    EXPECT_EQ(plan.CaseOfNumber(32766), 1);
    const ABTestPlan uneven{.id = 1, .weights = {1, 3}};
    for (uint32_t account = 0; account < 8; ++account)
        EXPECT_EQ(uneven.CaseOfNumber(uneven.NumberOfAccount(account)), account % 4 == 0 ? 0 : 1);
}
