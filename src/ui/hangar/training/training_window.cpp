/*
 * Hosts the training view in a navigation window and keeps the hint on the train button up to
 * date. Init creates the view before it connects the button, because the click handler uses
 * mTrainingView without a null check. OnShow subscribes to the service's hint event, and the
 * event, the click and OnShow itself all lead to the same refresh.
 */
#include "ui/hangar/training/training_window.h"

#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/training/training_view.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_ShipTrain_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"

void UIShipTrainingWindow::Init() {
    UINavigationWindow::Init();
    mTrainingView = &UIViewManager::Instance().CreateView<UITrainingView>(mMain->m_TrainLoader);
    AddChild(*mTrainingView, true);
    mMain->m_Button_Train->onClick.Add(this, &UIShipTrainingWindow::OnTrainButtonClick);
    UILobbyTopBarWindow::RegisterShowInfo(Url(),
                                          [] { UIWindowManager::Instance().ShowWindow<UIHelpShipTrainWindow>(); });
}

void UIShipTrainingWindow::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Service<ShipTrainingService>().OnTrainHintUpdate, &UIShipTrainingWindow::UpateTrainHint);
    // The subscription only covers later events, so without this call the hint would keep its old
    // state until the next one.
    UpateTrainHint();
}

void UIShipTrainingWindow::OnTrainButtonClick() {
    mTrainingView->UpdateAllShipSlot();
    UpateTrainHint();
}

void UIShipTrainingWindow::UpateTrainHint() {
    mMain->m_Button_Train->m_Component_CanMakeTips->SetVisible(Service<ShipTrainingService>().IsShowTrainHint());
}

LobbyCommonTopBar UIShipTrainingWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_TRAIN_TITLE", Guard(this, &UIShipTrainingWindow::Back));
}

std::string UIShipTrainingWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

WINDOW(UIShipTrainingWindow, .fullScreen = true)
