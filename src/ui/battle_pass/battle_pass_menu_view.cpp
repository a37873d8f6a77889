/*
 * Lists the active passes with their level, progress and time left, and opens a pass on a tap.
 * OnRefreshMenuView copies the service's models into mPasses and fills one row for each, so an
 * index into mPasses is also the index of a row. A timer relies on this to update the countdowns,
 * and an opened pass window calls the same refresh through its event.
 */
#include "ui/battle_pass/battle_pass_menu_view.h"

#include "config/loc.h"
#include "engine/ui/list.h"
#include "engine/ui/progress_bar.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/battle_pass/battle_pass_window.h"
#include "ui/battle_pass/pass_countdown.h"
#include "ui/common/show_progress.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_Menu.h"
#include "ui/lobby/UI_BattlePass_MenuItem.h"

UIBattlePassMenuView::UIBattlePassMenuView() = default;

void UIBattlePassMenuView::OnShow() {
    OnRefreshMenuView();
    Watch([] { return RoundsOf(Service<BattlePassService>().GetValidBattlePassActivities()); },
          &UIBattlePassMenuView::OnRefreshMenuView);
}

void UIBattlePassMenuView::OnRefreshMenuView() {
    // The service must rebuild its list first, because the loop below copies whatever models the
    // list holds at that moment.
    Service<BattlePassService>().RefreshBattlePassModelList();
    mPasses.clear();
    for (const BattlePassActivityModel& pass : Service<BattlePassService>().BattlePassActivityModelList())
        mPasses.emplace_back(const_cast<BattlePassActivityModel*>(&pass));
    mMain->m_list->Fill<lobby::UI_BattlePass_MenuItem>(mPasses, Guard(this, &UIBattlePassMenuView::FillItem));
    Every(1000, &UIBattlePassMenuView::OnTimerUpdate);
}

void UIBattlePassMenuView::FillItem(lobby::UI_BattlePass_MenuItem& row, const Ref<BattlePassActivityModel>& pass) {
    if (!pass || !pass->config) return;
    const auto progress = pass->CurrentProgress();
    row.m_title->SetText(GetBackendLocalizedString(pass->config->outer_title(), pass->config->activity_index()));
    row.m_Corner->SetText(FindPublishedText(pass->config->corner_title()));
    row.m_icon->SetUrl(pass->config->bg());
    // Page 1 marks a row whose pass has a reward to claim, page 0 one without.
    row.m_c2->SetSelectedIndex(Service<BattlePassService>().IsExistBattlePassRewardNotReceive(pass->activityId));
    row.m_Level->SetText(std::to_string(progress.level));
    ShowProgress(*row.m_ProgressBar, progress.value, progress.needed);
    // Captures the id by value and not `pass`, a reference that may no longer be valid when the
    // player taps.
    row.onClick.Add(this, [this, id = pass->activityId] { OpenPass(id); });
}

void UIBattlePassMenuView::OpenPass(int activityId) {
    UIWindowManager::Instance().NavToShowWindow<UIBattlePassWindow>(
        activityId, Guard(this, [this](UIBattlePassWindow* window) {
            if (window) window->OnRefreshMenuView.Add(this, &UIBattlePassMenuView::OnRefreshMenuView);
        }));
}

void UIBattlePassMenuView::OnTimerUpdate() {
    for (int i = 0; i < std::ssize(mPasses); ++i) {
        auto* row = dynamic_cast<lobby::UI_BattlePass_MenuItem*>(mMain->m_list->ItemAt(i));
        const ActivityInfo* activity =
            mPasses[i] ? Service<ActivityService>().GetActivityInfo(mPasses[i]->activityId) : nullptr;
        if (!row || !activity) continue;
        ShowCountDown(*row, *activity);
        if (activity->EndLeftTime() >= 1) continue;
        Service<BattlePassService>().RemoveEndBattlePassActivity(mPasses[i]->activityId);
        // The refresh clears and refills mPasses, so the loop must not go on with its old index.
        // If two passes have ended, the second is removed by a later tick.
        return OnRefreshMenuView();
    }
}
