/*
 * Keeps a new player's tasks in step with the server and announces when one changes or becomes
 * claimable. The list is built from the configuration rows, and the server's details are then laid
 * over it by task id, first from the activity itself and later from notices. Claiming only sends a
 * request; the task is marked when the answer reaches its handler. All of this lives in mData,
 * which is empty while the player has no such activity, so methods test it before use. IsOpen does
 * not and needs it filled.
 */
#include "services/tasks/welfare_service.h"

#include <algorithm>

#include "base/entries.h"
#include "base/text.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "protocol/activity/activity.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

void WelfareService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&WelfareService::OnUpdateActivityNtfMsg);
    RegisterOnMessageReceived(&WelfareService::OnUpdateActivityTaskNtfMsg);
    RegisterOnMessageReceived(&WelfareService::OnTakeActivityNewPlayerTaskTaskAwardAckMsg);
}

void WelfareService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    // Comes first because InitializeActivityData may return early, which would otherwise leave the
    // previous player's tasks in place.
    mData.reset();
    InitializeActivityData(true);
}

void WelfareService::ClearOnLogout() { mData.reset(); }

void WelfareService::InitializeActivityData(bool init) {
    const auto activities = Service<ActivityService>().GetActivityInfos(protocol::AtNewPlayerTask);
    // An expired activity counts as absent at login, but is accepted when a notice leads here
    // during the session.
    if (activities.empty() || (init && activities.front()->isExpired)) return;
    mData.emplace().ActivityInfo = activities.front();
    // Each configured task gets an entry, even if the server has not reported it. Without Proto it
    // counts as unfinished with progress 0.
    for (const task_novice_raw* row : task_novice_raw::GetDataList()) mData->Tasks.push_back({row, {}});
    for (const auto& detail : activities.front()->Body().activity_new_player_task().tasks())
        if (WelfareTaskData* task = FindTask(detail.task_base().task_id())) task->Proto = detail;
    OnUpdateTaskList.Raise();
}

// The pointer leads into mData->Tasks, so it must not be kept across a reset or a rebuild of the
// list.
WelfareTaskData* WelfareService::FindTask(uint32_t taskId) {
    if (!mData) return nullptr;
    return FindEntry(mData->Tasks, static_cast<int>(taskId),
                     [](const WelfareTaskData& task) { return task.Config->id; });
}

// A task without previous tasks is open, because all_of is true for an empty list. With pre_task
// {3, 4}, where 3 is claimed and 4 merely finished, the result is false.
bool WelfareService::IsOpen(const WelfareTaskData& task) const {
    return std::ranges::all_of(task.Config->pre_task, [this](int id) {
        return std::ranges::any_of(
            mData->Tasks, [=](const WelfareTaskData& other) { return other.Config->id == id && other.IsAwarded(); });
    });
}

bool WelfareService::HasClaimableTask() const {
    return mData && std::ranges::any_of(mData->Tasks, [this](const WelfareTaskData& task) {
               return task.IsClaimable() && IsOpen(task);
           });
}

void WelfareService::UpdateTaskDataList(const google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>& details) {
    for (const auto& detail : details) {
        WelfareTaskData* task = FindTask(detail.task_base().task_id());
        if (!task) continue;
        task->Proto = detail;
        // The earlier state is not compared, so a claimable task is announced again whenever a
        // notice contains it.
        if (task->IsClaimable() && IsOpen(*task)) OnTaskFinished.Raise(*task);
    }
    OnUpdateTaskList.Raise();
}

void WelfareService::OnUpdateActivityNtfMsg(const protocol::UpdateActivityNtfMsg& notice) {
    // A known activity only has its task details replaced; otherwise the list is built from
    // scratch.
    if (mData && mData->ActivityInfo) {
        for (const auto& activity : notice.activitys())
            if (static_cast<int>(activity.activity_head().activity_id()) == mData->ActivityInfo->Id()) {
                UpdateTaskDataList(activity.activity_body().activity_new_player_task().tasks());
                break;
            }
    } else {
        InitializeActivityData(false);
    }
    OnUpdateActivityState.Raise();
}

void WelfareService::OnUpdateActivityTaskNtfMsg(const protocol::UpdateActivityTaskNtfMsg& notice) {
    // The notice also serves other kinds of activity tasks, which are ignored here.
    if (notice.daily_or_weeks() == protocol::AtdtTaskDwtNewPlayerTask) UpdateTaskDataList(notice.task_infos());
}

Task<> WelfareService::RequestTakeTaskRewards(uint32_t taskId) {
    if (!mData || !mData->ActivityInfo) co_return;
    protocol::TakeActivityNewPlayerTaskTaskAwardReqMsg request;
    request.set_activity_id(mData->ActivityInfo->Id());
    request.set_task_id(taskId);
    // mData is not read after this wait, because a logout in between may have emptied it.
    const auto answer = co_await WhilePlayerWaits(Send<protocol::TakeActivityNewPlayerTaskTaskAwardAckMsg>(request));
    if (answer) TellRefusal(*answer);
}

void WelfareService::OnTakeActivityNewPlayerTaskTaskAwardAckMsg(
    const protocol::TakeActivityNewPlayerTaskTaskAwardAckMsg& answer) {
    WelfareTaskData* task = answer.ret() == protocol::RcOk ? FindTask(answer.task_id()) : nullptr;
    // After a logout FindTask gives null, and without Proto there is no record to mark.
    if (!task || !task->Proto) return;
    task->Proto->set_is_awarded(true);
    OnTakeTaskRewards.Raise(*task);
}

int WelfareService::GetWelfareGachaId() {
    const std::string id =
        BackstageDataManager::Instance().GetData<ResidentBackstageData>().GetGameConfig("welfare_gacha");
    // A missing setting gives -1, but text that cannot be read as a number gives 0.
    return id.empty() ? -1 : ToInt(id).value_or(0);
}

bool WelfareService::IsWayToItem(int itemId) const {
    // This test must stay first: it ensures that mData is filled before the tasks are read.
    return IsActivityValid() && std::ranges::any_of(mData->Tasks, [&](const WelfareTaskData& task) {
               const item_package_raw* package = task.Config->RewardPackage_Ref();
               return !task.IsAwarded() && package &&
                      std::ranges::any_of(GetPackageItemDataList(*package, 1),
                                          [&](const auto& item) { return item->CfgId() == itemId; });
           });
}

SERVICE(WelfareService, 99)
