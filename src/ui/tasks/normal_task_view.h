// The tasks of a day, a week or a month, and the big reward for finishing them all.
#pragma once

#include "base/task.h"
#include "protocol/task/task.pb.h"
#include "services/session_service.h"
#include "ui/framework/ui_view.h"
#include "ui/tasks/task_rows.h"

namespace lobby {
class UI_Task_Daily_Main;
}
namespace protocol {
class RefreshDailyTaskAckMsg;
}

class UINormalTaskView : public ViewOf<lobby::UI_Task_Daily_Main> {
public:
    void SetTaskType(protocol::TaskDailyOwWeekType taskType);
    void PlayListTransition() { mList->PlayTransition(); }

    Event<int> OnTaskItemGoButtonClick;  // passes the id of the task's row in task_target

private:
    void Init() override;
    void OnShow() override;

    void UpdateTaskItemList();
    std::vector<TaskRow> MakeRows() const;
    void UpdateBigReward();
    void OnRefreshDailyTasks(const protocol::RefreshDailyTaskAckMsg& answer);

    void OnGetButtonClick(const TaskRow& row);
    void OnGoButtonClick(const TaskRow& row);
    void OnBigRewardClick();
    template <class Answer>
    Task<> Claim(Reply<Answer> reply, CommonItemList rewards);
    template <class Answer>
    Task<> ClaimBigReward(Reply<Answer> reply);

    protocol::TaskDailyOwWeekType mTaskType = protocol::TaskDwtDaily;
    std::vector<TaskRow> mRows;
    std::optional<TaskRowList> mList;
};
