/*
 * Checks the condition service against six conditions from a test database. Some conditions are
 * judged by the data passed along, while others count events over several calls and keep the count
 * in the preferences, so the order of the checks matters. The last part covers lists of
 * conditions, triggering and logout.
 */
#include "services/lobby/condition_service.h"

#include "config/pre_condition_raw.h"
#include "config/test_database.h"
#include "engine/preferences.h"
#include "engine/test_folder.h"
#include "services/service_manager.h"

TEST(Conditions, HoldOnceTheirCountIsReached) {
    const TestFolder folder;
    OpenTestDatabase(
        "insert into pre_condition_raw (id, type, p1, p2) values (1, 9, 21, 30), (2, 25, 5, 0), (3, 6, 7, 0), (4, 22, "
        "2, 0), (5, 24, 100, 0), (6, 10, 40, 2)");
    ServiceManager::Instance().Init();
    auto& conditions = Service<ConditionService>();
    // Stands for ten tickets of item 21 spent in activity 7. Condition 1 wants 30 of them, counted
    // separately for each activity, so the third such call fulfils it.
    const ConditionData tenTickets = SpendData{7, 21, -10};

    EXPECT_FALSE(conditions.CheckCondition(1, tenTickets));
    EXPECT_FALSE(conditions.CheckCondition(1, SpendData{7, 22, -30}));  // other tickets
    EXPECT_FALSE(conditions.CheckCondition(1, SpendData{8, 21, -20}));  // another activity
    EXPECT_FALSE(conditions.CheckCondition(1, tenTickets));
    EXPECT_TRUE(conditions.CheckCondition(1, tenTickets));
    EXPECT_EQ(Preferences::Instance().GetInt("0_Gacha10x_21_7"), 30);
    EXPECT_FALSE(conditions.CheckCondition(6, SpendData{7, 40, -1}));  // a ticket whose record has no name
    EXPECT_TRUE(conditions.CheckCondition(6, SpendData{7, 40, -1}));
    EXPECT_EQ(Preferences::Instance().GetInt("0_27_7"), 2);

    EXPECT_TRUE(conditions.CheckConditions({2, 99}, {LoginDaysData{5}}));
    // The number of days must match exactly: 5 holds and 6 does not. Without any data, the
    // condition fails.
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

    std::vector<const pre_condition_raw*> failed;
    // The ids 0 and -1 are passed over and 4 holds since the two visits to the lobby. That leaves
    // 2 and 1, which fail without data, in the order of the list.
    EXPECT_FALSE(conditions.TryCheckConditions({0, 2, -1, 4, 1}, {}, failed));
    ASSERT_EQ(failed.size(), 2u);
    EXPECT_EQ(failed[1]->id, 1);
    EXPECT_TRUE(conditions.TryCheckConditions({4, 99}, {}, failed));
    int triggered = 0;
    // Appends each id as a digit, so the number shows the order too: 3 and then 1 give 31, and the
    // unknown 99 adds nothing.
    conditions.OnTriggerCondition.Add(
        &conditions, [&](const pre_condition_raw& condition) { triggered = triggered * 10 + condition.id; });
    conditions.TriggerConditions({3, 99, 1});
    EXPECT_EQ(triggered, 31);
    conditions.ClearOnLogout();
    conditions.TriggerCondition(3);
    EXPECT_EQ(triggered, 313);                   // listeners stay for all players
    EXPECT_FALSE(conditions.CheckCondition(3));  // another player may have the item
}
