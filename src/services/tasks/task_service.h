// The player's tasks of all types.
#pragma once

#include "protocol/task/periodic_task_awards.pb.h"
#include "protocol/task/progress_task_awards.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "protocol/task/task_updates.pb.h"
#include "services/lobby_session_service.h"
#include "services/tasks/task_lists.h"

namespace protocol {
// Declared by name alone because the header uses it just as a reference parameter of
// OnMiniGameTasksUpdated. Code that reads its fields needs the full protobuf header.
class UpdateMiniGameCampaignNtfMsg;
}

// A copy for the banner of a finished task, because the task may leave its list before the banner is shown.
using FinishedTask = std::shared_ptr<const TaskDataBase>;

// Keeps the player's task lists in one TaskServiceData and offers lookups, requests and events
// around it. Each reward request has three parts that belong together: a Send method whose Reply
// serves the caller, a private handler for the answer, and a public event for other listeners. A
// new kind of reward needs all three.
class TaskService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Hands out the service's own object, not a copy. A change made through it is at once visible
    // to the getters below and raises no event.
    TaskServiceData& Data() { return mData; }

    // --- Null if the task is not in that list
    DailyTaskData* GetDailyTask(uint32_t taskId) const { return mData.DailyTaskList.TryGetTaskData(taskId); }
    // Ids are looked up within one list, so a daily task's id finds nothing here unless the weekly
    // list has that id too. The getters are const but return mutable tasks, so a const service
    // does not protect the task data.
    WeeklyTaskData* GetWeekTask(uint32_t taskId) const { return mData.WeeklyTaskList.TryGetTaskData(taskId); }
    MonthlyTaskData* GetMonthTask(uint32_t taskId) const { return mData.MonthlyTaskList.TryGetTaskData(taskId); }
    ProgressTaskData* GetProgressTask(uint32_t taskId) const { return mData.ProgressTaskList.TryGetTaskData(taskId); }
    ChallengeTaskData* GetChallengeTask(uint32_t taskId) const {
        return mData.ChallengeTaskList.TryGetTaskData(taskId);
    }
    AdvancedTaskData* GetAdvanceTask(uint32_t taskId) const { return mData.AdvancedTaskList.TryGetTaskData(taskId); }
    // TournamentService asks here whether the player has done the renaming achievement and tests
    // the pointer before reading it, as other callers must.
    AchievementTaskData* GetAchievementTask(uint32_t taskId) const {
        return mData.AchievementTaskList.TryGetTaskData(taskId);
    }
    // TryGetTaskData leaves this list out, so code that handles tasks of any type has to ask here
    // for the mini-games.
    MiniGameTaskData* GetMiniGameTaskData(uint32_t taskId) const {
        return mData.MiniGameTaskList.TryGetTaskData(taskId);
    }
    // Finds tasks of all lists except the mini-games.
    TaskDataBase* TryGetTaskData(protocol::TaskDailyOwWeekType taskType, uint32_t taskId) const;

    bool IsProgressFinished(uint32_t taskId) const;
    // The result is read-only, unlike the tasks returned by the getters above.
    const protocol::ChallengeTaskTypePartInfo* GetChallengeTaskPartInfo(uint32_t type) const;
    bool IsAdvanceTaskStageFinished(uint32_t stageNum) const;
    bool IsAdvanceTaskStageAwarded(uint32_t stageNum) const;
    bool IsAllAchievementTaskAwarded() const;
    // Reads a flag stored with the achievement list, so the answer is only as recent as that
    // list's info. No request is sent.
    bool IsAppRated() const { return mData.AchievementTaskList.AchievementTaskInfo().game_rank(); }

    // --- Number of claimable rewards; the reward for a whole list counts as one
    int GetDailyTaskAvaReceiveNum() const;
    int GetWeeklyTaskAvaReceiveNum() const;
    int GetMonthlyTaskAvaReceiveNum() const;
    int GetAchievementTaskAvaReceiveNum() const;
    // The advanced and challenge tasks answer yes or no instead of giving a number. Added to the
    // counts above, such a result contributes at most 1, however many rewards are waiting.
    bool IsExistAdvanceTaskRewardAvaReceive() const;
    // Answers for one challenge type; to learn about several types, ask once for each.
    bool IsExistChallengeTaskRewardAvaReceive(uint32_t type) const;

    // --- Progress, and lists that are renewed daily
    void SendClientTaskProgressUpdateReqMsg(uint32_t taskId, protocol::TaskDailyOwWeekType taskType,
                                            uint64_t progressCount, bool isFinished);
    // The signature must stay without parameters and result, because mDailyRenewal stores this
    // method's address in Renewal::send.
    void SendRefreshDailyTaskReqMsg();
    void SendRefreshAdvancedTaskReqMsg();

    // Listeners get a reference to the message. One that needs the content later has to copy it.
    Event<const protocol::RefreshDailyTaskAckMsg&> OnRefreshDailyTaskAckMsgRsp;
    Event<const protocol::RefreshAdvancedTaskAckMsg&> OnRefreshAdvancedTaskAckMsgRsp;
    Event<const protocol::UpdateDailyTasksNtfMsg&> OnUpdateDailyTasksNtfMsgRsp;
    Event<const protocol::UpdateWeekTasksNtfMsg&> OnUpdateWeekTasksNtfMsgRsp;
    Event<const protocol::UpdateMonthTasksNtfMsg&> OnUpdateMonthTasksNtfMsgRsp;
    Event<const protocol::UpdateProgressTasksNtfMsg&> OnUpdateProgressTasksNtfMsgRsp;
    Event<const protocol::UpdateAdvancedTasksNtfMsg&> OnUpdateAdvancedTasksNtf;
    Event<const protocol::UpdateAchievementTasksNtfMsg&> OnUpdateAchievementTasksNtfMsgRsp;
    // Carries no data although its handler receives a notice, so listeners have to read the stages
    // again, for example with IsAdvanceTaskStageAwarded.
    Event<> OnResetAdvancedTaskFinishedTaskNumStageNtfMsgRsp;

    // --- Announcements in the lobby. Their listeners survive logouts.
    Event<protocol::TaskDailyOwWeekType, const FinishedTask&> OnTaskFinished;  // the reward of a task can be claimed
    // Passes the type alone, since the announcement concerns a whole list and not one task.
    Event<protocol::TaskDailyOwWeekType> OnAllTasksAwarded;  // all rewards of a day, a week or a month were claimed

    // --- Rewards. The events are also raised for refusals.
    Reply<protocol::TakeDailyTaskAwardAckMsg> SendTakeDailyTaskAwardReqMsg(uint32_t taskId);
    Reply<protocol::TakeWeekTaskAwardAckMsg> SendTakeWeekTaskAwardReqMsg(uint32_t taskId);
    Reply<protocol::TakeMonthTaskAwardAckMsg> SendTakeMonthTaskAwardReqMsg(uint32_t taskId);
    // Needs no id: there is one such reward for the whole daily list. The same holds for the week
    // and the month below.
    Reply<protocol::TakeDailyTaskBigAwardAckMsg> SendTakeDailyTaskBigAwardReqMsg();
    Reply<protocol::TakeWeekTaskBigAwardAckMsg> SendTakeWeekTaskBigAwardReqMsg();
    Reply<protocol::TakeMonthTaskBigAwardAckMsg> SendTakeMonthTaskBigAwardReqMsg();
    Reply<protocol::TakeProgressTaskAwardAckMsg> SendTakeProgressTaskAwardReqMsg(uint32_t taskId);
    // A part of the progress tasks is identified by its number alone, while a part of the
    // challenge tasks also needs the type.
    Reply<protocol::TakeProgressTaskPartAwardAckMsg> SendTakeProgressTaskPartAwardReqMsg(uint32_t part);
    Reply<protocol::TakeChallengeTaskAwardAckMsg> SendTakeChallengeTaskAwardReqMsg(uint32_t taskId);
    Reply<protocol::TakeChallengeTaskPartAwardAckMsg> SendTakeChallengeTaskPartAwardReqMsg(uint32_t type,
                                                                                           uint32_t part);
    // A request like its neighbours despite the AckMsg in its name; the answer is what the Reply
    // delivers.
    Reply<protocol::TakeAdvancedTaskAwardAckMsg> SendTakeAdvancedTaskAwardAckMsg(uint32_t taskId);
    // The stage is named by a number of finished tasks, not by a task id.
    Reply<protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg>
    SendTakeAdvancedTaskFinishedTaskNumStageAwardReqMsg(uint32_t finishedNum);
    Reply<protocol::TakeAchievementTaskAwardAckMsg> SendTakeAchievementTaskAwardReqMsg(uint32_t taskId);
    Reply<protocol::GameRankAckMsg> SendGameRankReqMsg();

    Event<const protocol::TakeDailyTaskAwardAckMsg&> OnTakeDailyTaskAwardAckMsgRsp;
    Event<const protocol::TakeWeekTaskAwardAckMsg&> OnTakeWeekTaskAwardAckMsgRsp;
    Event<const protocol::TakeMonthTaskAwardAckMsg&> OnTakeMonthTaskAwardAckMsgRsp;
    Event<const protocol::TakeDailyTaskBigAwardAckMsg&> OnTakeDailyTaskBigAwardAckMsgRsp;
    Event<const protocol::TakeWeekTaskBigAwardAckMsg&> OnTakeWeekTaskBigAwardAckMsgRsp;
    Event<const protocol::TakeMonthTaskBigAwardAckMsg&> OnTakeMonthTaskBigAwardAckMsgRsp;
    Event<const protocol::TakeProgressTaskAwardAckMsg&> OnTakeProgressTaskAwardAckMsgRsp;
    Event<const protocol::TakeProgressTaskPartAwardAckMsg&> OnTakeProgressTaskPartAwardAckMsgRsp;
    Event<const protocol::TakeChallengeTaskAwardAckMsg&> OnTakeChallengeTaskAwardAckMsgRsp;
    Event<const protocol::TakeChallengeTaskPartAwardAckMsg&> OnTakeChallengeTaskPartAwardAckMsgRsp;
    Event<const protocol::TakeAdvancedTaskAwardAckMsg&> OnTakeAdvancedTaskAwardAckMsgRsp;
    Event<const protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg&>
        OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsgRsp;
    Event<const protocol::TakeAchievementTaskAwardAckMsg&> OnTakeAchievementTaskAwardAckMsgRsp;
    Event<const protocol::GameRankAckMsg&> OnGameRankAckMsgRsp;

protected:
    // A handler declared below is called only once it is tied to its message, which the services
    // here do in this override. A new handler therefore needs a registration as well.
    void RegisterResponseMessages() override;

private:
    // Schedules the requests for a list that is renewed daily.
    struct Renewal {
        // A pointer to a member function, so the call needs an object: (this->*renewal.send)(). It
        // has no default, and each Renewal must be given one when it is created.
        void (TaskService::*send)();
        int timer = -1;
        // Kept per list, so the daily and the advanced tasks do not affect each other's pauses.
        int64_t shortestPause = 0;  // seconds
    };
    // Returns when the server renews the list, in UTC seconds.
    int64_t PlanRenewal(Renewal& renewal, int secondOfDay, uint32_t lastRefreshTime);
    // Expects a duration, whereas PlanRenewal returns a moment. With a renewal at 1600 and the
    // clock at 1000, the value to pass is 600.
    void RenewAfter(Renewal& renewal, int64_t seconds);
    void StartRefreshDailyTaskTimer();
    void StartRefreshAdvanceTaskTimer();
    // A template so that the concrete task type is known: a copy made through TaskDataBase would
    // lose the fields of the derived type.
    template <class Kind>
    void TellIfFinished(protocol::TaskDailyOwWeekType taskType, const Kind* task) const;
    // The lists are of different types, hence the template. The task type is passed separately for
    // the announcement.
    template <class List>
    void MarkAwarded(List& list, uint32_t taskId, protocol::TaskDailyOwWeekType taskType);
    void OpenChallengePart(const protocol::TakeChallengeTaskPartAwardAckMsg& answer);

    void OnRefreshDailyTaskAckMsg(const protocol::RefreshDailyTaskAckMsg& answer);
    void OnRefreshAdvancedTaskAckMsg(const protocol::RefreshAdvancedTaskAckMsg& answer);
    void OnUpdateDailyTasksNtfMsg(const protocol::UpdateDailyTasksNtfMsg& notice);
    void OnUpdateWeekTasksNtfMsg(const protocol::UpdateWeekTasksNtfMsg& notice);
    void OnUpdateMonthTasksNtfMsg(const protocol::UpdateMonthTasksNtfMsg& notice);
    void OnUpdateProgressTasksNtfMsg(const protocol::UpdateProgressTasksNtfMsg& notice);
    // No public event of this class carries this notice, unlike those for the daily, weekly and
    // monthly tasks.
    void OnUpdateChallengeTasksNtfMsg(const protocol::UpdateChallengeTasksNtfMsg& notice);
    void OnUpdateAdvancedTasksNtfMsg(const protocol::UpdateAdvancedTasksNtfMsg& notice);
    void OnUpdateAchievementTasksNtfMsg(const protocol::UpdateAchievementTasksNtfMsg& notice);
    void OnUpdateAdvancedTaskTotalFinishedTaskNumNtfMsg(
        const protocol::UpdateAdvancedTaskTotalFinishedTaskNumNtfMsg& notice);
    void OnResetAdvancedTaskFinishedTaskNumStageNtfMsg(
        const protocol::ResetAdvancedTaskFinishedTaskNumStageNtfMsg& notice);
    void OnMiniGameTasksUpdated(const protocol::UpdateMiniGameCampaignNtfMsg& notice);
    void OnClientTaskUpdateAckMsg(const protocol::ClientUpdateTaskAckMsg& answer);
    void OnTakeDailyTaskAwardAckMsg(const protocol::TakeDailyTaskAwardAckMsg& answer);
    void OnTakeWeekTaskAwardAckMsg(const protocol::TakeWeekTaskAwardAckMsg& answer);
    void OnTakeMonthTaskAwardAckMsg(const protocol::TakeMonthTaskAwardAckMsg& answer);
    void OnTakeDailyTaskBigAwardAckMsg(const protocol::TakeDailyTaskBigAwardAckMsg& answer);
    void OnTakeWeekTaskBigAwardAckMsg(const protocol::TakeWeekTaskBigAwardAckMsg& answer);
    // Handles the answer, as the parameter shows, although the name ends in ReqMsg.
    void OnTakeMonthTaskBigAwardReqMsg(const protocol::TakeMonthTaskBigAwardAckMsg& answer);
    void OnTakeProgressTaskAwardAckMsg(const protocol::TakeProgressTaskAwardAckMsg& answer);
    void OnTakeProgressTaskPartAwardAckMsg(const protocol::TakeProgressTaskPartAwardAckMsg& answer);
    void OnTakeChallengeTaskAwardAckMsg(const protocol::TakeChallengeTaskAwardAckMsg& answer);
    void OnTakeChallengeTaskPartAwardAckMsg(const protocol::TakeChallengeTaskPartAwardAckMsg& answer);
    void OnTakeAdvancedTaskAwardAckMsg(const protocol::TakeAdvancedTaskAwardAckMsg& answer);
    void OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsg(
        const protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg& answer);
    void OnTakeAchievementTaskAwardAckMsg(const protocol::TakeAchievementTaskAwardAckMsg& answer);
    void OnGameRankAckMsg(const protocol::GameRankAckMsg& answer);

    // Tasks can leave their lists, so look a task up again by its id instead of keeping a pointer
    // from a getter.
    TaskServiceData mData;
    // The braces set send alone; timer starts at -1 and shortestPause at 0.
    Renewal mDailyRenewal{&TaskService::SendRefreshDailyTaskReqMsg};
    Renewal mAdvancedRenewal{&TaskService::SendRefreshAdvancedTaskReqMsg};
};
