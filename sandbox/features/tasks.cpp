// Tasks: the lists that a player has, what his client reports of them, and their rewards. The daily and the advanced
// list are new every day, the weekly and the monthly one after their big reward.
// TODO(UITaskWindow): listeners to the deeds count the targets of config/task_types.h, and send the lists' notices.
#include "config/mini_game_info_raw.h"
#include "config/pre_condition_raw.h"
#include "config/system_config.h"
#include "config/task_achievement_raw.h"
#include "config/task_advanced_raw.h"
#include "config/task_advanced_stage_reward_raw.h"
#include "config/task_challenge_part_reward_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_daily_raw.h"
#include "config/task_monthly_raw.h"
#include "config/task_progress_raw.h"
#include "config/task_progress_stage_reward_raw.h"
#include "config/task_weekly_raw.h"
#include "protocol/mini_game/mini_game.pb.h"
#include "protocol/task/periodic_task_awards.pb.h"
#include "protocol/task/progress_task_awards.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "protocol/task/task_updates.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using TaskRecords = google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>;

constexpr int kConditionOfLevel = 2;  // a type of pre_condition; tasks have no others

// --- The lists

template <class Row>
TaskRecords& TasksOf(Player& player) {
    // The mutable_ accessors create a missing sub-message, so a new player gets an empty list here
    // and not an error. The result refers to the stored list itself, and what callers change in it
    // is changed in the player's assets.
    protocol::PlayerAssets& assets = player.Assets();
    // The last branch has no test of its own: task_progress_raw ends there, and so would a new
    // table that gets no branch. Add a branch here before using another Row with the functions
    // below.
    if constexpr (std::is_same_v<Row, task_daily_raw>) return *assets.mutable_daily_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_weekly_raw>) return *assets.mutable_week_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_monthly_raw>) return *assets.mutable_month_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_challenge_raw>)
        return *assets.mutable_challenge_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_advanced_raw>)
        return *assets.mutable_advanced_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_achievement_raw>)
        return *assets.mutable_achievement_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, mini_game_info_raw>)
        return *assets.mutable_mini_game_info()->mutable_client_tasks();
    else return *assets.mutable_progress_task_info()->mutable_part_info()->mutable_tasks();
}

// Serves as the projection with which the searches below compare the records of a list by task id.
uint32_t IdOfTask(const protocol::CommonTaskDetail& task) { return task.task_base().task_id(); }

// Finds the player's own record of a task, which is not the same as the task being in the table: a
// row that was not handed out to him is refused too. Code after a Refuse relies on control not
// coming back, as the dereference of found does here. The reference points into the list, so do
// not keep it across a Clear of that list.
template <class Row>
protocol::CommonTaskDetail& TaskOrRefuse(Player& player, uint32_t id) {
    TaskRecords& tasks = TasksOf<Row>(player);
    const auto found = std::ranges::find(tasks, id, IdOfTask);
    if (found == tasks.end()) Refuse(protocol::RcTaskId, "he has no task {} of {}", id, Row::kTable.name);
    return *found;
}

// Those that he has already stay as they are.
template <class Row>
void HandOut(
    Player& player, const std::function<bool(const Row&)>& isForHim = [](const Row&) { return true; }) {
    TaskRecords& tasks = TasksOf<Row>(player);
    // Records whose row has left the table go first, so that later lookups of the row by a
    // record's id find one.
    DropWhereRowIsGone<Row>(tasks, IdOfTask);
    // The filter decides about new records alone; a task that he has stays even if the filter
    // would now turn it down. The filter runs before the search for a duplicate, so it sees each
    // row of the table, in table order. HandOutChallenges depends on that, because its filter also
    // creates entries.
    for (const Row* row : Row::GetDataList())
        if (isForHim(*row) && std::ranges::count(tasks, static_cast<uint32_t>(row->id), IdOfTask) == 0)
            tasks.Add()->mutable_task_base()->set_task_id(row->id);
}

// Gives the seconds until the list is due when it is not yet.
template <class Row, class List>
uint32_t RenewIfDue(Player& player, List& list, int secondOfDay) {
    // The latest moment at which the clock passed secondOfDay. With a day of 86400 seconds,
    // secondOfDay 18000 and the time 100000, the remainder is 82000 and today is 18000, so the
    // list is due again in 18000 + 86400 - 100000 = 4400 seconds. At 110000 the remainder is 5600
    // and today is 104400, and a list stamped 18000 is renewed.
    const auto today = static_cast<uint32_t>(NowInSeconds() - (NowInSeconds() - secondOfDay) % kSecondsOfDay);
    if (list.last_refresh_time() >= today) return static_cast<uint32_t>(today + kSecondsOfDay - NowInSeconds());
    // Clears the whole message and not just its tasks, so the flags and counters kept beside them
    // start over as well: the big reward of the daily list, the finished count and the claimed
    // stages of the advanced one. The stamp has to be set after this, or it would be wiped too.
    // The list must be the message that TasksOf<Row> reads, because HandOut fills that one.
    list.Clear();
    list.set_last_refresh_time(today);
    // A row is left out if one of its level conditions asks for more than the player's level: with
    // a condition of level 10 he gets it at 10 but not at 9. Ids without a row and conditions of
    // another type hold nothing back. The level counts at the moment of renewal, so a task that he
    // grows into later that day comes with the next list.
    HandOut<Row>(player, [&](const Row& row) {
        return std::ranges::none_of(row.pre_condition, [&](int id) {
            const auto* condition = pre_condition_raw::GetData(id);
            return condition && condition->type == kConditionOfLevel && player.Level() < condition->p1;
        });
    });
    // Zero means that the list was renewed just now. It cannot be mistaken for a waiting time,
    // because the remainder above is less than a day and at least one second is left.
    return 0;
}

uint32_t RenewDailyTasks(Player& player) {
    return RenewIfDue<task_daily_raw>(player, *player.Assets().mutable_daily_tasks(),
                                      SystemConfig::TaskDailyRefreshTime);
}

uint32_t RenewAdvancedTasks(Player& player) {
    return RenewIfDue<task_advanced_raw>(player, *player.Assets().mutable_advanced_task_info(),
                                         SystemConfig::AdvancedTaskRefreshTime);
}

// Makes a row the current task of the progress line. All tasks of its part are in the list at
// once, and cur_doing_task_id tells which one is next to be claimed. Calling it again for the same
// row, as each login does, keeps the progress made.
void BeginProgressTask(Player& player, const task_progress_raw& task) {
    auto& part = *player.Assets().mutable_progress_task_info()->mutable_part_info();
    // Entering another part drops the tasks, the finished ids and the awarded count of the old
    // one. This must come before the setters, whose values it would erase.
    if (static_cast<int>(part.part()) != task.part) part.Clear();
    part.set_part(task.part);
    part.set_cur_doing_task_id(task.id);
    HandOut<task_progress_raw>(player, [&](const auto& row) { return row.part == task.part; });
}

// Gives null when the player has no entry for the type yet. Otherwise the pointer leads to the
// stored entry, so setting its part moves the player on.
protocol::ChallengeTaskTypePartInfo* FindChallengePart(Player& player, int type) {
    for (auto& part : *player.Assets().mutable_challenge_task_info()->mutable_type_parts())
        if (static_cast<int>(part.type()) == type) return &part;
    return nullptr;
}

// Hands out the challenges of the part that the player is in, separately for each type. Records of
// earlier parts stay in the list, since HandOut removes a record only when its row is gone.
void HandOutChallenges(Player& player) {
    HandOut<task_challenge_raw>(player, [&](const auto& row) {
        auto* part = FindChallengePart(player, row.type);
        // The first row of a type in table order sets the part in which the player starts, so the
        // rows of the starting part have to come first. If a type has rows of parts 1, 1 and 2,
        // the first creates the entry with part 1, the second matches it and the third is held
        // back until the part is 2.
        if (!part) {
            part = player.Assets().mutable_challenge_task_info()->add_type_parts();
            part->set_type(row.type);
            part->set_part(row.part);
        }
        return static_cast<int>(part->part()) == row.part;
    });
}

// Brings all lists up to date at login. The waiting times that the two renewals return are of no
// use here and are dropped.
void HandOutTasks(Player& player, const LoggedIn&) {
    RenewDailyTasks(player);
    RenewAdvancedTasks(player);
    // These lists have no date. A login adds rows that are new in the table and leaves the
    // progress alone; the weekly and monthly lists start over in ClaimAndStartOver.
    HandOut<task_weekly_raw>(player);
    HandOut<task_monthly_raw>(player);
    HandOut<task_achievement_raw>(player);
    HandOut<mini_game_info_raw>(player, &mini_game_info_raw::IsClientTask);
    HandOutChallenges(player);
    // The number of claimed progress tasks is also the index of the next row: after 0 claims the
    // first row is current, after 5 the sixth. Reordering the table or inserting rows before that
    // index therefore changes which task a player is at. When the number reaches the size of the
    // table, the line is complete and nothing is begun.
    const auto& line = task_progress_raw::GetDataList();
    if (const auto& progress = player.Assets().progress_task_info(); progress.total_awarded_task_num() < line.size())
        BeginProgressTask(player, *line[progress.total_awarded_task_num()]);
}

void RefreshDailyTasks(Player& player, const protocol::RefreshDailyTaskReqMsg&,
                       protocol::RefreshDailyTaskAckMsg& answer) {
    // A value above zero means that the list was not due and is unchanged. As the login renews it
    // too, this request succeeds when the hour of renewal has passed since the last renewal.
    answer.set_left_second(RenewDailyTasks(player));
    if (answer.left_second() > 0) Refuse(protocol::RcTime, "he has today's");
    *answer.mutable_daily_tasks() = player.Assets().daily_tasks();
}

void RefreshAdvancedTasks(Player& player, const protocol::RefreshAdvancedTaskReqMsg&,
                          protocol::RefreshAdvancedTaskAckMsg& answer) {
    answer.set_left_second(RenewAdvancedTasks(player));
    // As with the daily list, zero means a fresh list, and just then is it copied into the answer.
    if (answer.left_second() > 0) Refuse(protocol::RcTime, "he has today's");
    *answer.mutable_advanced_task_info() = player.Assets().advanced_task_info();
}

// --- Progress

// The count is believed. It never falls, and the table says when it is enough.
template <class Row>
const protocol::CommonTaskDetail& TakeReport(Player& player, const protocol::ClientUpdateTaskReqMsg& report) {
    protocol::CommonTaskDetail& task = TaskOrRefuse<Row>(player, report.task_id());
    const Row& row = RowOrRefuse<Row>(report.task_id());
    // Tasks that the client does not count cannot be moved by a report, even if they are in the
    // player's list.
    if (!row.IsClientTask()) Refuse(protocol::RcTaskId, "the server counts task {}", row.id);
    // A finished task is returned as it is. That keeps the steps after the finish, such as the
    // count of advanced tasks, from running twice for one task.
    if (task.is_finished()) return task;
    const auto needed = static_cast<uint64_t>(row.TaskTarget()->progress_count);
    auto& base = *task.mutable_task_base();
    // The report carries a total and not an increase. With 10 needed and 4 stored, a report of 7
    // stores 7, a later 3 leaves it at 7, and 25 is cut to 10 and finishes the task.
    base.set_progress_count(std::min(needed, std::max(base.progress_count(), report.progress_count())));
    base.set_last_update_time(NowInSeconds());
    if (base.progress_count() < needed) return task;

    task.set_is_finished(true);
    // Only the progress part keeps a separate list of finished ids. BeginProgressTask empties it
    // when the part changes.
    if constexpr (std::is_same_v<Row, task_progress_raw>)
        player.Assets().mutable_progress_task_info()->mutable_part_info()->add_finished_tasks(row.id);
    if constexpr (std::is_same_v<Row, task_advanced_raw>) {
        // This count decides in ClaimAdvancedStage which stages are open. It falls back to zero
        // when the advanced list is renewed, so the stages are earned anew with each list.
        auto& advanced = *player.Assets().mutable_advanced_task_info();
        advanced.set_total_finished_task_num(advanced.total_finished_task_num() + 1);
        protocol::UpdateAdvancedTaskTotalFinishedTaskNumNtfMsg notice;
        notice.set_total_finished_task_num(advanced.total_finished_task_num());
        player.Send(notice);
    }
    return task;
}

// Turns the list named in the report into the table type that TakeReport needs. The default case
// has no return because Refuse does not come back. The result refers to the player's stored
// record.
const protocol::CommonTaskDetail& TakeReportOfAnyList(Player& player, const protocol::ClientUpdateTaskReqMsg& report) {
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
    answer.set_progress_count(task.task_base().progress_count());
    answer.set_is_finished(task.is_finished());
    // For the other lists the answer is enough; a mini game's whole record goes out in a notice as
    // well.
    if (request.daily_or_week() != protocol::TaskDwtMiniGame) return;
    protocol::UpdateMiniGameCampaignNtfMsg notice;  // the client does not take these from the answer
    *notice.add_task_infos() = task;
    player.Send(notice);
}

// --- Rewards

template <class Row, protocol::ItemChgSource source, class Request, class Answer>
void ClaimTask(Player& player, const Request& request, Answer& answer) {
    answer.set_task_id(request.task_id());
    protocol::CommonTaskDetail& task = TaskOrRefuse<Row>(player, request.task_id());
    if (!task.is_finished()) Refuse(protocol::RcTaskUnfinished, "task {} is not finished", request.task_id());
    if (task.is_awarded()) Refuse(protocol::RcTaskAwarded, "he has the reward of task {}", request.task_id());
    task.set_is_awarded(true);
    const Row& row = RowOrRefuse<Row>(request.task_id());
    Items reward = ItemsOfPackage(row.reward);
    // Compiled only for tables whose rows have this field; the others skip it without needing an
    // empty column. Both packages are joined, so the player gets them in one grant.
    if constexpr (requires { row.reward_in_temp_bag; })
        std::ranges::copy(ItemsOfPackage(row.reward_in_temp_bag), std::back_inserter(reward));
    Grant(player, reward, source);
}

void ClaimDailyBigAward(Player& player, const protocol::TakeDailyTaskBigAwardReqMsg&,
                        protocol::TakeDailyTaskBigAwardAckMsg&) {
    auto& daily = *player.Assets().mutable_daily_tasks();
    if (daily.taked_big_award()) Refuse(protocol::RcTaskAwarded, "he has today's");
    // It is enough that the tasks are finished; their own rewards may still be unclaimed. The flag
    // set below goes back to false when RenewIfDue clears the list.
    if (!std::ranges::all_of(daily.tasks(), &protocol::CommonTaskDetail::is_finished))
        Refuse(protocol::RcTaskUnfinished, "a task is open");
    daily.set_taked_big_award(true);
    Grant(player, ItemsOfPackage(SystemConfig::TaskDailyReward), protocol::IcsDailyTaskBigAward);
}

// All have to be claimed first, or their rewards would be lost.
template <class Row>
void ClaimAndStartOver(Player& player, int package, protocol::ItemChgSource source) {
    // The test for an empty list is needed because all_of is true for one, and the reward would
    // then be paid for no tasks.
    TaskRecords& tasks = TasksOf<Row>(player);
    if (tasks.empty() || !std::ranges::all_of(tasks, &protocol::CommonTaskDetail::is_awarded))
        Refuse(protocol::RcTaskUnfinished, "a task is not claimed");
    // The old records must go before HandOut, which would otherwise keep them, finished and
    // claimed, and add nothing.
    tasks.Clear();
    HandOut<Row>(player);
    Grant(player, ItemsOfPackage(package), source);
}

void ClaimWeekBigAward(Player& player, const protocol::TakeWeekTaskBigAwardReqMsg&,
                       protocol::TakeWeekTaskBigAwardAckMsg&) {
    ClaimAndStartOver<task_weekly_raw>(player, SystemConfig::TaskWeeklyReward, protocol::IcsWeekTaskBigAward);
}

void ClaimMonthBigAward(Player& player, const protocol::TakeMonthTaskBigAwardReqMsg&,
                        protocol::TakeMonthTaskBigAwardAckMsg&) {
    ClaimAndStartOver<task_monthly_raw>(player, SystemConfig::TaskMonthlyReward, protocol::IcsMonthTaskBigAward);
}

void ClaimProgressTask(Player& player, const protocol::TakeProgressTaskAwardReqMsg& request,
                       protocol::TakeProgressTaskAwardAckMsg& answer) {
    ClaimTask<task_progress_raw, protocol::IcsTakeProgresssTaskAward>(player, request, answer);
    auto& progress = *player.Assets().mutable_progress_task_info();
    if (request.task_id() != progress.part_info().cur_doing_task_id()) Refuse(protocol::RcTaskId, "it is not its turn");
    // Moves the index of the line on by one. The count of the part is raised before
    // BeginProgressTask, which sets it back to zero if the next row opens a new part; raised
    // afterwards, it would begin that part at 1.
    progress.set_total_awarded_task_num(progress.total_awarded_task_num() + 1);
    progress.mutable_part_info()->set_part_awarded_task_num(progress.part_info().part_awarded_task_num() + 1);
    if (const auto& line = task_progress_raw::GetDataList(); progress.total_awarded_task_num() < line.size()) {
        BeginProgressTask(player, *line[progress.total_awarded_task_num()]);
    } else {
        // With 12 rows, the twelfth claim makes the number 12 and ends here. The flag has to be
        // kept outside the part, because ClaimProgressPart can no longer compare part numbers once
        // the part is cleared.
        progress.set_taked_last_task_award(true);
        progress.clear_part_info();
    }
    *answer.mutable_progress_task_info() = progress;
    answer.mutable_progress_task_info()->clear_taked_part_award_parts();  // the client adds those that it knows
}

void ClaimProgressPart(Player& player, const protocol::TakeProgressTaskPartAwardReqMsg& request,
                       protocol::TakeProgressTaskPartAwardAckMsg& answer) {
    answer.set_part(request.part());
    // Refuses part numbers that have no row. After the last task this is what limits the number,
    // as the comparison below is then skipped.
    const auto& stage = RowOrRefuse<task_progress_stage_reward_raw>(request.part());
    auto& progress = *player.Assets().mutable_progress_task_info();
    // A part counts as done when the player is in a later one: in part 3 he can claim 1 and 2 but
    // not 3. The last part has no later one, so it opens with taked_last_task_award.
    if (!progress.taked_last_task_award() && progress.part_info().part() <= request.part())
        Refuse(protocol::RcTaskUnfinished, "he is not through part {}", stage.id);
    if (std::ranges::count(progress.taked_part_award_parts(), request.part()) > 0)
        Refuse(protocol::RcTaskAwarded, "he has the reward of part {}", stage.id);
    progress.add_taked_part_award_parts(request.part());
    Grant(player, ItemsOfPackage(stage.reward), protocol::IcsTakeProgresssTaskPartAward);
}

void ClaimChallengePart(Player& player, const protocol::TakeChallengeTaskPartAwardReqMsg& request,
                        protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
    const int type = static_cast<int>(request.type()), number = static_cast<int>(request.part());
    auto* part = FindChallengePart(player, type);
    if (!part || part->part() != request.part()) Refuse(protocol::RcTaskId, "he is not in that part");
    // The flag is set for the last part of a type alone. Earlier parts are protected by the
    // number, which has moved on after their claim, so that the test above refuses them.
    if (part->awarded()) Refuse(protocol::RcTaskAwarded, "he has the reward of that part");
    const auto& rows = task_challenge_raw::GetTaskList(type);
    // Each task of the part must be claimed and not just finished, because the player moves on
    // from the part below.
    for (const auto* row : rows)
        if (row->part == number && !TaskOrRefuse<task_challenge_raw>(player, row->id).is_awarded())
            Refuse(protocol::RcTaskUnfinished, "task {} is not claimed", row->id);
    for (const auto* reward : task_challenge_part_reward_raw::GetDataList())
        if (reward->type == type && reward->part == number)
            Grant(player, ItemsOfPackage(reward->reward), protocol::IcsTakeChallengeTaskPartAward);

    // Parts of a type have to be numbered without gaps. With parts 1 to 3, claiming 2 leads to 3,
    // while claiming 3 finds no 4, so the number stays and the part is marked as awarded.
    if (std::ranges::count(rows, number + 1, &task_challenge_raw::part) > 0) part->set_part(number + 1);
    else part->set_awarded(true);
    // Runs after the new number is set, since its filter compares rows with that number. The loop
    // below then finds the new tasks; after the last part no row matches and the answer carries
    // none.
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
    // The number must be exactly that of a stage. With stages at 5 and 10 and 7 tasks finished, a
    // claim for 5 passes, one for 10 is refused as unfinished and one for 6 as no stage.
    const auto stage =
        std::ranges::find(stages, static_cast<int>(count), &task_advanced_stage_reward_raw::finish_task_num);
    if (stage == stages.end()) Refuse(protocol::RcConfig, "no stage has {} tasks", count);
    auto& advanced = *player.Assets().mutable_advanced_task_info();
    if (advanced.total_finished_task_num() < count) Refuse(protocol::RcTaskUnfinished, "he has not finished {}", count);
    if (std::ranges::count(advanced.awarded_finished_task_num_stage(), count) > 0)
        Refuse(protocol::RcTaskAwarded, "he has the reward for {}", count);
    // Claimed stages are remembered by their number of tasks, not by a row id. The list is emptied
    // together with the finished count at the next renewal.
    advanced.add_awarded_finished_task_num_stage(count);
    Grant(player, ItemsOfPackage((*stage)->reward), protocol::IcsTakeAdvancedTaskFinishedTaskNumStageAward);
}

void NoteRating(Player& player, const protocol::GameRankReqMsg&, protocol::GameRankAckMsg&) {
    // Just sets a flag, so repeating the request changes nothing more.
    player.Assets().mutable_achievement_task_info()->set_game_rank(true);
}

GATHERED(Handlers& handlers) {
    using namespace protocol;
    handlers.AddListener(HandOutTasks);
    handlers.Add(RefreshDailyTasks);
    handlers.Add(RefreshAdvancedTasks);
    handlers.Add(UpdateClientTask);
    // ClaimTask is a template, so each list names its table, source and messages here. Progress
    // tasks are missing among these because their claim must also advance the line, which
    // ClaimProgressTask does around ClaimTask.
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
