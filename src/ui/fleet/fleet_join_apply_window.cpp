/*
 * Sends an application to the fleet chosen with SetFleet, together with the words typed in the
 * input box. The window hides when JoinFleet returns true or when a notice from the fleet service
 * arrives while it is shown.
 */
#include "ui/fleet/fleet_join_apply_window.h"

#include "base/trimmed.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet/join_fleet.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_JoinApply_Panel_Transition.h"

void UIFleetJoinApplyWindow::Init() {
    UIWindow::Init();
    lobby::UI_JoinApply_Panel& panel = *mMain->m_JoinApply_Panel;
    HideOnClick({panel.m_Bg->m_Button_Close});
    panel.m_Button_Send->onClick.Add(this, [this] { OnSendButtonClick(); });
}

// Closes the window if another fleet accepts the player.
void UIFleetJoinApplyWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<FleetService>().OnJoinFleetNtfMsgRsp, [this] { Hide(); });
}

Task<> UIFleetJoinApplyWindow::OnSendButtonClick() {
    const std::string words = mMain->m_JoinApply_Panel->m_InputBox_Item->m_InputBOX->GetText();
    // If JoinFleet returns false, the window stays open with its text, so the player can send
    // again.
    if (co_await JoinFleet(mFleetId, Trimmed(words))) Hide();
}

WINDOW(UIFleetJoinApplyWindow, .layer = UILayerOrder::POP, .blurred = true)
