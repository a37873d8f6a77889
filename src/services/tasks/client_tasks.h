// The tasks that only the client can count, such as what happens inside a battle. Each unfinished one has a handler,
// which listens to the game and reports to the server.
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
    // Null, with an error, for a type of target that no class counts.
    static std::unique_ptr<ClientTaskHandlerBase> CreateClientTaskHandler(TaskDataBase* taskData,
                                                                          TaskEventListener& eventListener);
    virtual ~ClientTaskHandlerBase() = default;

    TaskDataBase* TaskData() const { return mTaskData; }
    virtual void Dispose();

protected:
    virtual void OnUpdateClientTaskProgress(int progress, bool isFinished);  // the task changes with the answer
    virtual void RegisterTaskEvent() {}
    virtual void UnregisterTaskEvent() {}

    TaskDataBase* mTaskData = nullptr;
    TaskEventListener* mEventListener = nullptr;
};

// Each handler's file enters it: GATHERED(ClientTaskKinds& kinds) { kinds.Add<TheClass>(ClientTaskTypes::…); }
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

    // Also after it was built anew: tasks without a record come without an event.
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
    using Key = std::tuple<int, protocol::TaskDailyOwWeekType, uint32_t>;  // target, list, task: ids repeat among lists
    static Key KeyOf(const TaskDataBase& task);

    class TaskEventListener mTaskEventListener;
    std::map<Key, std::unique_ptr<ClientTaskHandlerBase>> mClientTaskHandlers;
};
