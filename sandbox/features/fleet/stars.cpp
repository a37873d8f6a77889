// Members earn stars with their daily tasks. Once the fleet has enough stars, every member who has earned one can claim
// the reward.
#include "config/fleet_activity_task_raw.h"
#include "config/system_config.h"
#include "config/task_target_raw.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/fleet/deeds.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/mail.h"

namespace sandbox {
namespace {

// Today is one of these days, so six earlier ones are kept beside it.
constexpr int kDaysThatCount = 7;

// Reads the last entry without comparing its date. It belongs to today only because
// BeginDayOfFleet opens a new entry each day, even when no star has been earned.
uint32_t StarsOfToday(const Fleet& fleet) {
    const auto& days = fleet.info.activity_info().days_star();
    return days.empty() ? 0 : days.rbegin()->day_stars();
}

// Adds the task on first use, with no progress and unfinished, so callers need not prepare a new
// day or a new row of the table.
protocol::CommonTaskDetail& TaskOf(FleetDuty& duty, uint32_t id) {
    for (auto& task : *duty.activity.mutable_tasks())
        if (task.task_base().task_id() == id) return task;
    auto& task = *duty.activity.add_tasks();
    task.mutable_task_base()->set_task_id(id);
    return task;
}

// Returns one star for each kind of task whose tasks are all finished.
uint32_t StarsFor(FleetDuty& duty) {
    std::map<int, bool> isDone;
    for (const fleet_activity_task_raw* row : fleet_activity_task_raw::GetDataList()) {
        const bool isFinished = TaskOf(duty, row->id).is_finished();
        // emplace inserts true only for the first task of a kind and otherwise finds the existing
        // entry, which one unfinished task then turns false. Kinds 1, 1, 2 with finished,
        // unfinished, finished give false for 1 and true for 2, so one star.
        isDone.emplace(row->star, true).first->second &= isFinished;
    }
    return static_cast<uint32_t>(std::ranges::count_if(isDone, [](const auto& entry) { return entry.second; }));
}

void CountForTasks(FleetDuty& duty, const Progress& progress) {
    for (const fleet_activity_task_raw* row : fleet_activity_task_raw::GetDataList()) {
        const task_target_raw* target = task_target_raw::GetData(row->target);
        protocol::CommonTaskDetail& task = TaskOf(duty, row->id);
        // Finished tasks keep their state until the next day. Rows without a target make no
        // progress.
        if (!target || task.is_finished()) continue;
        const auto before = static_cast<int64_t>(task.task_base().progress_count());
        // Capped at the target so that the comparison below can test for equality: with a target
        // of 5, a step from 3 to 6 is stored as 5 and finishes the task.
        const int64_t count = std::min(progress.CountAfter(*target, before), target->progress_count);
        task.mutable_task_base()->set_progress_count(count);
        task.set_is_finished(count == target->progress_count);
    }
}

// Progress made while the player is in no fleet is not counted.
void CountForStars(Player& player, const Progress& progress) {
    Fleet* fleet = FleetOf(player);
    if (!fleet) return;
    FleetDuty& duty = player.Record<FleetDuty>();
    CountForTasks(duty, progress);
    const uint32_t stars = StarsFor(duty);
    // Stars can drop if the table gets a new task. The unsigned difference then wraps, and the
    // cast makes it negative again: 1 - 2 becomes -1, and nothing is taken from the fleet.
    const int gained = static_cast<int>(stars - duty.activity.stars());
    if (gained <= 0) return;
    // Stored before Did, because GotFleetStars counts for task targets itself (see targets.cpp).
    // If that leads back here, the same stars must not be gained twice.
    duty.activity.set_stars(stars);
    AddStars(*fleet, Today(), gained);
    Did(player, GotFleetStars{gained});
}

FleetDuty& DutyOrRefuse(Player& player) {
    if (!FleetOf(player)) Refuse(protocol::RcFleetMemberNotFound, "the player is in no fleet");
    return player.Record<FleetDuty>();
}

// Compares days, not hours: a check-in shortly before the change of day allows another shortly
// after it.
bool MayCheckIn(const FleetDuty& duty) { return DayOf(duty.lastCheckIn) != Today(); }

void AnswerCanCheckIn(Player& player, const protocol::FleetMemberCanCheckinReqMsg&,
                      protocol::FleetMemberCanCheckinAckMsg& answer) {
    answer.set_can_checkin(MayCheckIn(DutyOrRefuse(player)));
}

void CheckIn(Player& player, const protocol::FleetMemberCheckinReqMsg&, protocol::FleetMemberCheckinAckMsg& answer) {
    FleetDuty& duty = DutyOrRefuse(player);
    // Filled in before the possible refusal, so the answer already has the earlier time; a
    // successful check-in replaces it below.
    answer.set_last_checkin_ts(static_cast<int32_t>(duty.lastCheckIn));
    if (!MayCheckIn(duty)) Refuse(protocol::RcFleetCheckinCd, "the player has checked in today");
    duty.lastCheckIn = NowInSeconds();
    answer.set_last_checkin_ts(static_cast<int32_t>(duty.lastCheckIn));
    Did(player, CheckedInWithFleet{});
}

// Marks the player's daily chest as claimed. Returns nothing if no chest is due.
Items TakeChest(Player& player, const Fleet& fleet) {
    // ActivityOf decides on all conditions: not yet claimed, at least one star of the player's
    // own, and enough stars of the fleet.
    if (!ActivityOf(player.world, fleet, player.Id()).has_reward()) return {};
    // Marked before the items are handed out, so a caller must deliver what this returns; a second
    // call returns nothing.
    player.Record<FleetDuty>().hasClaimed = true;
    return {{SystemConfig::FleetActivityQuestRewardItemCfgId, SystemConfig::FleetActivityQuestRewardItemCount}};
}

void ClaimReward(Player& player, const protocol::FleetActivityStarsRewardReqMsg&,
                 protocol::FleetActivityStarsRewardAckMsg&) {
    const Fleet* fleet = FleetOf(player);
    // Being in no fleet and having no chest due both end in an empty list, and so in the same
    // refusal.
    const Items chest = fleet ? TakeChest(player, *fleet) : Items();
    if (chest.empty()) Refuse(protocol::RcReward, "there is nothing for the player");
    Grant(player, chest, protocol::IcsFleetActivityStarsReward);
}

void BeginDayOfFleets(World& world) {
    for (Player* player : world.Players()) {
        // Must come before the reset below, which erases the player's stars and claim, and before
        // BeginDayOfFleet, after which StarsOfToday would read the new day's count.
        if (const Fleet* fleet = FleetOf(*player)) MailUnclaimedChest(*player, *fleet);
        FleetDuty& duty = player->Record<FleetDuty>();
        // Everything but the check-in time returns to its default. Losing that time would allow a
        // second check-in on the same day.
        duty = {.lastCheckIn = duty.lastCheckIn};
    }
    for (auto& [id, fleet] : AllFleets(world)) BeginDayOfFleet(fleet);
}

// Moves the player's daily tasks from the fleet, where older saved games contain them, to the player.
void TakeDutyFromFleet(Player& player) {
    Fleet* fleet = FleetOf(player);
    if (!fleet) return;
    // extract also removes the entry from the fleet, so a later load finds nothing there and does
    // not overwrite newer progress.
    if (auto old = fleet->duties.extract(player.Id())) player.Record<FleetDuty>() = std::move(old.mapped());
}

GATHERED(Handlers& handlers) {
    handlers.Add(AnswerCanCheckIn);
    handlers.Add(CheckIn);
    handlers.Add(ClaimReward);
    handlers.AddListener(CountForStars);
    handlers.onWorldDay.Add(BeginDayOfFleets);
    handlers.onLoad.Add(TakeDutyFromFleet);
}

}  // namespace

// Compares only with the last entry, so days must be added in ascending order. If the last entry
// is for day 10, a call for day 11 appends one, and further calls for day 11 add to it. A count of
// 0 just opens the day.
void AddStars(Fleet& fleet, int64_t day, int count) {
    auto& days = *fleet.info.mutable_activity_info()->mutable_days_star();
    const uint32_t time = static_cast<uint32_t>(BeginningOfDay(day));
    if (days.empty() || days.rbegin()->day_time() != time) days.Add()->set_day_time(time);
    days.rbegin()->set_day_stars(days.rbegin()->day_stars() + count);
}

// Starts today's count of stars with all those that simulated members (see extras.h) earn today.
void BeginDayOfFleet(Fleet& fleet) {
    AddStars(fleet, Today(), 0);
    auto& days = *fleet.info.mutable_activity_info()->mutable_days_star();
    // Entries are in order of time, so the oldest are at the front: with 8 entries, the first is
    // deleted.
    if (days.size() > kDaysThatCount) days.DeleteSubrange(0, days.size() - kDaysThatCount);
    // Adds to the count instead of setting it, so this function must run once a day for each
    // fleet. Players' stars arrive through CountForStars instead.
    for (const FleetMember& member : fleet.members)
        if (IsExtra(member.player_id())) AddStars(fleet, Today(), StarsOfExtra(member.player_id(), Today()));
}

protocol::FleetMemberActivity ActivityOf(World& world, const Fleet& fleet, uint64_t memberId) {
    Player* player = world.FindPlayer(memberId);
    // A copy, so the changes below do not reach the player's record. Members without a player,
    // such as extras, start from an empty one.
    const FleetDuty duty = player ? player->Record<FleetDuty>() : FleetDuty();
    protocol::FleetMemberActivity activity = duty.activity;
    activity.set_player_id(memberId);
    // Extras have no record of tasks; their stars follow from their id and the day.
    if (IsExtra(memberId)) activity.set_stars(StarsOfExtra(memberId, Today()));
    activity.set_has_reward(!duty.hasClaimed && activity.stars() > 0 &&
                            static_cast<int>(StarsOfToday(fleet)) >= SystemConfig::FleetMaxActivityQuestStars);
    return activity;
}

void MailUnclaimedChest(Player& player, const Fleet& fleet) {
    if (IsStranger(player)) return;  // simulated players read no mail
    // TakeChest marks the chest as claimed, so the mail and ClaimReward cannot both deliver it.
    if (const Items chest = TakeChest(player, fleet); !chest.empty()) SendMail(player, letter::FleetChest, chest);
}

}  // namespace sandbox
