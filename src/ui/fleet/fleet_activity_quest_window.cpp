/*
 * Fills three lists with one member's tasks. The config table decides which tasks appear and in
 * which list, while the activity data only supplies the progress, matched by task id. Each call to
 * SetMember fills all three lists again.
 */
#include "ui/fleet/fleet_activity_quest_window.h"

#include "config/fleet_activity_task_raw.h"
#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/task_target_raw.h"
#include "ui/common/show_progress.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ActivityPanel_Main_Transition.h"
#include "ui/lobby/UI_ActivityTask_Item.h"

namespace {

// A task that the activity data does not mention has progress 0, so it is still listed.
uint64_t ProgressOf(const protocol::FleetMemberActivity& activity, int taskId) {
    for (const auto& task : activity.tasks())
        if (static_cast<int>(task.task_base().task_id()) == taskId) return task.task_base().progress_count();
    return 0;
}

std::vector<const fleet_activity_task_raw*> TasksOfStar(int star) {
    std::vector<const fleet_activity_task_raw*> rows;
    for (const fleet_activity_task_raw* row : fleet_activity_task_raw::GetDataList())
        if (row->star == star) rows.push_back(row);
    return rows;
}

}  // namespace

void UIFleetActivityQuestWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_ActivityPanel_Main->m_Bg->m_Button_Close});
}

void UIFleetActivityQuestWindow::SetMember(const protocol::FleetMemberActivity& activity) {
    lobby::UI_ActivityPanel_Main& panel = *mMain->m_ActivityPanel_Main;
    // The counter is raised before each use, so m_List1 gets the rows with star 1, m_List2 those
    // with star 2 and m_List3 those with star 3. Rows with another star value appear in no list.
    int star = 0;
    // The row callback holds its own copy of the activity, so it does not depend on the caller's
    // object.
    for (ui::List* list : {&*panel.m_List1, &*panel.m_List2, &*panel.m_List3})
        list->Fill<lobby::UI_ActivityTask_Item>(
            TasksOfStar(++star),
            Unguarded([activity](lobby::UI_ActivityTask_Item& item, const fleet_activity_task_raw* const& row) {
                const task_target_raw* target = task_target_raw::GetData(row->target);
                const int64_t needed = target ? target->progress_count : 0;
                const uint64_t progress = ProgressOf(activity, row->id);
                item.m_Desc->SetText(Loc<l_tasks_raw>(row->desc));
                ShowProgress(*item.m_ProgressBar, *item.m_ProgressNum, progress, needed);
            }));
}

WINDOW(UIFleetActivityQuestWindow, .layer = UILayerOrder::POP, .blurred = true)
