// Dots on the buttons and tabs of the tasks, shown when a reward can be claimed.
#pragma once

#include "protocol/task/task.pb.h"
#include "ui/red_point/red_point_base_controller.h"

// Base of the tab dots: it refreshes when a task is finished and owns the subscriptions. A
// subclass supplies GetVisible and adds its own events in OnRegister, calling this OnRegister
// first if it also depends on finished tasks.
class TaskTabRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override;
    void OnRemove() override;

protected:
    // Defined in the .cpp file, so it can be used only by the controllers implemented there.
    template <class... Answers>
    void RefreshOnSuccess(Event<const Answers&>&... events);

    // A separate owner for the subscriptions, so that OnRemove can end them together while the
    // controller itself lives on. It is never null between calls.
    std::unique_ptr<Tracked> mListener = std::make_unique<Tracked>();
};

class TaskNormalTabRedPointController : public TaskTabRedPointController {
public:
    TaskNormalTabRedPointController(ui::Object* redPoint, protocol::TaskDailyOwWeekType taskType)
        : TaskTabRedPointController(redPoint), mTaskType(taskType) {}

    bool GetVisible() override;
    void OnRegister() override;

private:
    // Only the daily, weekly and monthly types can give a visible dot.
    protocol::TaskDailyOwWeekType mTaskType;
};

class TaskWelfareTabRedPointController : public TaskTabRedPointController {
public:
    using TaskTabRedPointController::TaskTabRedPointController;

    bool GetVisible() override;
    void OnRegister() override;
};

class TaskAchievementTabRedPointController : public TaskTabRedPointController {
public:
    using TaskTabRedPointController::TaskTabRedPointController;

    bool GetVisible() override;
    void OnRegister() override;
};

class TaskAdvanceTabRedPointController : public TaskTabRedPointController {
public:
    using TaskTabRedPointController::TaskTabRedPointController;

    bool GetVisible() override;
    void OnRegister() override;
};

class TaskChallengeTabRedPointController : public TaskTabRedPointController {
public:
    TaskChallengeTabRedPointController(ui::Object* redPoint, int type)
        : TaskTabRedPointController(redPoint), mType(type) {}

    bool GetVisible() override;
    void OnRegister() override;

private:
    // Compared with the type column of task_challenge_raw and with the type in the server's
    // answers.
    int mType;
};

// --- In the lobby, for all tabs of a window

class TaskButtonRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override;
};

// Covers the challenge tasks alone, with one child for each type found in the config;
// TaskButtonRedPointController does not include them.
class TaskChallengeRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    void OnRegister() override;
};
