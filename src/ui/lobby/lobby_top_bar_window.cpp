/*
 * Keeps a single bar in step with the lobby window it currently belongs to. The window manager's
 * shown event binds the bar to a window and stores its URL, and the hidden event for that same URL
 * releases it. The URL selects what appears: the static registrations decide on the ship plate,
 * the slot counter and the info button, while the page's resource configuration decides on the
 * item lists and bonus buttons. Register before the window is shown, because these elements are
 * switched at that moment. Taps go to the bound window's callbacks or to the registered action.
 */
#include "ui/lobby/lobby_top_bar_window.h"

#include <map>
#include <set>

#include "config/page_resource_raw.h"
#include "scenes/additive_scene_manager.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/UI_Component_ResTitle_Transition.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_information_view.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/hangar/mastery/mastery_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/lobby/lobby_window_res_list.h"
#include "ui/lobby/lobby_window_res_list_proxy.h"
#include "ui/tournaments/tournament_info_window.h"

namespace {

// The URLs of the windows that show additional elements in the top bar.
struct TopBarWishes : Singleton<TopBarWishes> {
    // Registering the same URL again changes nothing.
    std::set<std::string> ship, shipSlot;
    // Holds one action for a URL, so a later registration replaces the earlier one.
    std::map<std::string, Callback<void()>> info;
};

}  // namespace

void UILobbyTopBarWindow::RegisterShowShip(const std::string& url) { TopBarWishes::Instance().ship.insert(url); }

void UILobbyTopBarWindow::RegisterShowShipSlot(const std::string& url) {
    TopBarWishes::Instance().shipSlot.insert(url);
}

void UILobbyTopBarWindow::RegisterShowInfo(const std::string& url, Callback<void()> onClick) {
    TopBarWishes::Instance().info[url] = std::move(onClick);
}

UILobbyTopBarWindow::UILobbyTopBarWindow() {
    IsOverlay = true;
    // Hiding must not destroy the bar: its subscription to onWindowShown ends in OnDestroy, and
    // that subscription is what brings the bar back for the next window.
    mShouldDestroyOnHide = false;
    mPlayFadeOutTransication = true;
    EnableTrackEvent = false;
}

void UILobbyTopBarWindow::Init() {
    UIWindow::Init();
    mBar = mMain->m_ResTitle;
    // Stays hidden until a window appears whose URL is registered for the slot counter.
    mBar->m_ShipSlot->SetVisible(false);
    mLobbyWindowResList = AddResList(mBar->m_List_Res);
    mLobbyWindowResList2 = AddResList(mBar->m_List_Res2);
    // Unlike the first two, this list is not loaded from a page's configuration. It gets its items
    // through AddResourceItem.
    mLobbyWindowResList3 = AddResList(mBar->m_List_Res3);
    mShipInformationView = &UIViewManager::Instance().CreateView<UIShipInformationView>(mBar->m_Shipname);
    AddChild(*mShipInformationView, true);

    mBar->m_Button_ResTitle_Back->onClick.Add(this, &UILobbyTopBarWindow::OnBackClick);
    mBar->m_ShipSlot->onClick.Add(this, &UILobbyTopBarWindow::OnAddShipSlot);
    mBar->m_Button_I->onClick.Add(this, &UILobbyTopBarWindow::OnShowInfoButtonClick);
    mBar->m_Button_DoubleExp->SetShowDoubleExpWindow(TipPlace::Middle_Middle);
    mBar->m_Button_ExpGold->SetShowExpGoldWindow(TipPlace::Middle_Middle);
    mBar->m_Button_RaidCardBonus->SetShowRelation(TipPlace::Middle_Middle);

    UIWindowManager::Instance().onWindowShown.Add(this, &UILobbyTopBarWindow::OnCommonGroupShow);
    UIWindowManager::Instance().onWindowHidden.Add(this, &UILobbyTopBarWindow::OnCommonGroupHide);
    Service<ShipBagService>().OnDoubleXPChanged.Add(this, &UILobbyTopBarWindow::RefreshDoubleExp);
    Service<ShipBagService>().OnExpGoldChanged.Add(this, &UILobbyTopBarWindow::RefreshExpGold);
    Service<RechargeService>().OnUpdateRiadCardTime.Add(this, &UILobbyTopBarWindow::RefreshRaidCard);
    FillTexts(Guard(this, &UILobbyTopBarWindow::OnRefreshTopBar));
}

UILobbyWindowResList* UILobbyTopBarWindow::AddResList(ui::Component* list) {
    auto& view = UIViewManager::Instance().CreateView<UILobbyWindowResList>(list);
    AddChild(view, true);
    return &view;
}

void UILobbyTopBarWindow::OnDestroy() {
    UIWindow::OnDestroy();
    UIWindowManager::Instance().onWindowShown.Remove(this);
    UIWindowManager::Instance().onWindowHidden.Remove(this);
    // The registrations are held by a singleton and would outlive the bar. After this, windows
    // have to register again.
    TopBarWishes& wishes = TopBarWishes::Instance();
    wishes.ship.clear();
    wishes.shipSlot.clear();
    wishes.info.clear();
    Service<ShipBagService>().OnDoubleXPChanged.Remove(this);
    Service<ShipBagService>().OnExpGoldChanged.Remove(this);
}

// --- Following the current window

ICommonTopBar* UILobbyTopBarWindow::BoundWindow() const {
    // A null reference stays null through both casts, so callers need one test for "no window" and
    // "not a top bar window".
    return dynamic_cast<ICommonTopBar*>(static_cast<UIWindow*>(mTopBar));
}

// Binds the bar to the window that has just appeared. mTopBar and mShowUrl must be set first,
// because OnRefreshTopBar reads the title from the one and the bonus buttons look up their page
// with the other.
void UILobbyTopBarWindow::OnCommonGroupShow(const std::string& url) {
    UIWindow* window = UIWindowManager::Instance().GetWindow(url);
    // Other windows, such as a dialog over a page, leave the bar bound to the page below. A null
    // window fails the cast too, and a window that is still preloading is passed over.
    if (!dynamic_cast<ICommonTopBar*>(window) || (window->IsNeedPreload && !window->IsPreloadCompleted())) return;
    mTopBar = window;
    mShowUrl = url;
    OnRefreshTopBar();
    SetSortingOrderAtLast();  // before TransitionShow, which checks whether another window covers the bar
    TransitionShow();

    const TopBarWishes& wishes = TopBarWishes::Instance();
    mBar->m_ShipSlot->SetVisible(wishes.shipSlot.contains(url));
    mBar->m_c6->SetSelectedIndex(mBar->m_ShipSlot->Visible());
    using Plate = common::UI_Component_ResTitle::Page_ShipNameShowHide;
    mBar->m_ShipNameShowHide->SetSelectedPage(wishes.ship.contains(url) ? Plate::Show : Plate::Hide);
    // A bool serves as page index here and in the methods below: false selects page 0, true page
    // 1.
    mBar->m_c1->SetSelectedIndex(wishes.info.contains(url));

    SetResourceItemList(url);
    // The list for mastery is visible with the mastery window alone, whatever the page's
    // configuration says.
    mLobbyWindowResList3->SetVisible(dynamic_cast<UIShipMasteryWindow*>(window) != nullptr);
    RefreshDoubleExp();
    RefreshExpGold();
    RefreshRaidCard();
    // The bar is shared, so a rank button switched on for the tournament window would otherwise
    // stay for the next one. For the tournament window itself the current state is kept.
    if (!dynamic_cast<UITournamentInfoMainWindow*>(window)) SetGlobalRankActive(false);
}

void UILobbyTopBarWindow::OnCommonGroupHide(const std::string& url) {
    // If page B is shown before page A is hidden, mShowUrl is already B, and the late event for A
    // must not hide the bar.
    if (url != mShowUrl) return;
    mTopBar = nullptr;
    Hide();
}

void UILobbyTopBarWindow::OnRefreshTopBar() {
    ICommonTopBar* window = BoundWindow();
    // Without a bound window the previous title stays.
    if (!window) return;
    const std::string title = window->TopBar().Title();
    SetTitle(title);
    mBar->m_c5->SetSelectedIndex(!title.empty());
}

// Combines two independent states: the page decides through m_c3 whether the bonus has a place in
// the bar, and the running buff decides how the button looks. It also runs when the buff changes,
// without a window event, and therefore relies on the stored URL.
void UILobbyTopBarWindow::RefreshDoubleExp() {
    const page_resource_raw* page = FindPageResources(mShowUrl);
    mBar->m_c3->SetSelectedIndex(page && page->has_double_exp);
    mBar->m_Button_DoubleExp->m_c1->SetSelectedIndex(Service<ShipBagService>().IsExistXpBoostsBuff());
}

void UILobbyTopBarWindow::RefreshExpGold() {
    const page_resource_raw* page = FindPageResources(mShowUrl);
    const bool isRunning = Service<ShipBagService>().IsExistExpGoldBuff();
    mBar->m_c8->SetSelectedIndex(page && page->has_exp_gold);
    // Without a running buff this button disappears, even on a page that is configured for it. The
    // double XP button merely changes its page.
    mBar->m_Button_ExpGold->SetVisible(isRunning);
    mBar->m_Button_ExpGold->m_c1->SetSelectedIndex(isRunning);
}

void UILobbyTopBarWindow::RefreshRaidCard() {
    const page_resource_raw* page = FindPageResources(mShowUrl);
    mBar->m_c7->SetSelectedIndex(page && page->has_raid_card);
    mBar->m_Button_RaidCardBonus->m_isActive->SetSelectedIndex(Service<RechargeService>().IsRaidCardActive());
}

// --- For the window that uses the bar

void UILobbyTopBarWindow::SetTitle(const std::string& title) { mBar->m_title->SetText(title); }

void UILobbyTopBarWindow::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    if (ship) mShipInformationView->SetShip(ship);
}

void UILobbyTopBarWindow::SetShipSlot(int shipNum, int shipSlotNum) {
    common::UI_ShipSlotNum& counter = *mBar->m_ShipSlot;
    counter.m_ShipSlot->SetText(Loc("LOC_SHIP_SLOT_NUM", shipNum, shipSlotNum));
    // With 12 ships and 10 slots, 10 < 12 selects page 1. With 10 ships and 10 slots it is page 0.
    counter.m_c1->SetSelectedIndex(shipSlotNum < shipNum);
    // Page 1 means that no further slot can be bought. OnAddShipSlot makes the same test to choose
    // between the buying window and a toast.
    counter.m_c2->SetSelectedIndex(!Service<ShipBagService>().IsShipSlotAvaBuy());
}

void UILobbyTopBarWindow::SetResourceItemList(const std::string& url) {
    const bool hasResources = FindPageResources(url);
    mLobbyWindowResList->SetVisible(hasResources);
    mLobbyWindowResList2->SetVisible(hasResources);
    // The hidden lists keep their old items, which are replaced when a page with resources is
    // loaded.
    if (!hasResources) return;
    mLobbyWindowResList->LoadResourceItems(url, false);
    mLobbyWindowResList2->LoadResourceItems(url, true);
}

void UILobbyTopBarWindow::RefreshResourceItemList() { mLobbyWindowResList->RefreshItemList(); }

void UILobbyTopBarWindow::AddResourceItem(int cfg, int64_t currentAmount, int limit, bool isExtraResourceDisplay,
                                          bool isShipMasteryResourceDisplay) {
    // The extra flag wins over the mastery flag: extra and mastery together go to the first list,
    // and so does an item with neither. Mastery alone goes to the third list.
    if (isExtraResourceDisplay || !isShipMasteryResourceDisplay)
        return mLobbyWindowResList->AddResourceItem(cfg, currentAmount, limit, isExtraResourceDisplay);
    mLobbyWindowResList3->IsShipMasteryResourceDisplay = true;
    // Passing true for the extra display gives mastery resources a description on tap and no buy
    // button.
    mLobbyWindowResList3->AddResourceItem(cfg, currentAmount, limit, true);
}

void UILobbyTopBarWindow::LockBackButton() { mBar->m_Button_ResTitle_Back->SetEnabled(false); }
void UILobbyTopBarWindow::UnlockBackButton() { mBar->m_Button_ResTitle_Back->SetEnabled(true); }
void UILobbyTopBarWindow::SetTopBarVisible(bool canSee) { mBar->SetVisible(canSee); }
void UILobbyTopBarWindow::SetFleetOffersButtonActive(bool active) { mBar->m_c2->SetSelectedIndex(active); }
void UILobbyTopBarWindow::SetGlobalRankActive(bool active) { mBar->m_c4->SetSelectedIndex(active); }

void UILobbyTopBarWindow::AddFleetOffersClickEvent(Callback<void()> callback) {
    mBar->m_Button_FleetManage->onClick.Append(this, std::move(callback));
}

void UILobbyTopBarWindow::AddGlobalRankClickEvent(Callback<void()> callback) {
    mBar->m_Button_GlobalLeaderBoard->onClick.Append(this, std::move(callback));
}

// --- Taps

void UILobbyTopBarWindow::OnBackClick() {
    // Taps during a scene change are dropped, so that the window cannot be left halfway through
    // the loading.
    if (AdditiveSceneManager::Instance().IsLoadingScene()) return;
    ICommonTopBar* window = BoundWindow();
    if (!window) return;
    // This is a copy, so the callback that is running stays alive even if it leads to the window's
    // destruction.
    const LobbyCommonTopBar bar = window->TopBar();
    // CanBack is optional. If it is set and returns false, the window stays open and bound; if it
    // is missing, going back is allowed.
    if (bar.CanBack() && !bar.CanBack()()) return;
    // Unbinding before the call makes a second quick tap return early, so OnBack is not called
    // twice.
    mTopBar = nullptr;
    bar.OnBack()();
}

void UILobbyTopBarWindow::OnShowInfoButtonClick() {
    const auto& actions = TopBarWishes::Instance().info;
    // The action is copied before the call, because it might change the registrations and so
    // destroy the stored callback while it runs. A URL without an action ignores the tap.
    if (const auto action = actions.find(mShowUrl); action != actions.end()) Callback<void()>(action->second)();
}

void UILobbyTopBarWindow::OnAddShipSlot() {
    if (Service<ShipBagService>().IsShipSlotAvaBuy()) UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>();
    else Toast::ShowLocId("LOC_SHIP_SLOT_MAX_TIPS");
}

WINDOW(UILobbyTopBarWindow)
