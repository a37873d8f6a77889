// Tasks of the activity for new players. All make progress from the beginning, but are claimed one after the other.
#include "config/task_novice_raw.h"
#include "protocol/activity/battle_pass.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/books.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/tasks/lists.h"

namespace sandbox {
namespace {

// Runs the tasks that are stored inside an activity rather than in the player's own lists, which
// is why they do not use TasksOf. Tasks are added when the activity arrives and again at login,
// and Progress then advances them in every running activity of this type. Claiming checks the
// order of the tasks, which counting ignores. When the activity is lost, a letter brings the
// rewards that were earned but not claimed.
TaskRecords& TasksOfActivity(protocol::ActivityInfo& activity) {
    return *activity.mutable_activity_body()->mutable_activity_new_player_task()->mutable_tasks();
}

void HandOutMissing(Player& player, protocol::ActivityInfo& activity) {
    TaskRecords& tasks = TasksOfActivity(activity);
    for (const task_novice_raw* row : task_novice_raw::GetDataList()) {
        // Existing records are left alone, so calling this at each login neither duplicates tasks
        // nor resets them. Unlike HandOut in lists.cpp, only new records get a starting count.
        if (std::ranges::count(tasks, static_cast<uint32_t>(row->id), IdOfTask) > 0) continue;
        protocol::CommonTaskDetail& task = *tasks.Add();
        task.mutable_task_base()->set_task_id(row->id);
        if (const task_target_raw* target = row->TaskTarget()) SetCount(task, *target, CountAtStart(player, *target));
    }
}

void HandOutNewPlayerTasks(Player& player, const GotActivity& deed) {
    // The deed is told for activities of other types too, whose bodies have no use for these
    // tasks.
    if (deed.type == protocol::AtNewPlayerTask) HandOutMissing(player, deed.activity);
}

// Adds tasks that an update has brought since the activity began.
void HandOutNewTasks(Player& player, const LoggedIn&) {
    for (protocol::ActivityInfo* activity : RunningActivities(player, protocol::AtNewPlayerTask))
        HandOutMissing(player, *activity);
}

void CountForNewPlayerTasks(Player& player, const Progress& progress) {
    for (protocol::ActivityInfo* activity : RunningActivities(player, protocol::AtNewPlayerTask)) {
        // One notice for each activity, because it carries a single activity id.
        protocol::UpdateActivityTaskNtfMsg notice;
        notice.set_activity_id(activity->activity_head().activity_id());
        notice.set_daily_or_weeks(protocol::AtdtTaskDwtNewPlayerTask);
        for (auto& task : TasksOfActivity(*activity)) {
            const task_novice_raw* row = task_novice_raw::GetData(static_cast<int>(IdOfTask(task)));
            const task_target_raw* target = row ? row->TaskTarget() : nullptr;
            const auto before = static_cast<int64_t>(task.task_base().progress_count());
            // A record whose row or target is gone is skipped but kept.
            if (!target || task.is_finished()) continue;
            // Finishing a task here raises no FinishedTask, so it does not count towards targets
            // such as TaskDoneCount.
            if (const int64_t now = progress.CountAfter(*target, before); now != before && SetCount(task, *target, now))
                *notice.add_task_infos() = task;
        }
        if (notice.task_infos_size() > 0) player.Send(notice);
    }
}

void ClaimNewPlayerTask(Player& player, const protocol::TakeActivityNewPlayerTaskTaskAwardReqMsg& request,
                        protocol::TakeActivityNewPlayerTaskTaskAwardAckMsg& answer) {
    answer.set_activity_id(request.activity_id());
    answer.set_task_id(request.task_id());
    TaskRecords& tasks = TasksOfActivity(ActivityOrRefuse(player, request.activity_id()));
    const auto& row = RowOrRefuse<task_novice_raw>(request.task_id());
    // Used for the task itself and for those that come before it.
    const auto find = [&](int id) { return std::ranges::find(tasks, static_cast<uint32_t>(id), IdOfTask); };
    const auto task = find(row.id);
    if (task == tasks.end()) Refuse(protocol::RcTaskId, "the player has no such task");
    if (!task->is_finished()) Refuse(protocol::RcTaskUnfinished, "task {} is not finished", row.id);
    if (task->is_awarded()) Refuse(protocol::RcTaskAwarded, "the player has the reward of task {}", row.id);
    // All tasks in pre_task must be claimed, not just finished, and a missing one counts as
    // unclaimed. If tasks 1 and 2 come first and 2 is finished but unclaimed, the request is
    // refused because of task 2.
    for (const int before : row.pre_task)
        if (const auto other = find(before); other == tasks.end() || !other->is_awarded())
            Refuse(protocol::RcTaskUnfinished, "task {} comes first", before);
    // Set only after all checks, so a refused request changes nothing, and before Grant, so
    // whatever the items set off finds the reward already claimed.
    task->set_is_awarded(true);
    Grant(player, ItemsOfPackage(row.reward), protocol::IcsTakeActivityNewPlayerTaskTaskAward);
}

void TellHowRecruitDid(Player& player, const LostActivity& lost) {
    if (lost.type != protocol::AtNewPlayerTask) return;
    // The tasks are read from the deed's own activity, as the player has lost it.
    const auto& tasks = lost.activity.activity_body().activity_new_player_task().tasks();
    Items rest;
    // The order in pre_task is not checked here: every finished, unclaimed task pays out, even if
    // an earlier one is unfinished.
    for (const auto& task : tasks)
        if (const auto* row = task_novice_raw::GetData(static_cast<int>(IdOfTask(task)));
            row && task.is_finished() && !task.is_awarded())
            std::ranges::copy(ItemsOfPackage(row->reward), std::back_inserter(rest));
    // The letter is sent even if nothing is left to claim, as long as one task was finished. With
    // 3 of 7 finished, its first two values are "3" and "7".
    if (const auto finished = std::ranges::count_if(tasks, &protocol::CommonTaskDetail::is_finished); finished > 0)
        SendMail(player, letter::Recruits, rest,
                 {std::to_string(finished), std::to_string(tasks.size()), WhetherLeft(rest)});
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(TellHowRecruitDid);
    handlers.AddListener(HandOutNewPlayerTasks);
    handlers.AddListener(HandOutNewTasks);
    handlers.AddListener(CountForNewPlayerTasks);
    handlers.Add(ClaimNewPlayerTask);
}

}  // namespace
}  // namespace sandbox
