/*
 * Shows one achievement row for a given fleet. Texts, icon and points come from the config row,
 * the goal from its target row, and the progress from the fleet's record for the same achievement
 * and level. Whether that record exists and how far it has come decides between unreached, working
 * and done.
 */
#include "ui/fleet/fleet_achievement_window.h"

#include "config/fleet_achievement_raw.h"
#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/task_target_raw.h"
#include "framework/assets/asset_paths.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/show_progress.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetAchievement_Main_Transition.h"

void UIFleetAchievementWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_FleetAchievement_Main->m_Bg_Panel->m_Button_Close});
}

void UIFleetAchievementWindow::SetAchievement(const protocol::FleetInfo& fleet, const fleet_achievement_raw& row) {
    using Panel = lobby::UI_FleetAchievement_Main;
    Panel& panel = *mMain->m_FleetAchievement_Main;
    const bool isOwn = fleet.id() == Service<UserService>().Data().FleetId();
    panel.m_c2->SetSelectedPage(isOwn ? Panel::Page_c2::own : Panel::Page_c2::other);
    panel.m_title->SetText(Loc<l_tasks_raw>(row.name));
    panel.m_Desc->SetText(Loc<l_tasks_raw>(row.desc));
    panel.m_Icon->SetUrl(GlobalDefine::UI_FLEET_ICON_PATH + row.icon);

    // Both values stay 0 when the fleet has no record for this achievement at exactly this level.
    // A record for another level of the same achievement does not count.
    int level = 0;
    int64_t progress = 0;
    for (const auto& one : fleet.achievements().achievements())
        if (static_cast<int>(one.achievement_id()) == row.achievement_id &&
            static_cast<int>(one.achievement_lv()) == row.level) {
            level = row.level;
            progress = one.achievement_task_progress();
        }
    const task_target_raw* target = task_target_raw::GetData(row.target);
    // A missing target row gives a goal of 0, so a found record with progress 0 is already shown
    // as done.
    const int64_t needed = target ? target->progress_count : 0;
    // With a goal of 50, a record with progress 20 is working and one with 50 is done. Without a
    // record the page is unreached, whatever the goal.
    panel.m_c1->SetSelectedPage(level == 0          ? Panel::Page_c1::unreached
                                : progress < needed ? Panel::Page_c1::working
                                                    : Panel::Page_c1::done);
    ShowProgress(*panel.m_Progress, *panel.m_ProgressNum, progress, needed);
    panel.m_Point->SetText(Loc("LOC_FLEET_RANKING_POINTS", row.reward_points));
    panel.m_Lv->SetText(FleetTexts::AchievementLevel(row, level));
}

WINDOW(UIFleetAchievementWindow, .layer = UILayerOrder::POP, .blurred = true)
