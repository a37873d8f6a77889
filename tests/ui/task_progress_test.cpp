#include "protocol/task/task.pb.h"
#include "services/owner_test.h"
#include "ui/tasks/task_progress_window.h"

using TaskProgressTest = OwnerTest;

TEST_F(TaskProgressTest, AFinishedMissionShowsFullProgressAfterItsTargetRose) {
    constexpr int kRaiseTwoCrews = 21;
    EnterWith([](protocol::PlayerAssets& assets) {
        protocol::ProgressTaskInfo& progress = *assets.mutable_progress_task_info();
        progress.set_total_awarded_task_num(3);
        progress.mutable_part_info()->set_part(2);
        protocol::CommonTaskDetail& task = *progress.mutable_part_info()->add_tasks();
        task.set_is_finished(true);
        task.mutable_task_base()->set_task_id(kRaiseTwoCrews);
        task.mutable_task_base()->set_progress_count(1);
    });
    UIWindowManager::Instance().NavToShowWindow<UITaskProgressWindow>();
    Do(R"(see TaskProgress_Main/"2/2")");
}
