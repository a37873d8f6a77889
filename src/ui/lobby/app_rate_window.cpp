/*
 * Asks the player to rate the game and opens the store page after a high rating. CheckAppRate
 * queues the window with IsAppRatePop as its condition. Choosing a star starts a delayed Rate,
 * which may report to the server and then hides the window. OnHide opens the store if mIsJump was
 * set by then.
 */
#include "ui/lobby/app_rate_window.h"

#include "engine/ui/stage.h"
#include "platform/rate_utility.h"
#include "services/battle/battle_info_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AppRate_Main_Transition.h"
#include "ui/pop_window/notification_pop_window_manager.h"

void UIAppRateWindow::CheckAppRate() {
    // The condition is passed as a function, not evaluated here.
    NotificationPopWindowManager::Instance().Add(
        {.OrderType = NotiPopWindowOrderType::AppRate, .Url = Layout::kUrl, .ExtraCondition = IsAppRatePop}, false);
}

// Returns whether to ask the player for a rating. Players who were never asked have a TenDrawsTime of -1, which counts
// as a very high number here.
bool UIAppRateWindow::IsAppRatePop() {
    auto& services = ServiceManager::Instance();
    const auto& battle = BattleInfoManager::Instance().LatestBattleInfo;
    // No battle, or one that has not ended, does not count as lost.
    const bool hasLost = battle && battle->BattleResult->IsBattleEnd && !battle->BattleResult->IsPlayerVictory;
    return !hasLost && services.GetService<UserService>()->Data().UserInfo.role().lv() >= 12 &&
           !services.GetService<TaskService>()->IsAppRated() &&
           static_cast<uint32_t>(SystemConfigManager::Instance().AppRateSetting().TenDrawsTime) > 2;
}

void UIAppRateWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_AppRate_Main->m_Bg->m_Button_Close});
    mMain->m_AppRate_Main->m_c1->OnChanged().Add(this, &UIAppRateWindow::OnButtonStar);
}

void UIAppRateWindow::OnShow() {
    UIWindow::OnShow();
    // Restarts the count as soon as the window shows, whatever the player does with it.
    // IsAppRatePop then refuses until the count reaches 3, and saving keeps this across restarts.
    SystemConfigManager::Instance().AppRateSetting().TenDrawsTime = 0;
    SystemConfigManager::Instance().SaveSystemConfigToSaveData();
}

void UIAppRateWindow::OnButtonStar() {
    // Once a star is chosen, neither the close button nor the device's back button may close the
    // window before Rate has run.
    mMain->m_AppRate_Main->m_Bg->m_Button_Close->onClick.Remove(this);
    DeviceBackButtonEnabled = false;
    After(1500, [this] { Rate(); });
}

Task<> UIAppRateWindow::Rate() {
    // An index below 4 skips the server and the store, and just hides the window.
    if (mMain->m_AppRate_Main->m_c1->SelectedIndex() >= 4) {
        auto& tasks = Service<TaskService>();
        // Stays false if the server gives no result, so the store opens only after a successful
        // answer.
        mIsJump = (co_await AskServer(tasks.SendGameRankReqMsg(), OnRefusal::Ignore)).has_value();
    }
    Hide();
}

void UIAppRateWindow::OnHide() {
    // Must follow the assignment in Rate, which is why Rate calls Hide last.
    if (mIsJump) RateUtility::OpenStoreRatePageWithMono(ui::Stage::Instance());
    UIWindow::OnHide();
}

WINDOW(UIAppRateWindow, .layer = UILayerOrder::POP, .blurred = true)
