/*
 * Matches tasks with handlers that watch game events. CreateClientTaskHandler picks a class by the
 * type of the target row and registers it with the shared event listener; the handler then reports
 * progress through TaskService. ClientTasks keeps at most one handler per target id, type and task
 * id. It creates them as task data arrives and disposes of them when a task finishes or its data
 * goes away.
 */
#include "services/tasks/client_tasks.h"

#include "base/gathered.h"
#include "base/log.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"

ClientTaskKinds::ClientTaskKinds() { RunGathered(*this); }

std::unique_ptr<ClientTaskHandlerBase> ClientTaskHandlerBase::CreateClientTaskHandler(
    TaskDataBase* taskData, TaskEventListener& eventListener) {
    if (!taskData || !taskData->TaskTargetRaw()) return nullptr;
    const int type = taskData->TaskTargetRaw()->type;
    const auto& creators = ClientTaskKinds::Instance().creators;
    const auto creator = creators.find(static_cast<ClientTaskTypes>(type));
    if (creator == creators.end()) {
        LogError("Client task not implement : task target type = {}.", type);
        return nullptr;
    }
    auto handler = creator->second();
    handler->mTaskData = taskData;
    handler->mEventListener = &eventListener;
    // Registration needs mEventListener, so the members have to be set first.
    handler->RegisterTaskEvent();
    return handler;
}

void ClientTaskHandlerBase::OnUpdateClientTaskProgress(int progress, bool isFinished) {
    Service<TaskService>().SendClientTaskProgressUpdateReqMsg(mTaskData->TaskId, mTaskData->TaskType,
                                                              static_cast<uint32_t>(progress), isFinished);
}

void ClientTaskHandlerBase::Dispose() {
    // Unregistering needs mEventListener, so the pointers are cleared last.
    UnregisterTaskEvent();
    mTaskData = nullptr;
    mEventListener = nullptr;
}

ClientTasks::Key ClientTasks::KeyOf(const TaskDataBase& task) {
    return {task.TaskTargetRaw()->id, task.TaskType, task.TaskId};
}

void ClientTasks::InitClientTasks(TaskServiceData& data) {
    // The map is already empty while the old handlers are being disposed of.
    for (const auto& [key, handler] : std::exchange(mClientTaskHandlers, {})) handler->Dispose();
    UpdateClientTasks(data.DailyTaskList);
    UpdateClientTasks(data.WeeklyTaskList);
    UpdateClientTasks(data.MonthlyTaskList);
    UpdateClientTasks(data.ProgressTaskList);
    UpdateClientTasks(data.ChallengeTaskList);
    UpdateClientTasks(data.AdvancedTaskList);
    UpdateClientTasks(data.AchievementTaskList);
    UpdateClientTasks(data.MiniGameTaskList);
    mTaskEventListener.RegisterEvents();
}

void ClientTasks::OnTaskDataUpdated(TaskDataBase& task) {
    if (!task.IsClientTask()) return;
    // A finished task loses its handler, and a known task keeps the one it has instead of
    // registering twice.
    if (task.IsFinished()) return OnTaskDataDisposed(task);
    if (mClientTaskHandlers.contains(KeyOf(task))) return;
    if (auto handler = ClientTaskHandlerBase::CreateClientTaskHandler(&task, mTaskEventListener))
        mClientTaskHandlers.emplace(KeyOf(task), std::move(handler));
}

void ClientTasks::OnTaskDataDisposed(TaskDataBase& task) {
    if (!task.TaskTargetRaw()) return;
    if (const auto entry = mClientTaskHandlers.extract(KeyOf(task))) entry.mapped()->Dispose();
}

void ClientTasks::OnClientTaskProgressUpdated(int taskTargetId) {
    // Finished tasks are gathered first because OnTaskDataDisposed removes entries from the map,
    // which would invalidate the loop.
    std::vector<TaskDataBase*> finished;
    for (const auto& [key, handler] : mClientTaskHandlers)
        if (std::get<0>(key) == taskTargetId && handler->TaskData()->IsFinished())
            finished.push_back(handler->TaskData());
    for (TaskDataBase* task : finished) OnTaskDataDisposed(*task);
}
