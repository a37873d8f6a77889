/*
 * Runs the hangar window around the selected ship. The proxy reports a selection to
 * OnShipSelected, which stores the ship in mShipItemData and passes it to the top bar, the power
 * and level views, the open page and the 3D stage. Tabs go through OnTabChosen, which checks their
 * lock before showing a page. Init connects everything once, while OnShow and OnHide start and
 * stop the proxy, the stage and the pages. Most handlers read mShipItemData, which is null until a
 * ship has been selected.
 */
#include "ui/hangar/ships_main_window.h"

#include <algorithm>

#include "config/ship_info_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/text/number_text.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_customization_service.h"
#include "services/hangar/ship_hints.h"
#include "services/hangar/ship_rate_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_set_detail_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/crews/ship_crew_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_power_view.h"
#include "ui/hangar/index/ship_review_window.h"
#include "ui/hangar/looks/ship_customization_window.h"
#include "ui/hangar/looks/ship_scene_window.h"
#include "ui/hangar/mastery/mastery_panel_view.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/ship_full_screen.h"
#include "ui/hangar/ships_main_window_proxy.h"
#include "ui/hangar/upgrade/level_and_exp_view.h"
#include "ui/lobby/UI_SetIcon.h"
#include "ui/lobby/UI_Ships_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

// Without a ship this counts as locked, so the buttons using this check stay locked until SetShip
// has been called.
bool ShipExpUnlockCheckInfo::IsUnlock() const { return mShipItemData && !IsExpShip(*mShipItemData); }
void ShipExpUnlockCheckInfo::ShowTips() { Toast::ShowLocId("LOC_DISABLED_TIPS"); }

lobby::UI_Ships_Main& UIShipsMainWindow::GetMain() const { return *mMain; }

void UIShipsMainWindow::Init() {
    UINavigationWindow::Init();
    mShipPowerView = &UIViewManager::Instance().CreateView<UIShipPowerView>(mMain->m_Power);
    AddChild(*mShipPowerView, true);
    mShipLevelAndExpView = &UIViewManager::Instance().CreateView<UIShipLevelAndExpView>(mMain->m_ShipExp);
    AddChild(*mShipLevelAndExpView, true);

    mProxy = CreateProxy<ShipsMainWindowProxy>();
    mProxy->OnUpdateShips.Add(this, &UIShipsMainWindow::OnUpdateShips);
    mProxy->OnShipSelected.Add(this, &UIShipsMainWindow::OnShipSelected);
    mProxy->OnCrewSetInfoUpdate.Add(this, &UIShipsMainWindow::OnCrewSetInfoUpdate);
    UILobbyTopBarWindow::RegisterShowShipSlot(Url());
    UILobbyTopBarWindow::RegisterShowShip(Url());
    InitList();
    InitTabs();

    mStrengthenUnlock.emplace(protocol::SysShipStrengthBtn, mMain->m_BtnStrengthen);
    mMain->m_BtnStrengthen->onClick.Add(this, &UIShipsMainWindow::OnShipDevelopBtnClick);
    mMain->m_BtnFullScreen->onClick.Add(this, &UIShipsMainWindow::OnFullScreenBtnClick);
    mMain->m_BtnReview->onClick.Add(this, &UIShipsMainWindow::OnShipReviewButtonClick);
    mMain->m_CrewSetDetail->onClick.Add(this, &UIShipsMainWindow::OnCrewSetDetailIconListClick);
    // The inner lambda copies the ship at the moment of the tap, so the new window gets that ship
    // even if the selection changes before it is ready.
    mMain->m_BtnCustomization->onClick.Add(this, [this] {
        UIWindowManager::Instance().NavToShowWindow<UIShipCustomizationWindow>(
            Unguarded([ship = mShipItemData](UIShipCustomizationWindow* window) {
                if (window) window->SetShip(ship);
            }));
    });
    mMain->m_BtnScene->onClick.Add(this, [] { UIWindowManager::Instance().NavToShowWindow<UIShipSceneMainWindow>(); });
}

void UIShipsMainWindow::InitTabs() {
    lobby::UI_Ships_Main_RightGroup& right = *mMain->m_Info;
    // Crews and masteries need both their system unlocked and a ship that passes the extra check.
    // Both controllers share one check object, so a single SetShip on it updates both.
    mCrewUnlock.emplace(protocol::SysCrew, right.m_Btn_Equipment).AddExtraUnlockCheckInfo(mShipExpUnlockCheckInfo);
    mGeniusUnlock.emplace(protocol::SysShipTalent, right.m_Btn_Mastery)
        .AddExtraUnlockCheckInfo(mShipExpUnlockCheckInfo);
    // The tabs point into the optionals filled above, so those must be emplaced first and stay
    // filled as long as the tabs are used.
    mTabs = {{ShipPage::Crews, right.m_Btn_Equipment, right.m_Equipment, &*mCrewUnlock},
             {ShipPage::Skills, right.m_Btn_Skill, right.m_Skill, nullptr},
             {ShipPage::Mastery, right.m_Btn_Mastery, right.m_Mastery, &*mGeniusUnlock}};
    for (const Tab& tab : mTabs)
        tab.button->onChanged.Add(this, [this, tab] {
            // The event can also report that a button was deselected, which must not open its
            // page.
            if (tab.button->Selected()) OnTabChosen(tab);
        });
    mPages.onMade = Guard(this, &UIShipsMainWindow::OnPageMade);
}

void UIShipsMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    if (auto* camera = LobbyShipCameraController::Instance()) camera->SetShipCameraPosition(ShipCameraPosType::Middle);
    ShipOnStage::LetPlayerTurnHer(true);
    mProxy->Show();
    // With a ship selected, OnShipSelected does this refresh itself.
    if (!mShipItemData) mGeniusUnlock->RefreshUnlockState();
    // The mastery service can ask for its page to open first. Reading the request also clears it,
    // so the next show starts with the crews again.
    SelectTab(std::exchange(Service<MasteryService>().IsShowShipMasteryPanel, false) ? ShipPage::Mastery
                                                                                     : ShipPage::Crews);
    mStrengthenUnlock->RefreshUnlockState();
    // Follows the refresh, so that the button ends up hidden for such a ship whatever the refresh
    // has decided.
    if (mShipItemData && IsExpShip(*mShipItemData)) mMain->m_BtnStrengthen->SetVisible(false);
    mMain->m_BtnCustomization->m_c1->SetSelectedIndex(Service<ShipCustomizationService>().IsHasNewSkin());
    mMain->m_BtnScene->m_c1->SetSelectedIndex(mProxy->IsHasNewShipScene());
    mMain->m_Bg->m_List_ShipSlot->GetScrollPane()->SetShareY(0);
}

void UIShipsMainWindow::OnHide() {
    UINavigationWindow::OnHide();
    ShipOnStage::LetPlayerTurnHer(false);
    // Stopping the load can keep onAllLoaded from coming, so the busy indicator has to be removed
    // here as well.
    Tasks::Instance().StopAllOf(mStage);
    mBusy.reset();
    mProxy->Hide();
    ResetFilterSelectionsOnHide();
    mPages.HideCurrent();
}

LobbyCommonTopBar UIShipsMainWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_LOBBY_SHIPS", Guard(this, &UIShipsMainWindow::Back),
                                        Guard(this, &UIShipsMainWindow::CanClickBack));
}

// Goes back one step at a time: the first call in full screen only leaves full screen. If the
// player came from the develop window, that window is opened with the ship selected now, and the
// model and selection are kept. Only a real exit puts the model away, clears the selection and
// marks the new ships as read.
void UIShipsMainWindow::Back() {
    if (mIsFullScreen) return PlayFullScreen(false);
    mMain->m_Bg->m_List_ShipSlot->GetScrollPane()->CancelDrag();
    if (dynamic_cast<UIShipDevelopMainWindow*>(UIWindowManager::Instance().GetLastNavigationWindow(*this)))
        return UIShipDevelopMainWindow::Open(mShipItemData);
    UINavigationWindow::Back();
    ShipOnStage::PutAway();
    mProxy->ClearSelectedShip();
    mProxy->ReadAllNewReceivedShips();
}

// --- The selected ship

void UIShipsMainWindow::OnShipSelected(const Ship& ship) {
    // Stored first, because the helpers below read the member and not the parameter. The ship must
    // not be null here, since it is dereferenced further down.
    mShipItemData = ship;
    SetMasteryInfo();
    SetShipRateInfo();
    mShipExpUnlockCheckInfo->SetShip(ship);
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetShip(ship);
    mMain->m_Bg->m_List_ShipSlot->SetSelectedIndex(IndexOfSelected());
    RefreshShipItemNewState(IndexOfSelected());

    const ship_info_raw& kind = *ship->ShipInfoRaw();
    mMain->m_ShipNation->SetUrl(kind.ShipNationIconPath());
    mMain->m_Rarity->SetRarity(kind.rarity);
    mMain->m_ShipAttackType->SetText(kind.LocalizationTag());
    mShipPowerView->SetShip(ship);
    mShipLevelAndExpView->SetShip(ship);
    SetShipSubView();
    ShowModel(ship);

    mMain->m_Btn_ShipLock->SetSelected(mProxy->IsShipLocked(ship->Id()));
    mMain->m_Btn_ShipLike->SetSelected(mProxy->IsShipLiked(ship->Id()));
    mMain->m_BtnStrengthen->SetVisible(!IsExpShip(*ship));
    // Comes after the check object has received the new ship. Otherwise the locks would still
    // reflect the previous one.
    mCrewUnlock->RefreshUnlockState();
    mGeniusUnlock->RefreshUnlockState();
}

// Replaces the model on the stage. The previous load is stopped first and its busy indicator
// removed, so that quick changes of ship do not leave loads running side by side. The indicator
// appears once onFetched fires and goes away when everything is loaded.
void UIShipsMainWindow::ShowModel(const Ship& ship) {
    Tasks::Instance().StopAllOf(mStage);
    mBusy.reset();
    mStage.onFetched = Guard(this, [this] { mBusy.emplace(); });
    mStage.onShipLoaded = [](LobbyShipLoader& loader) {
        auto* camera = LobbyShipCameraController::Instance();
        // Leaves a camera whose owner is already active alone, and sets it up for the ship's size
        // only while it is inactive.
        if (camera && loader.ShipConfig() && !camera->Owner().IsActive())
            camera->SetupShipCameraConfig(loader.ShipConfig()->ShipSizeType);
    };
    mStage.onAllLoaded = Guard(this, [this] { mBusy.reset(); });
    mStage.Load(ship, false);
}

void UIShipsMainWindow::SetMasteryInfo() {
    mMain->m_Info->m_Btn_Mastery->m_Component_CanMakeTips->SetVisible(mShipItemData &&
                                                                      IsShowShipMasteryHint(mShipItemData));
}

void UIShipsMainWindow::SetShipRateInfo() {
    // Shows zero until the answer arrives in GetRateInfo.
    mMain->m_BtnReview->m_RateNum->SetText("0");
    auto& ratings = Service<ShipRateService>();
    Listen(ratings.OnShipRateInfoAck, &UIShipsMainWindow::GetRateInfo);
    ratings.SendShipRateInfoReqMsg(mShipItemData->ShipCfgId(), false);
}

// Ignores an answer for a previously selected ship.
void UIShipsMainWindow::GetRateInfo(const ShipRateInfo* info) {
    if (!info || info->ShipCfgId != mShipItemData->ShipCfgId()) return;
    mMain->m_BtnReview->m_c2->SetSelectedIndex(1);
    mMain->m_BtnReview->m_RateNum->SetText(Utils::ToThousand(info->TotalRateNum));
}

void UIShipsMainWindow::OnCrewSetInfoUpdate(const std::vector<CrewSetInfo>& infos) {
    mMain->m_c1->SetSelectedIndex(!infos.empty());
    std::vector<int> types;
    // Shows each set type once, in the order of first appearance: types 3, 5, 3 give the icons 3
    // and 5.
    for (const CrewSetInfo& info : infos)
        if (std::ranges::count(types, info.SetType) == 0) types.push_back(info.SetType);
    ui::List& icons = *mMain->m_CrewSetDetail->m_list;
    icons.Fill<lobby::UI_SetIcon>(
        types, [](lobby::UI_SetIcon& icon, int type) { icon.m_SetIconLoader->SetUrl(CrewSetIconUrl(type)); });
    icons.ResizeToFit();
}

void UIShipsMainWindow::OnCrewSetDetailIconListClick() {
    const std::vector<CrewSetInfo>& infos = mProxy->Model().CrewSetInfos;
    if (!infos.empty()) UIWindowManager::Instance().ShowWindow<UICrewSetDetailWindow>(infos);
}

bool UIShipsMainWindow::TryShowShipDisableTips() {
    if (!mShipItemData || !IsExpShip(*mShipItemData)) return false;
    mShipExpUnlockCheckInfo->ShowTips();
    return true;
}

// --- Tabs

void UIShipsMainWindow::SelectTab(ShipPage page) {
    // The page must be one of mTabs, as the result of the search is used without a check.
    const Tab& tab = *std::ranges::find(mTabs, page, &Tab::page);
    tab.button->SetSelected(true);
    // Called directly, so that the page opens even if setting the button raises no event, for
    // instance because it was already selected.
    OnTabChosen(tab);
}

// Sends the player from a locked tab back to the last page, or to the skills if there was none. On
// a first show with crews locked, mLastTab is empty, so the skills open, which have no lock. The
// last page itself is let through even if it has become locked since, which keeps the fallback
// from calling itself forever.
void UIShipsMainWindow::OnTabChosen(const Tab& tab) {
    if (tab.unlock && !tab.unlock->IsUnlock() && mLastTab != tab.page)
        return SelectTab(mLastTab.value_or(ShipPage::Skills));
    mLastTab = tab.page;
    mPages.Show(tab.page, *tab.host);
    // Needed after every switch, because the page now shown may be new or may still hold an
    // earlier ship.
    SetShipSubView();
    if (tab.page != ShipPage::Crews) CloseCrewBagWindow();
}

// Connects a page when it is made. Only the crew page needs this: changes to its crews update the
// power display, and its bag switches the window's layout.
void UIShipsMainWindow::OnPageMade(UIView& page) {
    if (auto* crews = dynamic_cast<UIShipCrewView*>(&page)) {
        crews->SetEquipmentAndAccessory();
        crews->OnCrewListUpdate = Guard(this, [this] { mShipPowerView->UpdateShipPower(); });
        crews->OnCrewBag = Guard(this, [this](bool isOpen) { mMain->m_bag->SetSelectedIndex(isOpen); });
    }
}

void UIShipsMainWindow::SetShipSubView() {
    if (!mShipItemData) return;
    // The mastery page needs its data as well as the ship. Current gives null for it while another
    // page is open.
    if (auto* masteries = mPages.Current<UIShipMasteryPanelView>())
        masteries->SetMasteryData(Service<MasteryService>().GetShipMasteryData(mShipItemData));
    if (ISetShipItemData* page = mPages.Current()) page->SetShip(mShipItemData);
}

void UIShipsMainWindow::UpdateCrewCompareView(const std::shared_ptr<CrewItemData>& crew) {
    // Without a crew page, there is nothing to compare with and the call has no effect.
    if (const auto* crews = mPages.Find<UIShipCrewView>(ShipPage::Crews)) crews->Proxy().SetCompareCrewItemData(crew);
}

void UIShipsMainWindow::CloseCrewBagWindow() {
    if (auto* bag = UIWindowManager::Instance().GetWindow<UICrewBagWindow>(); bag && bag->Visible())
        bag->TransitionHide();
}

// --- Buttons

void UIShipsMainWindow::OnShipDevelopBtnClick() {
    // CheckCanTouch comes last because it restarts the tap timer. A tap on the locked button
    // therefore does not delay the next one.
    if (!mShipItemData || !mStrengthenUnlock->IsUnlock() || !CheckCanTouch(true)) return;
    mMain->m_Bg->m_List_ShipSlot->GetScrollPane()->CancelDrag();
    UIShipDevelopMainWindow::Open(mShipItemData);
}

void UIShipsMainWindow::OnShipReviewButtonClick() { UIShipReviewWindow::Show(mShipItemData); }

void UIShipsMainWindow::PlayFullScreen(bool isFullScreen) {
    PlayShipFullScreen(*mMain->m_FullScreen, isFullScreen);
    if (isFullScreen) CloseCrewBagWindow();
    // Back and the full screen button both read this flag to decide what the next tap does.
    mIsFullScreen = isFullScreen;
}

WINDOW(UIShipsMainWindow)
