/*
 * Hosts the fleet's main window with tabs for information, members and the list of fleets. The
 * static Show asks the server for the player's fleet and opens either this window or the one for
 * creating a fleet. All fleet data enters through SetData, and FillPage passes it to the selected
 * tab. While shown, the window follows updates of the fleet, changes of position and the start of
 * a new day, and it closes when the player is no longer in a fleet.
 */
#include "ui/fleet/fleet_window.h"

#include "config/loc.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/account/login_service.h"
#include "services/fleet/fleet_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_create_window.h"
#include "ui/fleet/fleet_info_view.h"
#include "ui/fleet/fleet_inner_rankings_view.h"
#include "ui/fleet/fleet_member_view.h"
#include "ui/fleet/fleet_red_points.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Fleet_Info_Main.h"
#include "ui/lobby/UI_Fleet_Main.h"
#include "ui/lobby/UI_Fleet_Member.h"
#include "ui/lobby/UI_Fleet_Rank.h"
#include "ui/lobby/lobby_window.h"

Task<> UIFleetWindow::Show() {
    if (!Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysFleet)) co_return;
    if (Service<LoginService>().Servers().ServerLoginInfo.IsDeletingAccount)
        co_return CommonMessageBoxData().SetLocId("", "LOC_CANT_USE_FUNCTION_WHEN_DELETING_ACCOUNT").Show();
    const auto answer = co_await AskServer(Service<FleetService>().SendLoadPlayerFleetInfoReqMsg());
    if (!answer) co_return;
    if (answer->has_fleet_info()) ShowFleet(answer->fleet_info());
    else UIWindowManager::Instance().NavToShowWindow<UIFleetCreateWindow>();
}

void UIFleetWindow::ShowFleet(const protocol::FleetInfo& fleet) {
    // Captures the fleet by value, because the reference belongs to the caller's answer and the
    // callback may outlive it. The data is set before the tab, since FillPage does nothing without
    // a fleet.
    const auto setUp = [fleet](UIFleetWindow* window) {
        window->SetData(fleet);
        window->SetPageTableType(PageTableType::Info);
    };
    UIWindowManager::Instance().NavToShowWindow<UIFleetWindow>(Unguarded(setUp));
}

void UIFleetWindow::Init() {
    UINavigationWindow::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    mTabs->Add<UIFleetInfoView>(*mMain->m_Button_Info);
    mTabs->Add<UIFleetMemberView>(*mMain->m_Button_Member);
    mTabs->Add<UIFleetInnerRankingsView>(*mMain->m_Button_FleetList);
    mTabs->onChanged.Add(this, [this](int) { FillPage(true); });
    auto& fleets = Service<FleetService>();
    // Bound in Init to the window itself rather than in OnShow, so CloseIfNoMember has to deal
    // with a hidden window too.
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Add(this, &UIFleetWindow::CloseIfNoMember);
    fleets.OnFleetDismissNtfMsgRsp.Add(this, &UIFleetWindow::CloseIfNoMember);
}

void UIFleetWindow::OnShow() {
    UINavigationWindow::OnShow();
    mRedPoints.Add<FleetCheckInRedPointController>(mMain->m_RedPoint);
    Listen(Service<UserService>().OnFleetInfoUpdate, [this](const std::optional<protocol::FleetInfo>& fleet) {
        // An update equal to the current fleet is ignored, which saves refilling the page.
        if (fleet && (!mFleetInfo || !FleetService::IsFleetEqual(*fleet, *mFleetInfo))) SetData(*fleet);
    });
    auto& fleets = Service<FleetService>();
    // Wait a frame, because the player's position in the fleet is updated after this event.
    Listen(fleets.OnPlayerFleetPosChgNtfMsgRsp, [this] { After(0, [this] { FillPage(false); }); });
    Listen(fleets.OnPlayerJoinFleetRsp, [](const protocol::JoinFleetAckMsg& answer) {
        if (answer.ret() == protocol::RcOk) UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    });
    Watch([] { return FleetService::Today(); }, &UIFleetWindow::BeginDay);
}

void UIFleetWindow::OnHide() {
    UINavigationWindow::OnHide();
    mRedPoints.Clear();
}

// Closes the window if the player has left the fleet, so that Back cannot return to it.
void UIFleetWindow::CloseIfNoMember() {
    // The event alone doesn't decide: if the service still has the player in a fleet, the window
    // stays.
    if (Service<FleetService>().IsPlayerJoinFleet()) return;
    if (!Visible()) return Destroy();
    // The pop-up windows go first, or they would stay open above the page that Back leads to.
    UIWindowManager::Instance().HideAllPopWindows(UILayerOrder::POP);
    Back();
}

// The fleet's stars and the members' tasks restart every day.
void UIFleetWindow::BeginDay() {
    Service<FleetService>().SendLoadPlayerFleetInfoReqMsg().WithoutWaiting();
    // Marks the member pages as out of date before FillPage hands them the fleet again. The
    // request above isn't awaited, so this first fill still uses the old fleet data.
    if (auto* page = mTabs->Find<UIFleetMemberView>()) page->Back();
    FillPage(false);
}

void UIFleetWindow::SetData(const protocol::FleetInfo& fleet) {
    mFleetInfo = fleet;
    FillPage(false);
}

void UIFleetWindow::SetPageTableType(PageTableType type) {
    // The values of PageTableType must match the order in which Init adds the tabs, because here
    // and in FillPage they are cast to and from the tab index.
    const int tab = static_cast<int>(type);
    // Selecting another tab fills it through onChanged. For the tab that is already selected
    // FillPage is called directly.
    if (mTabs->Selected() == tab) FillPage(true);
    else mTabs->Select(tab);
}

void UIFleetWindow::FillPage(bool isNewPage) {
    // Events and tab changes can come before SetData has supplied a fleet.
    if (!mFleetInfo) return;
    switch (static_cast<PageTableType>(mTabs->Selected())) {
        case PageTableType::Info: return mTabs->Find<UIFleetInfoView>()->SetData(*mFleetInfo);
        // True sends the player back to the first sub-tab, as after a change of tab. False, used
        // for updates in place, lets a recruiter stay on the applications or invitations.
        case PageTableType::Member: return mTabs->Find<UIFleetMemberView>()->SetFleet(*mFleetInfo, isNewPage);
        case PageTableType::FleetList: return mTabs->Find<UIFleetInnerRankingsView>()->SetFleetInfo(*mFleetInfo);
    }
}

void UIFleetWindow::Back() {
    UINavigationWindow::Back();
    // Pages that don't exist yet are skipped; the others are told to start afresh for the next
    // visit.
    if (auto* page = mTabs->Find<UIFleetMemberView>()) page->Back();
    if (auto* page = mTabs->Find<UIFleetInnerRankingsView>()) page->Back();
}

LobbyCommonTopBar UIFleetWindow::TopBar() {
    // Uses this class's Back, so the top bar's button resets the pages as well.
    return LobbyCommonTopBar().SetLocId("LOC_FLEET", Guard(this, &UIFleetWindow::Back));
}

std::string UIFleetWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

GATHERED(ServiceManager&) {
    // These messages are bound to the service and not to a window, so they appear even if the
    // fleet's window was never opened.
    auto& fleets = Service<FleetService>();
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Add(
        &fleets, [] { Toast().SetLocId("LOC_FLEET_LEFT", ToastMessageBoxType::Default, 3).Show(); });
    fleets.OnJoinFleetRsp.Add(&fleets, [](const protocol::FleetInfo& fleet) {
        Toast().Set(Loc("LOC_FLEET_JOINED", fleet.name()), ToastMessageBoxType::Default, 3).Show();
    });
}

WINDOW(UIFleetWindow, .blurred = true)
