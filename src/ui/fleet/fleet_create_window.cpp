/*
 * Hosts the tabs for joining, creating, applications, invitations and rankings, with a search box
 * shared by the join and applications tabs. The last search of each tab is kept in mSearched, so
 * changing tabs brings back its own text, and a submitted text goes to the page of the selected
 * tab. When the service reports that the player has joined a fleet, the window unloads itself and
 * opens the fleet window.
 */
#include "ui/fleet/fleet_create_window.h"

#include "base/trimmed.h"
#include "engine/ui/touches.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/fleet/fleet_applications_view.h"
#include "ui/fleet/fleet_create_view.h"
#include "ui/fleet/fleet_filter_panel_window.h"
#include "ui/fleet/fleet_invitations_view.h"
#include "ui/fleet/fleet_rankings_view.h"
#include "ui/fleet/fleet_window.h"
#include "ui/fleet/join_fleet_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Create_Page.h"
#include "ui/lobby/UI_Fleet_Create_Main.h"
#include "ui/lobby/UI_InviteMe_Page.h"
#include "ui/lobby/UI_Join_Page.h"
#include "ui/lobby/UI_MyApply_Page.h"
#include "ui/lobby/UI_Rank_Page.h"
#include "ui/lobby/lobby_window.h"

void UIFleetCreateWindow::Init() {
    UINavigationWindow::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    // Constants such as kJoin and kApplications must agree with the numbers that mTabs gives these
    // pages, because the handlers below compare them with the selected tab.
    mTabs->Add<UIJoinFleetView>(*mMain->m_Button_Join);
    mTabs->Add<UIFleetCreateView>(*mMain->m_Button_Create);
    mTabs->Add<UIFleetApplicationsView>(*mMain->m_Button_Apply);
    mTabs->Add<UIFleetInvitationsView>(*mMain->m_Button_Invite);
    mTabs->Add<UIFleetRankingsView>(*mMain->m_Button_Rank);
    mTabs->onChanged.Add(this, &UIFleetCreateWindow::OnTabChanged);
    // Only the create tab can be locked. The check uses mUnlockCreateFleetButton, which is set
    // just below, so no tab may be selected before Init has finished.
    mTabs->isLocked = Guard(this, [this](int tab) { return tab == kCreate && !mUnlockCreateFleetButton->IsUnlock(); });
    mUnlockCreateFleetButton.emplace(protocol::SysCreateFleet, mMain->m_Button_Create,
                                     UnlockButtonOptions{.useRectCheckClick = true});

    mMain->m_Button_Filter->onClick.Add(this, &UIFleetCreateWindow::OnFleetFilterButtonClick);
    common::UI_InputBOX& search = *mMain->m_SearchGroup->m_InputBox_Name;
    search.SetInputTipsLocId("LOC_FLEET_SEARCH");
    // Submitting a text and then leaving the box can call the handler twice. The second call finds
    // the text unchanged and does nothing.
    search.m_InputText->onFocusLost.Add(this, &UIFleetCreateWindow::OnSearchInputTextSubmit);
    search.m_InputText->onSubmit.Add(this, &UIFleetCreateWindow::OnSearchInputTextSubmit);
}

void UIFleetCreateWindow::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Service<FleetService>().OnJoinFleetRsp, &UIFleetCreateWindow::OnFleetCreateSuccess);
    mUnlockCreateFleetButton->RefreshUnlockState();
    // Every showing starts on the join tab, whichever tab was selected before.
    mTabs->Select(kJoin);
}

void UIFleetCreateWindow::Back() {
    UINavigationWindow::Back();
    if (auto* page = mTabs->Find<UIJoinFleetView>()) page->Back();
    // The applications page holds its own copy of the search text, so it is reset together with
    // mSearched and the box.
    if (auto* page = mTabs->Find<UIFleetApplicationsView>()) page->Back();
    mSearched.clear();
    mMain->m_SearchGroup->m_InputBox_Name->m_InputText->SetText("");
    mMain->m_filter->SetSelectedPage(Layout::Page_filter::off);
}

LobbyCommonTopBar UIFleetCreateWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_FLEET", Guard(this, &UIFleetCreateWindow::Back));
}

std::string UIFleetCreateWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UIFleetCreateWindow::OnTabChanged(int tab) {
    using Page = Layout::Page_search;
    mMain->m_search->SetSelectedPage(tab == kJoin           ? Page::names_and_filter
                                     : tab == kApplications ? Page::names
                                                            : Page::off);
    // Replaces the text left by the previous tab with the one last searched on this tab.
    mMain->m_SearchGroup->m_InputBox_Name->m_InputText->SetText(mSearched[tab]);
}

// --- Searching

void UIFleetCreateWindow::OnSearchInputTextSubmit() {
    const std::string text = Trimmed(mMain->m_SearchGroup->m_InputBox_Name->m_InputText->GetText());
    // std::exchange stores the new text and returns the old one. Submitting "abc" twice therefore
    // searches once, while "abcd" after "abc" searches again. The text is stored per tab, so the
    // same word can still be searched on the other tab.
    if (std::exchange(mSearched[mTabs->Selected()], text) == text) return;
    if (mTabs->Selected() == kJoin) SearchFleet(text);
    if (mTabs->Selected() == kApplications) mTabs->Find<UIFleetApplicationsView>()->SearchTextInputSubmit(text);
}

void UIFleetCreateWindow::OnFleetFilterButtonClick() {
    UIWindowManager::Instance().ShowWindow<UIFleetFilterPanelWindow>(
        Guard(this, [this](UIFleetFilterPanelWindow* window) {
            window->SetFilterInfo(mTabs->Find<UIJoinFleetView>()->FilterInfo());
            // Calls SearchFleet directly, because a new filter needs a new search even if the text
            // is the same, and OnSearchInputTextSubmit would return early in that case.
            window->OnConfirm = Guard(
                this, [this] { SearchFleet(Trimmed(mMain->m_SearchGroup->m_InputBox_Name->m_InputText->GetText())); });
        }));
}

// Takes the name by value, because the coroutine may wait several frames before it uses it.
Task<> UIFleetCreateWindow::SearchFleet(std::string name) {
    // Wait until the current tap has ended, because the busy indicator would cancel it.
    while (ui::Touches::Instance().IsAnyDown()) co_await NextFrame();
    auto& page = *mTabs->Find<UIJoinFleetView>();
    co_await page.SearchFleet(name);
    // Set after the search has finished, so the mark on the button reflects the filter as it
    // stands then.
    mMain->m_filter->SetSelectedPage(page.FilterInfo()->IsOn() ? Layout::Page_filter::on : Layout::Page_filter::off);
}

// --- Joined a fleet

void UIFleetCreateWindow::OnFleetCreateSuccess(const protocol::FleetInfo& fleet) {
    // The copy keeps the fleet valid for ShowFleet, whatever unloading this window does to the
    // object behind the reference.
    const protocol::FleetInfo joined = fleet;
    UIWindowManager::Instance().UnloadWindow(Url());
    UIFleetWindow::ShowFleet(joined);
}

WINDOW(UIFleetCreateWindow, .fullScreen = true)
