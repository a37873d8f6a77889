// Tasks that only the client can count, such as those about events in a battle.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <tuple>

#include "base/singleton.h"
#include "protocol/task/task.pb.h"
#include "services/tasks/task_event_listener.h"

class TaskDataBase;
struct TaskServiceData;
enum class ClientTaskTypes : int32_t;

class ClientTaskHandlerBase : public Tracked {
public:
    // Logs an error and returns null if no class handles this type of target.
    static std::unique_ptr<ClientTaskHandlerBase> CreateClientTaskHandler(TaskDataBase* taskData,
                                                                          TaskEventListener& eventListener);
    virtual ~ClientTaskHandlerBase() = default;

    TaskDataBase* TaskData() const { return mTaskData; }
    virtual void Dispose();

protected:
    // Reports the progress to the server, whose answer updates the task.
    virtual void OnUpdateClientTaskProgress(int progress, bool isFinished);
    virtual void RegisterTaskEvent() {}
    virtual void UnregisterTaskEvent() {}

    TaskDataBase* mTaskData = nullptr;
    TaskEventListener* mEventListener = nullptr;
};

// Each handler is registered in its own file: GATHERED(ClientTaskKinds& kinds) {
// kinds.Add<TheClass>(ClientTaskTypes::…); }
struct ClientTaskKinds : Singleton<ClientTaskKinds> {
    ClientTaskKinds();

    template <class Handler>
    void Add(ClientTaskTypes type) {
        creators[type] = [] { return std::make_unique<Handler>(); };
    }
    std::map<ClientTaskTypes, std::function<std::unique_ptr<ClientTaskHandlerBase>()>> creators;
};

class ClientTasks : public Singleton<ClientTasks>, public Tracked {
public:
    class TaskEventListener& TaskEventListener() { return mTaskEventListener; }

    void InitClientTasks(TaskServiceData& data);

    // Creates the handlers for the tasks of this list. Call it again after rebuilding the list.
    template <class List>
    void UpdateClientTasks(List& taskList) {
        taskList.OnTaskDataDisposed.Add(this, &ClientTasks::OnTaskDataDisposed);
        taskList.OnUpdateTaskData.Add(this, &ClientTasks::OnTaskDataUpdated);
        for (auto* task : taskList.AvailableTaskList()) OnTaskDataUpdated(*task);
    }

    void OnTaskDataUpdated(TaskDataBase& task);
    void OnTaskDataDisposed(TaskDataBase& task);
    void OnClientTaskProgressUpdated(int taskTargetId);

private:
    // Target id, type and id of a task.
    using Key = std::tuple<int, protocol::TaskDailyOwWeekType, uint32_t>;
    static Key KeyOf(const TaskDataBase& task);

    class TaskEventListener mTaskEventListener;
    std::map<Key, std::unique_ptr<ClientTaskHandlerBase>> mClientTaskHandlers;
};
