/*
 * Fills a list with one row for each configured day: the day's number and its rewards. SetData
 * does this at once from the bundle that it is given, and the class has no field to keep it in.
 */
#include "ui/check_in/daily_progression_bundle_window.h"

#include "config/loc.h"
#include "items/recharge_bundle.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_DailyProgression_Item.h"
#include "ui/lobby/UI_DailyProgression_Main.h"

void UIDailyProgressionBundlePanelWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Frame->m_Button_Close});
}

void UIDailyProgressionBundlePanelWindow::SetData(const protocol::RechargeBundleShopActivityConfig& bundle) {
    mMain->m_Panel->m_Frame->m_title->SetText(FindPublishedText(bundle.title()));
    // The RechargeBundle is a temporary that lives until this statement ends. The row callback
    // captures nothing, so it does not depend on the window.
    mMain->m_Panel->m_list->Fill<lobby::UI_DailyProgression_Item>(
        RechargeBundle(bundle).DailyProgressConfigs,
        Unguarded([](lobby::UI_DailyProgression_Item& row, const RechargeBundle::ProgressConfig& day) {
            row.m_Day->SetText(Loc("LOC_DAY_NUM", day.Progress));
            FillItems(*row.m_List_Reward, day.Rewards);
        }));
}

WINDOW(UIDailyProgressionBundlePanelWindow, .layer = UILayerOrder::POP, .blurred = true)
