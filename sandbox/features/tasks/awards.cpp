/*
 * Pays out the rewards of the task lists: for single tasks, for whole lists and for the parts or
 * stages of a line. Each claim checks the player's stored records, refuses if something is
 * unfinished or already taken, marks the reward as taken and grants the items of a configured
 * package. ClaimTask does this for one task of any list, and its mark is what the claims for
 * weekly, monthly and challenge tasks look at later. Claims that complete a list or part also hand
 * out what follows, so the order of marking, moving on and handing out matters. The handlers are
 * registered at the end.
 */
#include "config/system_config.h"
#include "config/task_advanced_stage_reward_raw.h"
#include "config/task_challenge_part_reward_raw.h"
#include "config/task_progress_stage_reward_raw.h"
#include "protocol/task/periodic_task_awards.pb.h"
#include "protocol/task/progress_task_awards.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/tasks/lists.h"

namespace sandbox {
namespace {

// The record in the player's list says whether he may claim, and the row of the table says what he
// gets. The mark is written into the stored record, so a second claim for it is refused.
template <class Row, protocol::ItemChgSource source, class Request, class Answer>
void ClaimTask(Player& player, const Request& request, Answer& answer) {
    answer.set_task_id(request.task_id());
    protocol::CommonTaskDetail& task = TaskOrRefuse<Row>(player, request.task_id());
    if (!task.is_finished()) Refuse(protocol::RcTaskUnfinished, "task {} is not finished", request.task_id());
    if (task.is_awarded()) Refuse(protocol::RcTaskAwarded, "the player has the reward of task {}", request.task_id());
    task.set_is_awarded(true);
    const Row& row = RowOrRefuse<Row>(request.task_id());
    Grant(player, ItemsOfPackage(row.reward), source);
    // Compiled only for tables whose rows have this field. Its package goes to the temporary bag,
    // apart from the normal grant above.
    if constexpr (requires { row.reward_in_temp_bag; }) GrantToTemporaryBag(player, row.reward_in_temp_bag);
}

void ClaimDailyBigAward(Player& player, const protocol::TakeDailyTaskBigAwardReqMsg&,
                        protocol::TakeDailyTaskBigAwardAckMsg&) {
    auto& daily = *player.Assets().mutable_daily_tasks();
    if (daily.taked_big_award()) Refuse(protocol::RcTaskAwarded, "the player has today's");
    // Asks for finished tasks, not claimed ones, so the rewards of the single tasks may be taken
    // before or after this one.
    if (!std::ranges::all_of(daily.tasks(), &protocol::CommonTaskDetail::is_finished))
        Refuse(protocol::RcTaskUnfinished, "a task is open");
    daily.set_taked_big_award(true);
    Grant(player, ItemsOfPackage(SystemConfig::TaskDailyReward), protocol::IcsDailyTaskBigAward);
}

// Grants the reward for a whole list of tasks, and assigns a new list. Refuses if a task is unclaimed, because its
// reward would be lost.
template <class Row>
void ClaimAndStartOver(Player& player, void (*handOut)(Player&), int package, protocol::ItemChgSource source) {
    // An empty list is refused explicitly, because all_of is true for it and would let the reward
    // through.
    TaskRecords& tasks = TasksOf<Row>(player);
    if (tasks.empty() || !std::ranges::all_of(tasks, &protocol::CommonTaskDetail::is_awarded))
        Refuse(protocol::RcTaskUnfinished, "a task is not claimed");
    // The old records are removed before handOut assigns the new list, so none of their claimed
    // marks can carry over. The caller must pass the handOut that belongs to Row.
    tasks.Clear();
    handOut(player);
    Grant(player, ItemsOfPackage(package), source);
}

void ClaimWeekBigAward(Player& player, const protocol::TakeWeekTaskBigAwardReqMsg&,
                       protocol::TakeWeekTaskBigAwardAckMsg&) {
    ClaimAndStartOver<task_weekly_raw>(player, HandOutWeeklyTasks, SystemConfig::TaskWeeklyReward,
                                       protocol::IcsWeekTaskBigAward);
}

void ClaimMonthBigAward(Player& player, const protocol::TakeMonthTaskBigAwardReqMsg&,
                        protocol::TakeMonthTaskBigAwardAckMsg&) {
    ClaimAndStartOver<task_monthly_raw>(player, HandOutMonthlyTasks, SystemConfig::TaskMonthlyReward,
                                        protocol::IcsMonthTaskBigAward);
}

void ClaimProgressTask(Player& player, const protocol::TakeProgressTaskAwardReqMsg& request,
                       protocol::TakeProgressTaskAwardAckMsg& answer) {
    ClaimTask<task_progress_raw, protocol::IcsTakeProgresssTaskAward>(player, request, answer);
    auto& progress = *player.Assets().mutable_progress_task_info();
    // Progress tasks are claimed in the order of the table, and the number of claimed tasks is the
    // index of the next row.
    if (request.task_id() != progress.part_info().cur_doing_task_id()) Refuse(protocol::RcTaskId, "it is not its turn");
    progress.set_total_awarded_task_num(progress.total_awarded_task_num() + 1);
    // Counted while the part is still the one of the claimed task, because BeginProgressTask may
    // switch to the next part.
    progress.mutable_part_info()->set_part_awarded_task_num(progress.part_info().part_awarded_task_num() + 1);
    if (const auto& line = task_progress_raw::GetDataList(); progress.total_awarded_task_num() < line.size()) {
        BeginProgressTask(player, *line[progress.total_awarded_task_num()]);
    } else {
        // After the last row, for example the twelfth of 12, there is no next task. The flag
        // replaces the part number, which is cleared here, as the proof for ClaimProgressPart that
        // all parts are done.
        progress.set_taked_last_task_award(true);
        progress.clear_part_info();
    }
    *answer.mutable_progress_task_info() = progress;
    // The client appends these parts to those that it already knows, so sending them again would duplicate them.
    answer.mutable_progress_task_info()->clear_taked_part_award_parts();
}

void ClaimProgressPart(Player& player, const protocol::TakeProgressTaskPartAwardReqMsg& request,
                       protocol::TakeProgressTaskPartAwardAckMsg& answer) {
    answer.set_part(request.part());
    const auto& stage = RowOrRefuse<task_progress_stage_reward_raw>(request.part());
    auto& progress = *player.Assets().mutable_progress_task_info();
    // The player must be in a later part: from part 3 he can claim 1 and 2. For the last part
    // there is no later one, so the flag opens it. The row lookup above has already refused
    // numbers that do not exist.
    if (!progress.taked_last_task_award() && progress.part_info().part() <= request.part())
        Refuse(protocol::RcTaskUnfinished, "the player has not finished part {}", stage.id);
    if (std::ranges::count(progress.taked_part_award_parts(), request.part()) > 0)
        Refuse(protocol::RcTaskAwarded, "the player has the reward of part {}", stage.id);
    progress.add_taked_part_award_parts(request.part());
    Grant(player, ItemsOfPackage(stage.reward), protocol::IcsTakeProgresssTaskPartAward);
}

void ClaimChallengePart(Player& player, const protocol::TakeChallengeTaskPartAwardReqMsg& request,
                        protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
    const int type = static_cast<int>(request.type()), number = static_cast<int>(request.part());
    auto* part = FindChallengePart(player, type);
    // Only the current part can be claimed. An earlier one fails here because its number was left
    // behind, and the last one, whose number stays, is caught by the awarded flag.
    if (!part || part->part() != request.part()) Refuse(protocol::RcTaskId, "the player is not in that part");
    if (part->awarded()) Refuse(protocol::RcTaskAwarded, "the player has the reward of that part");
    const auto& rows = task_challenge_raw::GetTaskList(type);
    // All tasks of this part have to be claimed, not just finished, before the player leaves it.
    for (const auto* row : rows)
        if (row->part == number && !TaskOrRefuse<task_challenge_raw>(player, row->id).is_awarded())
            Refuse(protocol::RcTaskUnfinished, "task {} is not claimed", row->id);
    for (const auto* reward : task_challenge_part_reward_raw::GetDataList())
        if (reward->type == type && reward->part == number)
            Grant(player, ItemsOfPackage(reward->reward), protocol::IcsTakeChallengeTaskPartAward);

    // The next part is looked for at exactly number + 1, so the numbers of a type must have no
    // gaps. With parts 1 to 3, claiming 2 moves to 3, and claiming 3 sets the flag.
    if (std::ranges::count(rows, number + 1, &task_challenge_raw::part) > 0) part->set_part(number + 1);
    else part->set_awarded(true);
    // Must come after the change of part and before the loop below, which refuses if a task of the
    // new part is not in the player's list yet.
    HandOutChallenges(player);
    *answer.mutable_type_part() = *part;
    for (const auto* row : rows)
        if (row->part == number + 1) *answer.add_tasks() = TaskOrRefuse<task_challenge_raw>(player, row->id);
}

void ClaimAdvancedStage(Player& player, const protocol::TakeAdvancedTaskFinishedTaskNumStageAwardReqMsg& request,
                        protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg& answer) {
    const uint32_t count = request.finished_num();
    answer.set_finished_num(count);
    const auto& stages = task_advanced_stage_reward_raw::GetDataList();
    // Matches a stage exactly: with stages at 5 and 10 and 7 tasks finished, 5 can be claimed, 10
    // is unfinished and 6 is no stage.
    const auto stage =
        std::ranges::find(stages, static_cast<int>(count), &task_advanced_stage_reward_raw::finish_task_num);
    if (stage == stages.end()) Refuse(protocol::RcConfig, "no stage has {} tasks", count);
    auto& advanced = *player.Assets().mutable_advanced_task_info();
    if (advanced.total_finished_task_num() < count)
        Refuse(protocol::RcTaskUnfinished, "the player has not finished {}", count);
    if (std::ranges::count(advanced.awarded_finished_task_num_stage(), count) > 0)
        Refuse(protocol::RcTaskAwarded, "the player has the reward for {}", count);
    // Remembers the stage by its number of tasks, which the count above searches for at the next
    // claim.
    advanced.add_awarded_finished_task_num_stage(count);
    Grant(player, ItemsOfPackage((*stage)->reward), protocol::IcsTakeAdvancedTaskFinishedTaskNumStageAward);
}

void NoteRating(Player& player, const protocol::GameRankReqMsg&, protocol::GameRankAckMsg&) {
    // Needs nothing from the request, and repeating it has no further effect.
    player.Assets().mutable_achievement_task_info()->set_game_rank(true);
}

GATHERED(Handlers& handlers) {
    using namespace protocol;
    // The message types are spelled out because ClaimTask is a template. Progress tasks are
    // registered through ClaimProgressTask instead, which also moves the player to the next task.
    handlers.Add(ClaimTask<task_daily_raw, IcsTakeDailyTaskAward, TakeDailyTaskAwardReqMsg, TakeDailyTaskAwardAckMsg>);
    handlers.Add(ClaimTask<task_weekly_raw, IcsTakeWeekTaskAward, TakeWeekTaskAwardReqMsg, TakeWeekTaskAwardAckMsg>);
    handlers.Add(
        ClaimTask<task_monthly_raw, IcsTakeMonthTaskAward, TakeMonthTaskAwardReqMsg, TakeMonthTaskAwardAckMsg>);
    handlers.Add(ClaimTask<task_challenge_raw, IcsTakeChallengeTaskAward, TakeChallengeTaskAwardReqMsg,
                           TakeChallengeTaskAwardAckMsg>);
    handlers.Add(ClaimTask<task_advanced_raw, IcsTakeAdvancedTaskAward, TakeAdvancedTaskAwardReqMsg,
                           TakeAdvancedTaskAwardAckMsg>);
    handlers.Add(ClaimTask<task_achievement_raw, IcsTakeAchievementTaskAward, TakeAchievementTaskAwardReqMsg,
                           TakeAchievementTaskAwardAckMsg>);
    handlers.Add(ClaimDailyBigAward);
    handlers.Add(ClaimWeekBigAward);
    handlers.Add(ClaimMonthBigAward);
    handlers.Add(ClaimProgressTask);
    handlers.Add(ClaimProgressPart);
    handlers.Add(ClaimChallengePart);
    handlers.Add(ClaimAdvancedStage);
    handlers.Add(NoteRating);
}

}  // namespace
}  // namespace sandbox
