/*
 * Shows a fleet in two tabs, its details and its members. SetData stores the fleet and goes to the
 * first tab, and FillPage passes the fleet to whichever page is selected. Joining a fleet while
 * the window is open leads back to the lobby.
 */
#include "ui/fleet/view_fleet_window.h"

#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet/fleet_info_view.h"
#include "ui/fleet/view_fleet_member_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Fleet_Info_Main.h"
#include "ui/lobby/UI_ViewFleet_Member.h"
#include "ui/lobby/UI_View_Fleet_Main.h"
#include "ui/lobby/lobby_window.h"

void UIViewFleetWindow::Init() {
    UINavigationWindow::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    // The order of these calls sets the indices: 0 is the details page and 1 the members, as
    // SetData and FillPage expect.
    mTabs->Add<UIFleetInfoView>(*mMain->m_Button_Info);
    mTabs->Add<UIViewFleetMemberView>(*mMain->m_Button_Member);
    mTabs->onChanged.Add(this, &UIViewFleetWindow::FillPage);
}

void UIViewFleetWindow::OnShow() {
    UINavigationWindow::OnShow();
    const auto backToPort = [] { UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>(); };
    Listen(Service<FleetService>().OnJoinFleetRsp, backToPort);
    Listen(Service<FleetService>().OnPlayerJoinFleetRsp, [=](const protocol::JoinFleetAckMsg& answer) {
        // This answer can also be a refusal or an accepted application, and in both cases the
        // window stays open.
        if (answer.ret() == protocol::RcOk) backToPort();
    });
}

// The argument must hold exactly a protocol::FleetInfo, otherwise any_cast throws.
void UIViewFleetWindow::SetData(std::any fleet) {
    mFleetInfo = std::any_cast<protocol::FleetInfo>(fleet);
    // If the first tab is already selected the page is filled directly; otherwise the change of
    // tab calls FillPage.
    if (mTabs->Selected() == 0) FillPage();
    else mTabs->Select(0);
}

void UIViewFleetWindow::FillPage() {
    if (mTabs->Selected() == 0) mTabs->Find<UIFleetInfoView>()->SetData(mFleetInfo);
    else mTabs->Find<UIViewFleetMemberView>()->SetFleet(mFleetInfo);
}

LobbyCommonTopBar UIViewFleetWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_FLEET", Guard(this, &UIViewFleetWindow::Back));
}

WINDOW(UIViewFleetWindow, .fullScreen = true)
