/*
 * Fills the details panel from the chosen level button: texts, reward list, task progress and the
 * controls that fit the level's state. The state is read from the button, so the button must be
 * updated before SetLevelInfo is called.
 */
#include "ui/mini_game/level_info.h"

#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/mini_game_info_raw.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/show_progress.h"
#include "ui/mini_game/level_button.h"
#include "ui/mini_game/reward_items.h"

namespace lobby {

void UI_MiniGameLevel_Info::SetLevelInfo(const UI_Button_MiniGameLevel* levelButton) {
    // Without a level the panel keeps its earlier contents.
    if (!levelButton || !levelButton->RawData) return;
    using enum UI_Button_MiniGameLevel::BUTTON_STATE;
    const mini_game_info_raw& level = *levelButton->RawData;
    const auto state = levelButton->State();
    m_Icon->SetUrl(IconOfMiniGameLevel(level));
    m_Name->SetText(Loc<l_tasks_raw>(level.name));
    m_Desc->SetText(Loc<l_tasks_raw>(level.desc));
    m_c1->SetSelectedIndex(state == WAITING_REWARD);
    // Page 1 of m_c2 contains the progress of the level's task.
    m_c2->SetSelectedIndex(level.IsTaskLevel() && state != LOCKED);
    m_c3->SetSelectedIndex(state == UNLOCKED || state == WAITING_REWARD);
    // A passed level keeps its start button for practice unless it is a task level.
    m_Button_GO->SetVisible(state == UNLOCKED || (state == PASSED && !level.IsTaskLevel()));
    if (const auto* task = Service<TaskService>().GetMiniGameTaskData(static_cast<uint32_t>(level.id));
        task && level.IsTaskLevel()) {
        const auto total = static_cast<int64_t>(task->TaskTotalProgressCount());
        const auto count = static_cast<int64_t>(task->TaskProgressCount());
        // Finished levels show the full total whatever the task counts; otherwise surplus is cut,
        // so 7 of 5 becomes 5 / 5.
        const int64_t shown = state == PASSED || state == WAITING_REWARD ? total : std::min(count, total);
        ShowProgress(*m_Progress, shown, total);
        m_ProgressNum->SetText(fmt::format("{} / {}", shown, total));
    }
    FillRewardsOfPackage(*m_RewardList, level.reward, state == PASSED);
}

}  // namespace lobby
