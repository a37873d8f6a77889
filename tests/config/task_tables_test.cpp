// Functions of the tables for tasks and the mini-game.
#include <gtest/gtest.h>

#include "config/item_package_raw.h"
#include "config/mini_game_chapter_reward_raw.h"
#include "config/mini_game_info_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_daily_raw.h"
#include "config/task_novice_raw.h"
#include "config/task_progress_raw.h"
#include "config/test_database.h"
#include "protocol/mini_game/mini_game_progress.pb.h"

namespace {

using List = std::vector<int>;

TEST(TaskTables, SomeTargetsAreCountedByTheClient) {
    OpenTestDatabase(
        "insert into task_target_raw (id, type) values (1, 0), (2, 26), (3, 27), (4, 105), (5, 106), (6, 56);"
        "insert into task_daily_raw (id, target) values (10, 3), (11, 4), (12, 99)");
    List client;
    for (const task_target_raw* target : task_target_raw::GetDataList())
        if (target->IsClientTask()) client.push_back(target->id);
    EXPECT_EQ(client, (List{1, 3, 5}));
    EXPECT_EQ(task_daily_raw::GetData(10)->TaskTarget(), task_target_raw::GetData(3));
    EXPECT_TRUE(task_daily_raw::GetData(10)->IsClientTask());
    EXPECT_FALSE(task_daily_raw::GetData(11)->IsClientTask());
    EXPECT_EQ(task_daily_raw::GetData(12)->TaskTarget(), nullptr);
    EXPECT_FALSE(task_daily_raw::GetData(12)->IsClientTask());
}

TEST(TaskTables, TasksAreFoundByTypeAndPart) {
    OpenTestDatabase(
        "insert into task_challenge_raw (id, type) values (5, 1), (3, 3), (4, 1);"
        "insert into task_progress_raw (id, part) values (2, 1), (1, 1), (3, 2)");
    EXPECT_EQ(Ids(task_challenge_raw::GetTaskList(1)), (List{5, 4}));
    EXPECT_EQ(Ids(task_challenge_raw::GetTaskList(2)), List{});
    EXPECT_EQ(Ids(task_progress_raw::GetTaskList(1)), (List{2, 1}));
    EXPECT_EQ(Ids(task_progress_raw::GetTaskList(0)), List{});
    OpenTestDatabase("insert into task_challenge_raw (id, type) values (7, 1)");
    EXPECT_EQ(Ids(task_challenge_raw::GetTaskList(1)), List{7});
    EXPECT_EQ(Ids(task_progress_raw::GetTaskList(1)), List{});
}

TEST(TaskTables, NoviceTasksFormChains) {
    OpenTestDatabase(
        "insert into task_novice_raw (id, pre_task, reward) values (1, '', 8), (2, '[1]', 9), (3, '[1,2,77]', 8), (4, "
        "'', 8);"
        "insert into item_package_raw (id) values (8)");
    List last;
    for (const task_novice_raw* task : task_novice_raw::GetDataList())
        if (task->IsLastTask()) last.push_back(task->id);
    EXPECT_EQ(last, (List{3, 4}));
    EXPECT_EQ(Ids(task_novice_raw::GetData(3)->PreTasks_Ref()), (List{1, 2}));
    EXPECT_EQ(task_novice_raw::GetData(1)->RewardPackage_Ref(), item_package_raw::GetData(8));
    EXPECT_EQ(task_novice_raw::GetData(2)->RewardPackage_Ref(), nullptr);
}

TEST(TaskTables, LevelsOfTheMiniGame) {
    OpenTestDatabase(
        "insert into task_target_raw (id, type) values (40, 27);"
        "insert into mini_game_info_raw (id, part, type, relate_id) values (1, 1, 1, 40), (2, 1, 2, 40), (3, 3, 2, "
        "41)");
    EXPECT_EQ(Ids(mini_game_info_raw::GetMiniGameInfoRawByPart(1)), (List{1, 2}));
    EXPECT_EQ(Ids(mini_game_info_raw::GetMiniGameInfoRawByPart(2)), List{});
    EXPECT_EQ(Ids(mini_game_info_raw::TaskList()), (List{2, 3}));
    EXPECT_EQ(mini_game_info_raw::GetData(1)->TaskTarget(), nullptr);  // a battle of the mini-game
    EXPECT_EQ(mini_game_info_raw::GetData(2)->TaskTarget(), task_target_raw::GetData(40));
    EXPECT_TRUE(mini_game_info_raw::GetData(2)->IsClientTask());
    EXPECT_FALSE(mini_game_info_raw::GetData(3)->IsClientTask());
}

TEST(TaskTables, RewardsOfTheMiniGameFollowTheLevelsFinished) {
    OpenTestDatabase(
        "insert into mini_game_chapter_reward_raw (id, part, level_num) values (1, 2, 3), (2, 2, 5), (3, 2, 8), (4, 1, "
        "1)");
    protocol::MiniGameInfo miniGame;
    auto* chapter = miniGame.add_chapters();
    chapter->set_chapter(2);
    chapter->set_finished_level_num(5);
    chapter->add_taked_level_award(3);
    const auto states = [&] {
        mini_game_chapter_reward_raw::UpdateRewardStates(miniGame);
        std::string states;
        for (const auto* reward : mini_game_chapter_reward_raw::GetDataList())
            states += reward->IsRewardTaken ? 't' : reward->CanTakeReward ? 'c' : '-';
        return states;
    };
    EXPECT_EQ(states(), "tc--");
    EXPECT_TRUE(mini_game_chapter_reward_raw::CheckHasRewardsToClaim(miniGame));
    chapter->add_taked_level_award(5);
    EXPECT_EQ(states(), "tt--");
    EXPECT_FALSE(mini_game_chapter_reward_raw::CheckHasRewardsToClaim(miniGame));
}

}  // namespace
