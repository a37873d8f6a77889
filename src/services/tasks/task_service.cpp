/*
 * Keeps the task lists in step with the server. Login fills them first, because the renewal timers
 * and the client-counted tasks started next read them. Afterwards notices change single tasks,
 * while the daily and advanced lists are requested anew when their renewal is due. Progress goes
 * through TakeProgress into a list, and TellIfFinished announces what can be claimed. Progress
 * counted by the client is sent to the server and takes the same way when the answer arrives.
 */
#include "services/tasks/task_service.h"

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/mini_game/mini_game.pb.h"
#include "protocol/player/login.pb.h"
#include "services/mini_game/mini_game_service.h"
#include "services/player_waits.h"
#include "services/service_manager.h"
#include "services/tasks/client_tasks.h"

namespace {

constexpr int64_t kSecondsBetweenRenewals = 86'400;
constexpr int64_t kFirstPause = 5, kLongestPause = 320;  // seconds between requests while the lists are outdated

// The argument belongs to the caller, while lists and tasks keep what they are given, so they get
// a copy of their own.
template <class Message>
std::shared_ptr<Message> Kept(const Message& message) {
    return std::make_shared<Message>(message);
}

template <class List>
auto* TakeProgress(List& list, const protocol::CommonTaskDetail& detail) {
    // Passing true asks for a progress update only. The result is null for a record without an id.
    return list.TryUpdateTaskData(Kept(detail), true);
}

// Wraps the answer as a notice with one task, so that both take the same way through the lists.
// Only the id, the count and the finished flag are filled in; is_awarded and the update time stay
// at their defaults.
template <class Notice>
Notice AsNotice(const protocol::ClientUpdateTaskAckMsg& answer) {
    Notice notice;
    protocol::CommonTaskDetail& detail = *notice.add_tasks();
    detail.mutable_task_base()->set_task_id(answer.task_id());
    detail.mutable_task_base()->set_progress_count(answer.progress_count());
    detail.set_is_finished(answer.is_finished());
    return notice;
}

}  // namespace

// The requests sent below do not wait, so their answers take effect through the handlers
// registered here.
void TaskService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&TaskService::OnRefreshDailyTaskAckMsg);
    RegisterOnMessageReceived(&TaskService::OnRefreshAdvancedTaskAckMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateDailyTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateWeekTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateMonthTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateProgressTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateChallengeTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateAdvancedTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateAchievementTasksNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnUpdateAdvancedTaskTotalFinishedTaskNumNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnResetAdvancedTaskFinishedTaskNumStageNtfMsg);
    RegisterOnMessageReceived(&TaskService::OnMiniGameTasksUpdated);
    RegisterOnMessageReceived(&TaskService::OnClientTaskUpdateAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeDailyTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeWeekTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeMonthTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeDailyTaskBigAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeWeekTaskBigAwardAckMsg);
    // In spite of its name, this handler is registered for an incoming message.
    RegisterOnMessageReceived(&TaskService::OnTakeMonthTaskBigAwardReqMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeProgressTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeProgressTaskPartAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeChallengeTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeChallengeTaskPartAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeAdvancedTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnTakeAchievementTaskAwardAckMsg);
    RegisterOnMessageReceived(&TaskService::OnGameRankAckMsg);
}

void TaskService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const protocol::PlayerAssets& assets = answer.player_assets();
    mData.Clear();
    mData.DailyTaskList.InitTaskList(Kept(assets.daily_tasks()));
    mData.WeeklyTaskList.InitTaskList(Kept(assets.week_tasks()));
    mData.MonthlyTaskList.InitTaskList(Kept(assets.month_tasks()));
    mData.ProgressTaskList.InitTaskList(Kept(assets.progress_task_info()));
    mData.ChallengeTaskList.InitTaskList(Kept(assets.challenge_task_info()));
    mData.AdvancedTaskList.InitTaskList(Kept(assets.advanced_task_info()));
    mData.AchievementTaskList.InitTaskList(Kept(assets.achievement_task_info()));
    // No copy is made here, so changes to this message are also seen by others that hold it.
    mData.MiniGameTaskList.InitTaskList(Service<MiniGameService>().MiniGameInfo());
    // Needs the filled list, because the next renewal is worked out from its last refresh time.
    StartRefreshDailyTaskTimer();
    StartRefreshAdvanceTaskTimer();
    ClientTasks::Instance().InitClientTasks(mData);
}

void TaskService::ClearOnLogout() {
    for (Renewal* renewal : {&mDailyRenewal, &mAdvancedRenewal}) {
        // The timer is cleared first, because the next statement resets its handle along with the
        // pause. Only the request to send is kept.
        TimeManager::Instance().ClearTimer(renewal->timer);
        *renewal = {renewal->send};
    }
    mData.Clear();
}

// --- Queries

TaskDataBase* TaskService::TryGetTaskData(protocol::TaskDailyOwWeekType taskType, uint32_t taskId) const {
    // Mini-game tasks are not looked up here, so TaskDwtMiniGame gives null like an unknown type.
    switch (taskType) {
        case protocol::TaskDwtDaily: return GetDailyTask(taskId);
        case protocol::TaskDwtWeek: return GetWeekTask(taskId);
        case protocol::TaskDwtMonth: return GetMonthTask(taskId);
        case protocol::TaskDwtProgress: return GetProgressTask(taskId);
        case protocol::TaskDwtChallenge: return GetChallengeTask(taskId);
        case protocol::TaskDwtAdvanced: return GetAdvanceTask(taskId);
        case protocol::TaskDwtAchievement: return GetAchievementTask(taskId);
        default: return nullptr;
    }
}

bool TaskService::IsProgressFinished(uint32_t taskId) const {
    const auto& part = mData.ProgressTaskList.ProgressTaskInfo().part_info();
    // With 12 as the current id, 11 is finished, and 12 only if it is among finished_tasks.
    return taskId < part.cur_doing_task_id() || std::ranges::count(part.finished_tasks(), taskId) > 0;
}

// The pointer leads into the list's message, so do not keep it beyond the next InitTaskList.
const protocol::ChallengeTaskTypePartInfo* TaskService::GetChallengeTaskPartInfo(uint32_t type) const {
    for (const auto& part : mData.ChallengeTaskList.ChallengeTaskInfo().type_parts())
        if (part.type() == type) return &part;
    return nullptr;
}

bool TaskService::IsAdvanceTaskStageFinished(uint32_t stageNum) const {
    // Reaching the number is enough: a total of 10 finishes stage 10 but not 11.
    return mData.AdvancedTaskList.AdvancedTaskInfo().total_finished_task_num() >= stageNum;
}

bool TaskService::IsAdvanceTaskStageAwarded(uint32_t stageNum) const {
    // Looks for the exact number, because an awarded higher stage does not show that the lower
    // ones were taken.
    return std::ranges::count(mData.AdvancedTaskList.AdvancedTaskInfo().awarded_finished_task_num_stage(), stageNum) >
           0;
}

bool TaskService::IsAllAchievementTaskAwarded() const {
    // Goes through the table and not the list, so a row without a task counts as not awarded.
    // IsAllAward would be true for an empty list.
    return std::ranges::all_of(task_achievement_raw::GetDataList(), [this](const task_achievement_raw* row) {
        const TaskDataBase* task = GetAchievementTask(row->id);
        return task && task->IsAwarded();
    });
}

// --- Lists that are renewed daily

int64_t TaskService::PlanRenewal(Renewal& renewal, int secondOfDay, uint32_t lastRefreshTime) {
    const TimeManager& time = TimeManager::Instance();
    const int64_t now = time.ServerSecondUtcTimestamp(),
                  sinceMidnight = (now + time.TimeZone()) % kSecondsBetweenRenewals;
    // At the exact second the renewal is still due, unless the list was already refreshed in that
    // second; then the next one is a day away.
    const bool isPast = sinceMidnight > secondOfDay || (sinceMidnight == secondOfDay && lastRefreshTime >= now);
    // For a renewal at 18000 (05:00): at 64800 (18:00) it is past, so the wait is 18000 - 64800 +
    // 86400 = 39600, or 11 hours. At 3600 (01:00) the wait is 14400.
    const int64_t wait = secondOfDay - sinceMidnight + (isPast ? kSecondsBetweenRenewals : 0);
    // A list more than a day old, or one whose refresh time is 0, is requested without waiting for
    // the planned time. The returned time stays the planned one.
    RenewAfter(renewal, now - lastRefreshTime > kSecondsBetweenRenewals ? 0 : wait);
    return now + wait;
}

// Requests the list after `seconds`. Waits longer if the server keeps sending outdated lists, for example because its
// clock is wrong.
void TaskService::RenewAfter(Renewal& renewal, int64_t seconds) {
    // Replaces a pending request, so at most one timer runs for a list.
    TimeManager::Instance().ClearTimer(renewal.timer);
    const int64_t wait = std::max(seconds, renewal.shortestPause);
    // Repeated calls with 0 seconds, starting from a pause of 0, wait 0, 5, 10, 20 and so on up to
    // 320. A call with more than 320 seconds, such as the usual wait for the next day, sets the
    // pause back to 0. `wait` is computed before this, so the new pause applies to the next call.
    renewal.shortestPause =
        seconds > kLongestPause ? 0 : std::clamp(renewal.shortestPause * 2, kFirstPause, kLongestPause);
    if (wait <= 0) (this->*renewal.send)();
    else renewal.timer = TimeManager::Instance().DoOnce(wait * 1000, Guard(this, renewal.send));
}

void TaskService::StartRefreshDailyTaskTimer() {
    mData.DailyNextRefreshTime = PlanRenewal(mDailyRenewal, SystemConfig::TaskDailyRefreshTime,
                                             mData.DailyTaskList.DailyTasks().last_refresh_time());
}

void TaskService::StartRefreshAdvanceTaskTimer() {
    mData.AdvanceTaskNextRefreshTime = PlanRenewal(mAdvancedRenewal, SystemConfig::AdvancedTaskRefreshTime,
                                                   mData.AdvancedTaskList.AdvancedTaskInfo().last_refresh_time());
}

void TaskService::SendRefreshDailyTaskReqMsg() {
    SendUntilGranted<protocol::RefreshDailyTaskAckMsg>(protocol::RefreshDailyTaskReqMsg()).WithoutWaiting();
}

void TaskService::SendRefreshAdvancedTaskReqMsg() {
    SendUntilGranted<protocol::RefreshAdvancedTaskAckMsg>(protocol::RefreshAdvancedTaskReqMsg()).WithoutWaiting();
}

void TaskService::OnRefreshDailyTaskAckMsg(const protocol::RefreshDailyTaskAckMsg& answer) {
    // It is too early for a new list, so the old one stays. With 30 seconds left, the timer runs
    // for 30 seconds, or longer if the pause has grown beyond that.
    if (answer.ret() == protocol::RcTime) {
        RenewAfter(mDailyRenewal, answer.left_second());
    } else if (answer.ret() == protocol::RcOk) {
        mData.DailyTaskList.InitTaskList(Kept(answer.daily_tasks()));
        // Must follow InitTaskList, because the plan reads the new list's refresh time. If that is
        // still old, the growing pause in RenewAfter keeps the requests apart.
        StartRefreshDailyTaskTimer();
    }
    OnRefreshDailyTaskAckMsgRsp.Raise(answer);
}

void TaskService::OnRefreshAdvancedTaskAckMsg(const protocol::RefreshAdvancedTaskAckMsg& answer) {
    // Works as for the daily list but with its own Renewal, so the pauses of the two do not affect
    // each other.
    if (answer.ret() == protocol::RcTime) {
        RenewAfter(mAdvancedRenewal, answer.left_second());
    } else if (answer.ret() == protocol::RcOk) {
        mData.AdvancedTaskList.InitTaskList(Kept(answer.advanced_task_info()));
        StartRefreshAdvanceTaskTimer();
    }
    OnRefreshAdvancedTaskAckMsgRsp.Raise(answer);
}

// --- Progress

template <class Kind>
void TaskService::TellIfFinished(protocol::TaskDailyOwWeekType taskType, const Kind* task) const {
    // Null is allowed, for records without an id, and awarded tasks are not announced. The copy
    // outlives the recycling of the task but still shares its server record.
    if (task && task->IsClaimable()) OnTaskFinished.Raise(taskType, Kept(*task));
}

void TaskService::OnUpdateDailyTasksNtfMsg(const protocol::UpdateDailyTasksNtfMsg& notice) {
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtDaily, TakeProgress(mData.DailyTaskList, detail));
    // Raised after the loop, so subscribers find the whole notice applied.
    OnUpdateDailyTasksNtfMsgRsp.Raise(notice);
}

void TaskService::OnUpdateWeekTasksNtfMsg(const protocol::UpdateWeekTasksNtfMsg& notice) {
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtWeek, TakeProgress(mData.WeeklyTaskList, detail));
    OnUpdateWeekTasksNtfMsgRsp.Raise(notice);
}

void TaskService::OnUpdateMonthTasksNtfMsg(const protocol::UpdateMonthTasksNtfMsg& notice) {
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtMonth, TakeProgress(mData.MonthlyTaskList, detail));
    OnUpdateMonthTasksNtfMsgRsp.Raise(notice);
}

void TaskService::OnUpdateAdvancedTasksNtfMsg(const protocol::UpdateAdvancedTasksNtfMsg& notice) {
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtAdvanced, TakeProgress(mData.AdvancedTaskList, detail));
    OnUpdateAdvancedTasksNtf.Raise(notice);
}

void TaskService::OnUpdateAchievementTasksNtfMsg(const protocol::UpdateAchievementTasksNtfMsg& notice) {
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtAchievement, TakeProgress(mData.AchievementTaskList, detail));
    OnUpdateAchievementTasksNtfMsgRsp.Raise(notice);
}

void TaskService::OnUpdateChallengeTasksNtfMsg(const protocol::UpdateChallengeTasksNtfMsg& notice) {
    // No event for the notice itself follows, but a record with an id still raises
    // OnUpdateTaskData on the list.
    for (const auto& detail : notice.tasks())
        TellIfFinished(protocol::TaskDwtChallenge, TakeProgress(mData.ChallengeTaskList, detail));
}

void TaskService::OnUpdateProgressTasksNtfMsg(const protocol::UpdateProgressTasksNtfMsg& notice) {
    ProgressTaskList& list = mData.ProgressTaskList;
    for (const auto& detail : notice.tasks())
        if (const ProgressTaskData* task = TakeProgress(list, detail)) {
            // Any finished task goes into the ids that IsProgressFinished reads, but only the
            // current one is announced.
            list.TryUpdateFinishedTask(*task);
            if (task == list.CurrentTask()) TellIfFinished(protocol::TaskDwtProgress, task);
        }
    OnUpdateProgressTasksNtfMsgRsp.Raise(notice);
}

void TaskService::OnMiniGameTasksUpdated(const protocol::UpdateMiniGameCampaignNtfMsg& notice) {
    for (const auto& detail : notice.task_infos()) {
        const MiniGameTaskData* task = TakeProgress(mData.MiniGameTaskList, detail);
        TellIfFinished(protocol::TaskDwtMiniGame, task);
        // The campaign has its own copy of the current task's state, which has to be brought up to
        // date by hand. Other tasks leave it alone.
        if (!task || task != mData.MiniGameTaskList.CurrentTask()) continue;
        auto& campaign = *mData.MiniGameTaskList.MiniGameTaskInfo().mutable_campaign();
        campaign.set_is_finished(detail.is_finished());
        campaign.set_is_awarded(detail.is_awarded());
        campaign.mutable_task_base()->set_progress_count(detail.task_base().progress_count());
    }
}

void TaskService::OnUpdateAdvancedTaskTotalFinishedTaskNumNtfMsg(
    const protocol::UpdateAdvancedTaskTotalFinishedTaskNumNtfMsg& notice) {
    mData.AdvancedTaskList.OnUpdateFinishedNum(notice.total_finished_task_num());
}

void TaskService::OnResetAdvancedTaskFinishedTaskNumStageNtfMsg(
    const protocol::ResetAdvancedTaskFinishedTaskNumStageNtfMsg&) {
    mData.AdvancedTaskList.OnResetFinishedStage();
    OnResetAdvancedTaskFinishedTaskNumStageNtfMsgRsp.Raise();
}

void TaskService::SendClientTaskProgressUpdateReqMsg(uint32_t taskId, protocol::TaskDailyOwWeekType taskType,
                                                     uint64_t progressCount, bool isFinished) {
    protocol::ClientUpdateTaskReqMsg request;
    request.set_task_id(taskId);
    request.set_daily_or_week(taskType);
    request.set_progress_count(progressCount);
    request.set_is_finished(isFinished);
    // Nothing changes locally yet; the list is updated when OnClientTaskUpdateAckMsg gets the
    // answer.
    SendUntilAnswered<protocol::ClientUpdateTaskAckMsg>(request).WithoutWaiting();
}

void TaskService::OnClientTaskUpdateAckMsg(const protocol::ClientUpdateTaskAckMsg& answer) {
    using namespace protocol;
    if (TellRefusal(answer)) return;
    // A branch calls the handler of the matching notice, so the same events are raised as for a
    // notice from the server. Types without a branch change no list.
    switch (answer.daily_or_week()) {
        case TaskDwtDaily: OnUpdateDailyTasksNtfMsg(AsNotice<UpdateDailyTasksNtfMsg>(answer)); break;
        case TaskDwtWeek: OnUpdateWeekTasksNtfMsg(AsNotice<UpdateWeekTasksNtfMsg>(answer)); break;
        case TaskDwtMonth: OnUpdateMonthTasksNtfMsg(AsNotice<UpdateMonthTasksNtfMsg>(answer)); break;
        case TaskDwtProgress: OnUpdateProgressTasksNtfMsg(AsNotice<UpdateProgressTasksNtfMsg>(answer)); break;
        case TaskDwtChallenge: OnUpdateChallengeTasksNtfMsg(AsNotice<UpdateChallengeTasksNtfMsg>(answer)); break;
        case TaskDwtAdvanced: OnUpdateAdvancedTasksNtfMsg(AsNotice<UpdateAdvancedTasksNtfMsg>(answer)); break;
        case TaskDwtAchievement: OnUpdateAchievementTasksNtfMsg(AsNotice<UpdateAchievementTasksNtfMsg>(answer)); break;
        default: break;
    }
    // Comes after the switch, so that ClientTasks finds the list updated. It is told the id of the
    // target row, not the task id, so the target must exist.
    if (const TaskDataBase* task = TryGetTaskData(answer.daily_or_week(), answer.task_id());
        task && task->TaskTargetRaw())
        ClientTasks::Instance().OnClientTaskProgressUpdated(task->TaskTargetRaw()->id);
}

SERVICE(TaskService, 50)
