/*
 * Asks the leader to confirm dismissing the fleet or cancelling a dismissal that is already
 * running. The flag given to SetFleetInfo selects the page, the countdown text and the request, so
 * that call must come before the player confirms.
 */
#include "ui/fleet/fleet_close_window.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_CloseFleet_Panel_Transition.h"

void UIFleetCloseWindow::Init() {
    UIWindow::Init();
    lobby::UI_CloseFleet_Panel& panel = *mMain->m_CloseFleet_Panel;
    HideOnClick({panel.m_Bg->m_Button_Close, panel.m_Button_Cancel});
    panel.m_Button_Confirm->onClick.Add(this, [this] { OnConfirmButtonClick(); });
}

void UIFleetCloseWindow::SetFleetInfo(const protocol::FleetInfo& fleet, bool isClose) {
    using Page = lobby::UI_CloseFleet_Panel::Page_c1;
    mFleetId = fleet.id();
    mIsClose = isClose;
    mMain->m_CloseFleet_Panel->m_c1->SetSelectedPage(isClose ? Page::dismiss : Page::keep);
    UpdateCountDown();
}

void UIFleetCloseWindow::UpdateCountDown() {
    ui::Text& text = *mMain->m_CloseFleet_Panel->m_CountDownTips;
    // A running dismissal counts down to the timestamp held by the service. Before a dismissal
    // there is no end time yet, so the code below shows the full configured duration as fixed
    // text.
    if (!mIsClose)
        return CountDown(
            text, {.until = Service<FleetService>().Data().DismissTimestamp, .key = "LOC_CLOSE_FLEET_COUNTDOWN"});
    // Ends a countdown that an earlier call for a running dismissal may have started on the same
    // text, which could otherwise overwrite the fixed one.
    StopCountDown(text);
    text.SetText(Loc("LOC_CLOSE_FLEET_COUNTDOWN", HotfixUtils::TimeToLocString(SystemConfig::FleetDisbandCountdown)));
}

// Closes the window even after an error.
Task<> UIFleetCloseWindow::OnConfirmButtonClick() {
    auto& fleets = Service<FleetService>();
    if (mIsClose) co_await AskServer(fleets.SendFleetDismissReqMsg(mFleetId));
    else co_await AskServer(fleets.SendFleetCancelDismissReqMsg(mFleetId));
    Hide();
}

WINDOW(UIFleetCloseWindow, .layer = UILayerOrder::POP, .blurred = true)
