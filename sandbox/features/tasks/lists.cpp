// The daily and advanced lists are renewed every day, the weekly and monthly ones when the player claims the reward for
// the whole list.
#include "sandbox/features/tasks/lists.h"

#include "config/pre_condition_raw.h"
#include "config/system_config.h"
#include "config/task_advanced_stage_reward_raw.h"
#include "protocol/task/task_refresh.pb.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/targets.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/battle_pass.h"
#include "sandbox/features/mail.h"

namespace sandbox {
namespace {

// Keeps a player's task lists filled and carries their progress across renewals. HandOut is the
// shared step: it adds a record for each wanted table row that the list lacks, then counts what
// the player has achieved already. Daily and advanced tasks reach it through RenewIfDue, which
// mails unclaimed rewards before it empties the old list. Login runs through all the lists, while
// two requests renew the daily and advanced ones on demand. SetCount changes the count and the
// finished flag together, and the other task files rely on it too.
constexpr int kConditionOfLevel = 2;  // type of the rows of pre_condition that require a level

template <class Row>
void HandOut(
    Player& player, const std::function<bool(const Row&)>& isWanted = [](const Row&) { return true; }) {
    TaskRecords& tasks = TasksOf<Row>(player);
    DropWhereRowIsGone<Row>(tasks, IdOfTask);
    // Only missing ids are added, so a repeated handout keeps counts and claimed rewards. With
    // rows 1, 2 and 3 and records 1 and 3, only 2 is added. A record that isWanted now rejects
    // stays in the list.
    for (const Row* row : Row::GetDataList())
        if (isWanted(*row) && std::ranges::count(tasks, static_cast<uint32_t>(row->id), IdOfTask) == 0)
            tasks.Add()->mutable_task_base()->set_task_id(row->id);
    // This also covers the older records, which is harmless because SetCount skips finished tasks
    // and never lowers a count. The row is dereferenced unchecked, so records without a row must
    // be dropped first.
    for (auto& task : tasks) {
        const Row& row = *Row::GetData(static_cast<int>(IdOfTask(task)));
        if (row.TaskTarget() && IsItsTurn(player, row))
            SetCount(task, *row.TaskTarget(), CountAtStart(player, *row.TaskTarget()));
    }
}

// Mails the items in `left` and the unclaimed rewards for finished tasks. Stamps (points for the battle pass of `day`)
// are added at once instead, because the pass may be over when the player opens the mail.
template <class Row>
void MailForgottenRewards(Player& player, Items left, int64_t day) {
    // The old records have not been through HandOut again, so their rows may be gone from the
    // table by now. Items for the temporary bag are granted directly and never enter the letter.
    for (const auto& task : TasksOf<Row>(player)) {
        const Row* row = Row::GetData(static_cast<int>(IdOfTask(task)));
        if (!row || !task.is_finished() || task.is_awarded()) continue;
        std::ranges::copy(ItemsOfPackage(row->reward), std::back_inserter(left));
        GrantToTemporaryBag(player, row->reward_in_temp_bag);
    }
    int64_t stamps = 0;
    // The predicate also adds up the stamps it removes. From 3 stamps, 10 coins and 2 stamps, it
    // leaves the coins for the letter and 5 points for the pass.
    std::erase_if(left, [&](const Item& item) {
        if (item.id != SystemConfig::BattlePassPointId) return false;
        stamps += item.count;
        return true;
    });
    if (stamps > 0) AddPassPoints(player, stamps, day);
    if (!left.empty()) SendMail(player, letter::Tasks, left);
}

Items ForgottenBigRewards(const protocol::DailyTasks& daily) {
    // The check for an empty list matters because all_of is true for no tasks, which would earn
    // the reward for nothing.
    const bool isDue = !daily.taked_big_award() && !daily.tasks().empty() &&
                       std::ranges::all_of(daily.tasks(), &protocol::CommonTaskDetail::is_finished);
    return isDue ? ItemsOfPackage(SystemConfig::TaskDailyReward) : Items();
}

Items ForgottenBigRewards(const protocol::AdvancedTaskInfo& advanced) {
    Items rewards;
    // Each stage is judged by itself. With 7 finished tasks, stages at 3, 5 and 10, and stage 3
    // claimed, only the package of stage 5 is due.
    for (const auto* stage : task_advanced_stage_reward_raw::GetDataList()) {
        const auto count = static_cast<uint32_t>(stage->finish_task_num);
        if (count <= advanced.total_finished_task_num() &&
            std::ranges::count(advanced.awarded_finished_task_num_stage(), count) == 0)
            std::ranges::copy(ItemsOfPackage(stage->reward), std::back_inserter(rewards));
    }
    return rewards;
}

// Creates new tasks if a new day has begun, and returns 0. Otherwise, returns the seconds until the next day.
template <class Row, class List>
uint32_t RenewIfDue(Player& player, List& list, int secondOfDay) {
    // Local time is shifted so that the day starts at secondOfDay. With a start at 05:00 and a
    // local time of 03:00, the remainder is 22 hours, so "today" began yesterday at 05:00.
    const int64_t sinceRenewal = (NowInSeconds() + ZoneHours() * int64_t{3600} - secondOfDay) % kSecondsOfDay;
    const auto today = static_cast<uint32_t>(NowInSeconds() - sinceRenewal);
    const uint32_t last = list.last_refresh_time();
    // The last renewal is on a later day if the device's clock was ahead.
    const bool isOfToday = last >= today && last < today + kSecondsOfDay;
    // At least 1, since sinceRenewal is less than a day. Callers can therefore take 0 to mean that
    // the list was renewed.
    if (isOfToday) return static_cast<uint32_t>(today + kSecondsOfDay - NowInSeconds());
    // This must come before Clear, because both the single rewards and the big ones are read from
    // the old list. Row and List must name the same list.
    MailForgottenRewards<Row>(player, ForgottenBigRewards(list), DayOf(last));
    // Clear also resets what the list knows about claimed big rewards and finished counts. The
    // renewal time is set afterwards, or it would be wiped as well.
    list.Clear();
    list.set_last_refresh_time(today);
    // Only level conditions hold a task back; other types and unknown ids do not. With p1 = 10,
    // level 9 is turned away and level 10 is accepted. Reaching the level later in the day adds
    // nothing until the next renewal.
    HandOut<Row>(player, [&](const Row& row) {
        return std::ranges::none_of(row.pre_condition, [&](int id) {
            const auto* condition = pre_condition_raw::GetData(id);
            return condition && condition->type == kConditionOfLevel && player.Level() < condition->p1;
        });
    });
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

void HandOutTasks(Player& player, const LoggedIn&) {
    RenewDailyTasks(player);
    RenewAdvancedTasks(player);
    HandOutWeeklyTasks(player);
    HandOutMonthlyTasks(player);
    HandOut<task_achievement_raw>(player);
    HandOut<mini_game_info_raw>(player, &mini_game_info_raw::IsClientTask);
    HandOutChallenges(player);
    // The number of claimed tasks serves as the index of the next one: after 4 claims, line[4] is
    // current. This relies on the order of the table. Once all are claimed, nothing begins.
    const auto& line = task_progress_raw::GetDataList();
    if (const auto& progress = player.Assets().progress_task_info(); progress.total_awarded_task_num() < line.size())
        BeginProgressTask(player, *line[progress.total_awarded_task_num()]);
}

void RefreshDailyTasks(Player& player, const protocol::RefreshDailyTaskReqMsg&,
                       protocol::RefreshDailyTaskAckMsg& answer) {
    answer.set_left_second(RenewDailyTasks(player));
    if (answer.left_second() > 0) Refuse(protocol::RcTime, "the player has today's");
    *answer.mutable_daily_tasks() = player.Assets().daily_tasks();
}

void RefreshAdvancedTasks(Player& player, const protocol::RefreshAdvancedTaskReqMsg&,
                          protocol::RefreshAdvancedTaskAckMsg& answer) {
    answer.set_left_second(RenewAdvancedTasks(player));
    if (answer.left_second() > 0) Refuse(protocol::RcTime, "the player has today's");
    *answer.mutable_advanced_task_info() = player.Assets().advanced_task_info();
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(HandOutTasks);
    handlers.Add(RefreshDailyTasks);
    handlers.Add(RefreshAdvancedTasks);
}

}  // namespace

void HandOutWeeklyTasks(Player& player) { HandOut<task_weekly_raw>(player); }

void HandOutMonthlyTasks(Player& player) { HandOut<task_monthly_raw>(player); }

void BeginProgressTask(Player& player, const task_progress_raw& task) {
    auto& part = *player.Assets().mutable_progress_task_info()->mutable_part_info();
    // Records of another part are dropped, while those of the same part keep their progress and
    // claimed rewards.
    if (static_cast<int>(part.part()) != task.part) part.Clear();
    part.set_part(task.part);
    // Must be set before HandOut, which asks IsItsTurn whether the task may receive its starting
    // count.
    part.set_cur_doing_task_id(task.id);
    HandOut<task_progress_raw>(player, [&](const auto& row) { return row.part == task.part; });
    // HandOut can finish tasks through SetCount alone, without adding them here. Rebuilding the
    // list from the records catches those and avoids duplicates.
    part.clear_finished_tasks();
    for (const auto& record : part.tasks())
        if (record.is_finished()) part.add_finished_tasks(IdOfTask(record));
}

protocol::ChallengeTaskTypePartInfo* FindChallengePart(Player& player, int type) {
    for (auto& part : *player.Assets().mutable_challenge_task_info()->mutable_type_parts())
        if (static_cast<int>(part.type()) == type) return &part;
    return nullptr;
}

void HandOutChallenges(Player& player) {
    HandOut<task_challenge_raw>(player, [&](const auto& row) {
        auto* part = FindChallengePart(player, row.type);
        // The first row of a type in the table decides the part to begin with. If the rows of a
        // new type have parts 1, 1 and 2, the first creates the entry with part 1, the second fits
        // it and the third is left out.
        if (!part) {
            part = player.Assets().mutable_challenge_task_info()->add_type_parts();
            part->set_type(row.type);
            part->set_part(row.part);
        }
        return static_cast<int>(part->part()) == row.part;
    });
}

bool SetCount(protocol::CommonTaskDetail& task, const task_target_raw& target, int64_t count) {
    auto& base = *task.mutable_task_base();
    const auto before = static_cast<int64_t>(base.progress_count());
    // With a target of 10 and 4 so far, a count of 3 stays at 4, and a count of 12 becomes 10.
    const int64_t now = std::min(std::max(before, count), target.progress_count);
    // An unchanged count still passes if it has reached the target, so that an unfinished record,
    // such as one with a target of 0, can be marked finished.
    if (task.is_finished() || (now == before && now < target.progress_count)) return false;
    base.set_progress_count(now);
    base.set_last_update_time(NowInSeconds());
    task.set_is_finished(now >= target.progress_count);
    return true;
}

}  // namespace sandbox
