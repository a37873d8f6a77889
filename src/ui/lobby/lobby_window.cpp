#include "ui/lobby/lobby_window.h"

#include "engine/application.h"
#include "engine/ui/stage.h"
#include "scenes/ships/lobby_scene_ship_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/lobby/condition_service.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Component_MainUI.h"
#include "ui/lobby/lobby_window_res_list.h"
#include "ui/mail/mail_red_points.h"
#include "ui/mail/mail_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"

void UILobbyWindow::Init() {
    UINavigationWindow::Init();
    ui::Stage::Instance().SetMultiTouch(false);
    mPlayFadeOutTransication = true;
    // TODO(UIPlayerInfoView): a child view on Character.
    mUILobbyWindowResList = &UIViewManager::Instance().CreateView<UILobbyWindowResList>(mMain->m_List_Res->m_List_Res);
    AddChild(*mUILobbyWindowResList, true);
    // TODO(UIChatBoxView): a child view on ChatMsgBox, locked by SysChat; Button_Chat shows UIChatMainWindow.
    // TODO(UIBuildingUIContainerView): a child view, which comes after the fade-in and goes before the fade-out.
    // TODO(UITaskProgressTipView): a child view, shown when its TryShow says so.
    // TODO(UIActivityEventsButtonView): it and the buttons of jumps, bundles, recharges, the pass and tournaments.
    // TODO(UIShipsMainWindow): the two menus, whose items are named by address; RegisterFunctionButtonAction.
    // TODO(UIBattleModeWindow): Button_Campaign, and UpdateBattleButtonRedPoint.
    // TODO(UIShoppingCenterWindow): Button_Shop_Main, and OnLobbyMainEnterShop.
    // TODO(UICheckInRewardWindow): the side panel, with its entries and the community's pages.
    // TODO(OnlineRewardService): the status buttons, their count-downs and the carousel of bulletins.
    // TODO(TutorialManager): RegisterNotifications starts the tutorial of each window that shows.
    mMain->m_Button_Mail->onClick.Add(this, &UILobbyWindow::OnMailButtonClick);
    RegisterRedPoints();
}

void UILobbyWindow::RegisterRedPoints() {
    // TODO(TaskButtonRedPointController): it and those of challenges, fleet, ship index, mastery and shop.
    mRedPoints.Add<MailAndTempBagRedPointController>(mMain->m_Button_Mail->m_Component_CanMakeTips);
    // TODO(CheckInRewardRedPointController): it and those of the seven days, the levels, chat and nation month.
}

void UILobbyWindow::OnShow() {
    UINavigationWindow::OnShow();
    ConditionService::RecordEnterLobbyTimes();
    // TODO(RechargeService): CheckRechargeBundleShopActivityTrigger for PctEnterLobby, then for PctLoginDays.
    UIWindowManager::Instance().RemoveNavViewTo<UILobbyWindow>();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    mUILobbyWindowResList->LoadResourceItems(Url(), false);
    RefreshRedPoints();
    // TODO(TaskService): CheckAppRate queues the request for a rating; UIAppRateWindow, which sends it, is to be
    // written.
    if (auto* ships = LobbySceneShipManager::Current()) ships->OnShow();
    if (auto* ships = LobbyShipManager::Current()) ships->Collect();
    // TODO(FleetService): TryNotifyServerToCheckOnlineTime; after a siege, FleetSiegeService's RequestDataByStage.
}

void UILobbyWindow::OnFadeInCompleted() {
    UINavigationWindow::OnFadeInCompleted();
    // TODO(TutorialManager): SetTouchable(false) for this while.
    After(100, &UILobbyWindow::ShowWhatHasWaited);
}

void UILobbyWindow::ShowWhatHasWaited() {
    auto& popUps = NotificationPopWindowManager::Instance();
    // TODO(TutorialManager): TryTriggerTutorial, also whenever one is completed. No pop-up comes when it starts one.
    if (popUps.CanPopWindow) popUps.TryShow(NotiPopWindowTriggerType::ShowLobbyWindow);
    popUps.CanPopWindow = true;
    PopTipsManager::Instance().ShowCacheTips();
}

void UILobbyWindow::Back() {
    UINavigationWindow::Back();
    CommonMessageBoxData()
        .SetLocId("LOC_QUIT_GAME", "LOC_QUIT_GAME_TIPS", CommonMessageBoxType::ConfirmOkAndCancel, QuitApplication)
        .Show();
}

void UILobbyWindow::OnMailButtonClick() { UIWindowManager::Instance().NavToShowWindow<UIMailWindow>(); }

WINDOW(UILobbyWindow)
