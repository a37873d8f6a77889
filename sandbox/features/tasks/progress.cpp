// The server counts player actions for some tasks; the client reports its own count for the others.
#include "protocol/task/task_refresh.pb.h"
#include "protocol/task/task_updates.pb.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/tasks/deeds.h"
#include "sandbox/features/tasks/lists.h"

namespace sandbox {
namespace {

// Moves task counts forward, from player actions or from the client's reports. Actions arrive as
// Progress and are tried on seven lists; a report names one list and one task. The Row type
// selects the table, the records and the protocol's list type, so both ways share the same
// templates. Both store the count with SetCount and call NoteFinished once a task is finished.
// That raises deeds which targets.cpp counts for further tasks.
template <class Row>
constexpr protocol::TaskDailyOwWeekType ListOf() {
    // The last branch takes every row type not named above, as in TasksOf. A new list needs its
    // own branch in both, or it would pass as the progress list.
    if constexpr (std::is_same_v<Row, task_daily_raw>) return protocol::TaskDwtDaily;
    else if constexpr (std::is_same_v<Row, task_weekly_raw>) return protocol::TaskDwtWeek;
    else if constexpr (std::is_same_v<Row, task_monthly_raw>) return protocol::TaskDwtMonth;
    else if constexpr (std::is_same_v<Row, task_challenge_raw>) return protocol::TaskDwtChallenge;
    else if constexpr (std::is_same_v<Row, task_advanced_raw>) return protocol::TaskDwtAdvanced;
    else if constexpr (std::is_same_v<Row, task_achievement_raw>) return protocol::TaskDwtAchievement;
    else if constexpr (std::is_same_v<Row, mini_game_info_raw>) return protocol::TaskDwtMiniGame;
    else return protocol::TaskDwtProgress;
}

template <class Row>
void NoteFinished(Player& player, const Row& row) {
    // The part keeps the ids of its finished tasks beside the records, so both must be updated.
    if constexpr (std::is_same_v<Row, task_progress_raw>)
        player.Assets().mutable_progress_task_info()->mutable_part_info()->add_finished_tasks(row.id);
    if constexpr (std::is_same_v<Row, task_advanced_raw>) {
        auto& advanced = *player.Assets().mutable_advanced_task_info();
        // This total decides which stage rewards are due, and it is raised before the deed below
        // is told.
        advanced.set_total_finished_task_num(advanced.total_finished_task_num() + 1);
        protocol::UpdateAdvancedTaskTotalFinishedTaskNumNtfMsg notice;
        notice.set_total_finished_task_num(advanced.total_finished_task_num());
        player.Send(notice);
    }
    // The task is already marked finished here, so the check of the whole daily list below
    // includes it.
    Did(player, FinishedTask{ListOf<Row>()});
    if constexpr (std::is_same_v<Row, task_daily_raw>)
        if (std::ranges::all_of(TasksOf<Row>(player), &protocol::CommonTaskDetail::is_finished))
            Did(player, FinishedDailyTasks{});
}

// --- Tasks counted by the server

template <class Row, class Notice>
void CountTaskProgress(Player& player, const Progress& progress) {
    Notice notice;
    // Finished tasks are only noted after the loop, because the deeds raised by NoteFinished can
    // lead to counting in this same list again. The pointers refer to table rows, not records, so
    // they do not depend on the list staying unchanged.
    std::vector<const Row*> finished;
    for (auto& task : TasksOf<Row>(player)) {
        const Row* row = Row::GetData(static_cast<int>(IdOfTask(task)));
        const task_target_raw* target = row ? row->TaskTarget() : nullptr;
        // IsItsTurn holds back progress tasks that are neither current nor allowed to count while
        // locked.
        if (!target || task.is_finished() || !IsItsTurn(player, *row)) continue;
        const auto before = static_cast<int64_t>(task.task_base().progress_count());
        // The result is a new total, not an increment. If 8 of 10 becomes 12, SetCount stores 10
        // and finishes the task.
        const int64_t now = progress.CountAfter(*target, before);
        if (now == before || !SetCount(task, *target, now)) continue;
        *notice.add_tasks() = task;
        if (task.is_finished()) finished.push_back(row);
    }
    // The notice goes out before NoteFinished, so the client hears of the new counts before
    // anything that finishing sets off.
    if (notice.tasks_size() > 0) player.Send(notice);
    for (const Row* row : finished) NoteFinished(player, *row);
}

// Each list has its own type of notice. Mini-game tasks are absent because their counts come from
// the client's reports.
void CountForTasks(Player& player, const Progress& progress) {
    CountTaskProgress<task_daily_raw, protocol::UpdateDailyTasksNtfMsg>(player, progress);
    CountTaskProgress<task_weekly_raw, protocol::UpdateWeekTasksNtfMsg>(player, progress);
    CountTaskProgress<task_monthly_raw, protocol::UpdateMonthTasksNtfMsg>(player, progress);
    CountTaskProgress<task_progress_raw, protocol::UpdateProgressTasksNtfMsg>(player, progress);
    CountTaskProgress<task_challenge_raw, protocol::UpdateChallengeTasksNtfMsg>(player, progress);
    CountTaskProgress<task_advanced_raw, protocol::UpdateAdvancedTasksNtfMsg>(player, progress);
    CountTaskProgress<task_achievement_raw, protocol::UpdateAchievementTasksNtfMsg>(player, progress);
}

// --- Tasks counted by the client

// Returns the player's task with this id. Adds it first if it is a challenge that the player does not have yet.
template <class Row>
protocol::CommonTaskDetail& ReportedTask(Player& player, uint32_t id) {
    TaskRecords& tasks = TasksOf<Row>(player);
    // The row is checked before adding, so an id that is not in the table creates no record and is
    // refused below.
    if constexpr (std::is_same_v<Row, task_challenge_raw>)
        if (std::ranges::count(tasks, id, IdOfTask) == 0 && Row::GetData(static_cast<int>(id)))
            tasks.Add()->mutable_task_base()->set_task_id(id);
    return TaskOrRefuse<Row>(player, id);
}

template <class Row>
const protocol::CommonTaskDetail& TakeReport(Player& player, const protocol::ClientUpdateTaskReqMsg& report) {
    protocol::CommonTaskDetail& task = ReportedTask<Row>(player, report.task_id());
    const Row& row = RowOrRefuse<Row>(report.task_id());
    // Without this check, the client could set the count of a task that the server counts itself.
    if (!row.IsClientTask()) Refuse(protocol::RcTaskId, "the server counts task {}", row.id);
    // The limit comes before the cast: 2^63 would otherwise turn negative, and SetCount would
    // ignore it as lower than the stored count.
    const auto count = static_cast<int64_t>(std::min<uint64_t>(report.progress_count(), INT64_MAX));
    // The report is a total: with 3 stored, a report of 5 gives 5, not 8. SetCount returns false
    // for a task that is already finished, so repeating the report does not note it twice.
    if (SetCount(task, *row.TaskTarget(), count) && task.is_finished()) NoteFinished(player, row);
    return task;
}

const protocol::CommonTaskDetail& TakeReportOfAnyList(Player& player, const protocol::ClientUpdateTaskReqMsg& report) {
    // The list is chosen at run time, but TakeReport needs a type, hence one case for each list.
    // The cases must agree with ListOf.
    switch (report.daily_or_week()) {
        case protocol::TaskDwtDaily: return TakeReport<task_daily_raw>(player, report);
        case protocol::TaskDwtWeek: return TakeReport<task_weekly_raw>(player, report);
        case protocol::TaskDwtMonth: return TakeReport<task_monthly_raw>(player, report);
        case protocol::TaskDwtProgress: return TakeReport<task_progress_raw>(player, report);
        case protocol::TaskDwtChallenge: return TakeReport<task_challenge_raw>(player, report);
        case protocol::TaskDwtAdvanced: return TakeReport<task_advanced_raw>(player, report);
        case protocol::TaskDwtAchievement: return TakeReport<task_achievement_raw>(player, report);
        case protocol::TaskDwtMiniGame: return TakeReport<mini_game_info_raw>(player, report);
        default: Refuse(protocol::RcTaskId, "there is no such list");
    }
}

void UpdateClientTask(Player& player, const protocol::ClientUpdateTaskReqMsg& request,
                      protocol::ClientUpdateTaskAckMsg& answer) {
    answer.set_task_id(request.task_id());
    answer.set_daily_or_week(request.daily_or_week());
    const protocol::CommonTaskDetail& task = TakeReportOfAnyList(player, request);
    // The answer holds the stored count, which can differ from the reported one. A report of 12
    // for a target of 10 is answered with 10, and a report below the stored count with the stored
    // one.
    answer.set_progress_count(task.task_base().progress_count());
    answer.set_is_finished(task.is_finished());
    if (request.daily_or_week() != protocol::TaskDwtMiniGame) return;
    // The client updates its mini-game tasks only from this notification, not from the answer.
    protocol::UpdateMiniGameCampaignNtfMsg notice;
    *notice.add_task_infos() = task;
    player.Send(notice);
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(CountForTasks);
    handlers.Add(UpdateClientTask);
}

}  // namespace
}  // namespace sandbox
