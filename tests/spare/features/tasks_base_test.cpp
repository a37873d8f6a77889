/*
 * Checks a view that gives different kinds of task record one shape: a list of tasks, a type and a
 * way to the configured target. The view points to the record's own list, so the record has to
 * outlive it and changes made through it reach the record.
 */
#include "spare/features/tasks_base.h"

#include <gtest/gtest.h>

#include "config/task_target_raw.h"
#include "config/test_database.h"
#include "protocol/mini_game/mini_game_progress.pb.h"
#include "protocol/task/task.pb.h"

namespace {

TEST(TasksBase, EachTaskListFindsTheTargetOfATask) {
    // Id 10 is used in three tables with different targets, so a lookup in the wrong table would
    // show. Target 99 has no row.
    OpenTestDatabase(
        "insert into task_target_raw (id) values (1), (2), (3);"
        "insert into task_daily_raw (id, target) values (10, 1), (11, 99); insert into task_weekly_raw (id, target) "
        "values (10, 2);"
        "insert into mini_game_info_raw (id, type, relate_id) values (10, 2, 3)");
    protocol::DailyTasks daily;
    protocol::WeekTasks week;
    protocol::MiniGameInfo miniGame;
    const TasksBase tasks[] = {daily, week, miniGame};
    for (int i = 0; i < 3; ++i) EXPECT_EQ(tasks[i].GetTaskTargetRaw(10), task_target_raw::GetData(i + 1));
    // Task 11 exists but its target doesn't, while 12 has no row at all; both end in null.
    for (const int id : {0, -1, 11, 12}) EXPECT_EQ(tasks[0].GetTaskTargetRaw(id), nullptr);
    EXPECT_EQ(TasksBase().GetTaskTargetRaw(10), nullptr);

    tasks[2].TaskDetailList->Add()->set_is_finished(true);  // changes the record's own list
    EXPECT_TRUE(miniGame.client_tasks(0).is_finished());
    EXPECT_EQ(tasks[2].TaskType, protocol::TaskDwtMiniGame);
}

TEST(TasksBase, TheProgressLineHasACurrentTask) {
    protocol::ProgressTaskInfo line;
    EXPECT_EQ(TasksBase(line).TaskDetailList, nullptr);
    EXPECT_EQ(CurrentTask(line), nullptr);
    // Looking for the task must not create the missing part, as a call of mutable_part_info()
    // would.
    EXPECT_FALSE(line.has_part_info());

    auto& part = *line.mutable_part_info();
    for (const int id : {0, 5, 6, 5}) part.add_tasks()->mutable_task_base()->set_task_id(id);
    part.add_tasks();
    EXPECT_EQ(TasksBase(line).TaskDetailList, part.mutable_tasks());
    // An unset current id reads as 0. The first task and the one without a base have that id too,
    // but 0 means that there is no current task.
    EXPECT_EQ(CurrentTask(line), nullptr);
    part.set_cur_doing_task_id(5);
    EXPECT_EQ(CurrentTask(line), &part.tasks(3));  // the last one with this id
    part.set_cur_doing_task_id(6);
    EXPECT_EQ(CurrentTask(line), &part.tasks(2));
    part.set_cur_doing_task_id(7);
    EXPECT_EQ(CurrentTask(line), nullptr);
}

}  // namespace
