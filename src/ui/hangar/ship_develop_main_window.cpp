/*
 * Runs the window where one ship is developed on several pages that share a single list. ShowPage
 * makes a page current, then LendListToPage either lends it the list for its materials or has
 * SetDefaultList fill the list with ships. Clicking a ship there selects it through SetShip, which
 * updates the card, buttons and model, and a second LendListToPage hands the list to the page.
 * mTab and mShipItemData together decide who uses the list, so both must be set before
 * LendListToPage runs.
 */
#include "ui/hangar/ship_develop_main_window.h"

#include <algorithm>

#include "config/ship_blessing_info_raw.h"
#include "config/ship_info_raw.h"
#include "engine/ui/scroll_pane.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "scenes/ships/lobby_ship_zoom_controller.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_hints.h"
#include "services/service_manager.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/ship_power_view.h"
#include "ui/hangar/blessings/blessing_select_view.h"
#include "ui/hangar/blessings/blessing_up_view.h"
#include "ui/hangar/own_ship_list.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/hangar/upgrade/ship_material_page.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_ShipSlot_ShipsMainScale.h"
#include "ui/lobby/UI_ShipStrengthen_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tutorial/tutorial_manager.h"

void UIShipDevelopMainWindow::Open(const Ship& ship) {
    // The callback holds its own copy of the ship, so it doesn't matter whether the caller's
    // pointer still exists when the window is ready.
    UIWindowManager::Instance().NavToShowWindow<UIShipDevelopMainWindow>(
        Unguarded([ship](UIShipDevelopMainWindow* window) { window->SetShipAndResetTab(ship, true); }));
}

UIShipDevelopMainWindow* UIShipDevelopMainWindow::Current() {
    auto* window = UIWindowManager::Instance().GetWindow<UIShipDevelopMainWindow>();
    // A window that exists but is still loading also counts as none, so callers can use its
    // controls right away.
    return window && window->IsLoaded() ? window : nullptr;
}

void UIShipDevelopMainWindow::Init() {
    UINavigationWindow::Init();
    mTabs = {{ShipPage::Level, mMain->m_Btn_UpgradeLv, mMain->m_UpgradeLv, protocol::TutorialShipUpgrade},
             {ShipPage::Rank, mMain->m_Btn_UpgradeRank, mMain->m_UpgradeRank, protocol::TutorialShipRankUp},
             {ShipPage::SkillLevel, mMain->m_Btn_UpgradeSkill, mMain->m_UpgradeSkill, protocol::TutorialShipSkillLvUp},
             {ShipPage::Ascension, mMain->m_Btn_UpgradeAscend, mMain->m_UpgradeAscend, protocol::TutorialAscend},
             {ShipPage::Blessing, mMain->m_Btn_UpgradeBlessing, mMain->m_UpgradeBlessing, protocol::TutorialBlessing}};
    for (const Tab& tab : mTabs)
        tab.button->onChanged.Add(this, [this, tab] {
            // A change can also mean that the button lost its selection, and that must not bring
            // its page back.
            if (tab.button->Selected()) ShowPage(tab);
        });
    mPages.onMade = Guard(this, [this](UIView& page) {
        // Pages that borrow the list also need its sort button. They get it once, when they are
        // made; other pages fail the cast and are left alone.
        if (auto* borrower = dynamic_cast<UIShipMaterialPage*>(&page))
            borrower->SetOrderUpgrade(*mMain->m_ShipList->m_OrderButton);
    });

    mShipPowerView = &UIViewManager::Instance().CreateView<UIShipPowerView>(mMain->m_Power);
    AddChild(*mShipPowerView, true);
    mShipBlessingSelectView = &UIShipBlessingSelectView::CreateIn(*mMain->m_blessingSelect, *this);
    mShipBlessingSelectView->onClose = Guard(this, &UIShipDevelopMainWindow::HideBlessingSelectView);

    mMain->m_SelectShip->m_Change->onClick.Add(this, &UIShipDevelopMainWindow::SetShipNull);
    mMain->m_Btn_ShipLock->onClick.Add(this, &UIShipDevelopMainWindow::OnShipLockButtonClick);
    mMain->m_Btn_Ship->onClick.Add(this, &UIShipDevelopMainWindow::OnShipBtnClick);
    mMain->m_ShipList->m_OrderButton->onClick.Add(this, &UIShipDevelopMainWindow::OnClickSortButton);
    mMain->m_Btn_I->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIHelpStrengthenWindow>(); });
    mMain->m_blessingSelectMask->onClick.Add(this, &UIShipDevelopMainWindow::HideBlessingSelectView);
    FillTexts(Guard(this, [this] { FillShipOrders(*mMain->m_ShipList->m_ShipOrder); }));
}

void UIShipDevelopMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    mLastShipScrollPanelPerY = 0;
    DeviceBackButtonEnabled = true;
    ShipOnStage::LetPlayerTurnHer(true);
    // The ship may have left the bag while the window was hidden. It is then dropped, and the list
    // offers the ships again.
    if (mShipItemData && Service<ShipBagService>().IsExist(mShipItemData->Id())) UpdateShipSelect();
    else SetShipNull();
    OnClickSortButton();  // sorts the ships again, because OnHide has reset the sort button
    After(0, [this] {
        if (!mTab) SelectTab(ShipPage::Level);  // a link opens the window without selecting a page
    });
}

void UIShipDevelopMainWindow::OnHide() {
    UINavigationWindow::OnHide();
    ShipOnStage::LetPlayerTurnHer(false);
    HideBlessingSelectView();
    mMain->m_ShipList->m_OrderButton->SetSelected(false);
}

// Loads the ship again, because OnShipLoaded adapts the new scene's camera to the ship's size.
void UIShipDevelopMainWindow::OnSceneLoaded(AdditiveSceneLoadTask* scene) {
    if (scene && VisibleInHierarchy()) LoadModel();
}

LobbyCommonTopBar UIShipDevelopMainWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_STRENGTHEN", Guard(this, &UIShipDevelopMainWindow::Back));
}

std::string UIShipDevelopMainWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

// Leaves no ship, list or page behind for the next opening. With mTab empty, OnShow selects the
// Level page unless a caller has chosen another by then.
void UIShipDevelopMainWindow::Back() {
    UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    ShipOnStage::PutAway();
    ClearList();
    mShipItemData = nullptr;
    mPages.HideCurrent();
    mTab.reset();
}

void UIShipDevelopMainWindow::OnClickDeviceBackButton() {
    if (mMain->m_showBlessingSelect->SelectedPage() == Layout::Page_showBlessingSelect::shown) HideBlessingSelectView();
    else UINavigationWindow::OnClickDeviceBackButton();
}

// --- Tabs

void UIShipDevelopMainWindow::SetShipAndResetTab(const Ship& ship, bool isOnTab) {
    // A ship that is already selected is not set again, which spares loading its model anew.
    // IsExpShip ships can't be developed here and count as no ship. nullptr goes through even when
    // nothing is selected, so the ship list is refilled.
    if (!ship || ship != mShipItemData) SetShip(ship && IsExpShip(*ship) ? nullptr : ship);
    // With isOnTab false, the caller has to select a page itself, as the two methods below do.
    // Until then the current page doesn't learn of the new ship.
    if (isOnTab) SelectTab(ShipPage::Level);
}

void UIShipDevelopMainWindow::SetShipForAscensionLevelUp(const Ship& ship) {
    SetShipAndResetTab(ship, false);
    SelectTab(ShipPage::Ascension);
}

void UIShipDevelopMainWindow::SetShipForBlessing(const Ship& ship, bool showBlessingSelectView) {
    SetShipAndResetTab(ship, false);
    SelectTab(ShipPage::Blessing);
    // Checks the member and not the parameter, because SetShipAndResetTab may have turned the
    // given ship into none.
    if (!showBlessingSelectView || !mShipItemData) return;
    // A ship that already has a blessing qualifies whatever its rarity. The call below relies on
    // SelectTab having just made the blessing page the current one.
    if (mShipItemData->BlessingLvId() > 0 || ship_blessing_info_raw::IsAvailableRarity(mShipItemData->Rarity()))
        mPages.Current<UIShipBlessingUpView>()->ShowBlessingSelectView();
}

void UIShipDevelopMainWindow::SelectTab(ShipPage page) {
    // The result is used without a check for the end, so each ShipPage passed here needs its entry
    // in Init's mTabs.
    const Tab& tab = *std::ranges::find(mTabs, page, &Tab::page);
    tab.button->SetSelected(true);
    // Called directly, so that showing the page doesn't depend on the button reporting a change,
    // for instance when it was selected already.
    ShowPage(tab);
}

void UIShipDevelopMainWindow::ShowPage(const Tab& tab) {
    // Set before the list is filled, because RefreshShipList and HasRedPoint choose ships and red
    // points by the page.
    mTab = tab.page;
    // Must come before the new page touches the list, while the scroll position is still that of
    // the old content.
    RecordShipScrollPerY();
    mPages.Show(tab.page, *tab.host);
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>())
        bar->SetResourceItemList(tab.host->GetUrl());
    LendListToPage();
    TutorialManager::Instance().TryStartTutorial(static_cast<protocol::TutorialType>(tab.tutorial));
}

// Lets the current page show its materials in the window's list. Without a ship, the list shows all ships to choose
// from.
void UIShipDevelopMainWindow::LendListToPage() {
    auto* borrower = mPages.Current<UIShipMaterialPage>();
    // Passing nullptr takes the list back from the page, since the list is about to show ships
    // instead.
    if (borrower) borrower->SetAvailableItemList(mShipItemData ? mMain->m_ShipList : nullptr);
    if (ISetShipItemData* page = mPages.Current()) page->SetShip(mShipItemData);
    mMain->m_ShipList->needsRest = borrower && mShipItemData;
    // Runs last, so that its rows and handlers replace what the page may have put into the list.
    // This also covers pages that borrow no list: they show the ships even while one is selected.
    if (!borrower || !mShipItemData) SetDefaultList();
}

void UIShipDevelopMainWindow::PlayWindowAnimation(bool isHide, Callback<void()> onPlayEnd) {
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->TransitionVisible(!isHide);
    // Back must not close the window while it is hidden for an animation.
    DeviceBackButtonEnabled = !isHide;
    if (isHide) return mMain->m_UIAnimation->Play(std::move(onPlayEnd));
    // Brings the panels up to date before they return, as the ship may have changed while they
    // were away.
    UpdateShipSelect();
    mMain->m_UIAnimation->PlayReversed(1, 0, std::move(onPlayEnd));
}

void UIShipDevelopMainWindow::ShowBlessingSelectView(const Ship& ship,
                                                     Callback<void(ship_blessing_info_raw*)> onChosen) {
    mMain->m_showBlessingSelect->SetSelectedPage(Layout::Page_showBlessingSelect::shown);
    mShipBlessingSelectView->SetData(ship);
    mShipBlessingSelectView->OnBlessingSkillSelected = Guard(this, [this, onChosen](ship_blessing_info_raw* blessing) {
        // Closes the selection before telling the caller. If onChosen opens it again, it stays
        // open instead of being closed right afterwards.
        HideBlessingSelectView();
        onChosen(blessing);
    });
}

void UIShipDevelopMainWindow::HideBlessingSelectView() {
    mShipBlessingSelectView->Reset();
    mMain->m_showBlessingSelect->SetSelectedPage(Layout::Page_showBlessingSelect::hidden);
}

// --- The selected ship

void UIShipDevelopMainWindow::SetShip(const Ship& ship) {
    // Doesn't pass the ship to the current page. Code that needs this calls LendListToPage
    // afterwards, as OnShipListItemClick does.
    mShipItemData = ship;
    UpdateShipSelect();
}

void UIShipDevelopMainWindow::SetShipNull() {
    // Cleared first, because LendListToPage reads it to decide that the list goes back to showing
    // ships.
    mShipItemData = nullptr;
    LendListToPage();
    UpdateShipSelect();
}

void UIShipDevelopMainWindow::UpdateShipPowerRank(const Ship& ship) { mShipPowerView->SetShip(ship); }

bool UIShipDevelopMainWindow::IsShipLocked() const {
    return mShipItemData && Service<ShipBagService>().IsShipLocked(mShipItemData->Id());
}

void UIShipDevelopMainWindow::UpdateShipSelect() {
    const Ship& ship = mShipItemData;
    mShipPowerView->SetShip(ship);
    mMain->m_Btn_ShipLock->SetSelected(IsShipLocked());
    mMain->m_Btn_ShipLock->SetEnabled(ship != nullptr);
    mMain->m_ShipNation->SetUrl(ship ? ship->ShipInfoRaw()->ShipNationIconPath() : "");

    lobby::UI_ShipSelect_Card& card = *mMain->m_SelectShip;
    // The bool serves as the index: 0 shows the empty card, 1 the card with a ship.
    card.m_c1->SetSelectedIndex(ship != nullptr);
    if (ship) {
        card.m_ShipInfoItem->SetData(*ship);
        card.m_Button_Ship_S->SetCommonItemData(ship);
        // This card is for display; m_Change is the button that drops the ship so that another can
        // be chosen.
        card.m_Button_Ship_S->SetTouchable(false);
    } else {
        SetDefaultList();
    }
    // Also called without a ship, so that the stage doesn't keep showing the previous one.
    LoadModel();
    mMain->m_Btn_UpgradeSkill->m_Component_CanMakeTips->SetVisible(ship && IsShowSkillRedDot(*ship));
    mMain->m_Btn_UpgradeAscend->m_Component_CanMakeTips->SetVisible(ship && IsShowAscendRedDot(*ship));
}

void UIShipDevelopMainWindow::LoadModel() {
    // The fetch can end after the player has moved on, so the callback keeps the ship it was
    // started for and compares it with the current one. If A is picked and then B while A's assets
    // are still on their way, A's callback finds B selected and does nothing. A window hidden in
    // the meantime loads nothing either.
    const Callback<void()> load = Guard(this, [this, ship = mShipItemData] {
        LobbyShipManager* models = LobbyShipManager::Current();
        if (models && ship == mShipItemData && VisibleInHierarchy())
            models->LoadShip(ship, Guard(this, &UIShipDevelopMainWindow::OnShipLoaded), false, 0);
    });
    // Without a ship there are no assets to fetch, so load runs at once and passes the null on to
    // LoadShip.
    if (mShipItemData) FetchShip(mShipItemData->ShipCfgId(), load);
    else load();
}

void UIShipDevelopMainWindow::OnShipLoaded(LobbyShipLoader& loader) {
    auto* zoom = LobbyShipZoomController::Instance();
    // Ships differ in size, so the camera's field of view follows the loaded mesh. Without a zoom
    // controller, a finished load or a config, the view stays as it is.
    if (zoom && loader.IsDone() && loader.ShipConfig()) zoom->SetupShipCameraFov(loader.ShipConfig()->ShipMeshSize);
}

void UIShipDevelopMainWindow::OnShipLockButtonClick() {
    // Sends the state that the button shows after the click, rather than flipping the value in the
    // bag.
    if (mShipItemData) Service<ShipBagService>().SetShipLock(mShipItemData->Id(), mMain->m_Btn_ShipLock->Selected());
}

void UIShipDevelopMainWindow::OnShipBtnClick() {
    const auto setUp = [this](UIShipsMainWindow* hangar) {
        ClearList();
        // Reads the member when the hangar opens, not at the click, so it passes on whichever ship
        // is selected by then.
        hangar->SetShip(mShipItemData);
    };
    UIWindowManager::Instance().NavToShowWindow<UIShipsMainWindow>(Guard(this, setUp));
}

// --- Choosing a ship

void UIShipDevelopMainWindow::SetDefaultList() {
    ui::List& list = *mMain->m_ShipList->m_List_Item;
    // A page may have left its own selection, selection mode and handlers in the shared list, so
    // all of them are set anew here.
    list.ClearSelection();
    list.selection = ui::Selection::One;
    // Set replaces the handler of the page that had the list. Add would keep it, and would also
    // stack up another handler on each call.
    list.onItemClick.Set(this, &UIShipDevelopMainWindow::OnShipListItemClick);
    mMain->m_ShipList->m_ShipOrder->onChanged.Set(this, &UIShipDevelopMainWindow::OnShipSortOrder);
    RefreshShipList();
}

void UIShipDevelopMainWindow::RefreshShipList() {
    mShipItemDatas = Service<ShipBagService>().GetAllShip(
        static_cast<ShipsOrderType>(mMain->m_ShipList->m_ShipOrder->SelectedIndex()));
    // Drops ships that can't be developed and, on the Ascension page, the selected ship itself.
    std::erase_if(mShipItemDatas, [this](const Ship& ship) {
        return IsExpShip(*ship) || (mTab == ShipPage::Ascension && ship == mShipItemData);
    });
    ui::List& list = *mMain->m_ShipList->m_List_Item;
    list.FillRows(static_cast<int>(mShipItemDatas.size()),
                  [](int) { return std::string(common::UI_Button_Ship_S_Multiply::kUrl); },
                  Guard(this, &UIShipDevelopMainWindow::RenderShip),
                  {lobby::UI_ShipSlot_ShipsMainScale::kUrl, CalListItemMinNum(list)});
    // Put back after the rows are filled, because the position is a share of the content's height.
    list.GetScrollPane()->SetShareY(mLastShipScrollPanelPerY);
}

UIShipDevelopMainWindow::Ship UIShipDevelopMainWindow::ShipOfCell(int index) const {
    const int count = static_cast<int>(mShipItemDatas.size());
    if (index < 0 || index >= count) return nullptr;
    // The sort button only reverses how cells map to ships; mShipItemDatas keeps its order. With 5
    // ships and the button selected, cell 0 shows ship 4 and cell 4 shows ship 0. Cells from 5 on
    // are the empty slots that fill up the list, and they give null above.
    return mShipItemDatas[mMain->m_ShipList->m_OrderButton->Selected() ? count - 1 - index : index];
}

void UIShipDevelopMainWindow::RenderShip(int index, ui::Object& cell) {
    const Ship ship = ShipOfCell(index);
    if (!ship) return;
    auto& card = dynamic_cast<common::UI_Button_Ship_S_Multiply&>(cell);
    // The cell may have shown another ship or a page's material before, so its old state is
    // cleared first.
    card.ResetControllers();
    card.SetEnabled(true);
    ShowOwnShip(card, ship, HasRedPoint(*ship) ? ItemStateType::Redpoint : ItemStateType::Normal);
}

bool UIShipDevelopMainWindow::HasRedPoint(const ShipItemData& ship) const {
    // The points help to choose a ship, so they disappear once one is selected.
    if (mShipItemData) return false;
    // At the highest level but not yet at the highest rank, a ship is waiting for its next rank.
    if (mTab == ShipPage::Rank) return ship.LevelRankAttribute().IsLevelMax && !ship.LevelRankAttribute().IsRankMax;
    return mTab == ShipPage::SkillLevel && IsShowSkillRedDot(ship);
}

void UIShipDevelopMainWindow::OnShipListItemClick(ui::EventContext& context) {
    // Goes through ShipOfCell, so the click finds the same ship that RenderShip drew, whichever
    // way the list is sorted. An empty slot gives null and the click is ignored.
    const Ship ship = ShipOfCell(mMain->m_ShipList->m_List_Item->ItemIndexOf(std::any_cast<ui::Object*>(context.data)));
    if (!ship) return;
    // Recorded before the list passes to the page, so that the ships come back at the same
    // position when the player returns to them.
    RecordShipScrollPerY();
    SetShip(ship);
    LendListToPage();
}

void UIShipDevelopMainWindow::OnShipSortOrder() {
    // The old position means nothing in a new order, so the list starts at the top.
    mLastShipScrollPanelPerY = 0;
    RefreshShipList();
}

void UIShipDevelopMainWindow::OnClickSortButton() {
    ui::List& list = *mMain->m_ShipList->m_List_Item;
    // Redrawing the cells is enough, because ShipOfCell reads the button each time; the ships
    // needn't be fetched again.
    list.Refresh();
    list.GetScrollPane()->SetShareY(0);
}

void UIShipDevelopMainWindow::RecordShipScrollPerY() {
    mLastShipScrollPanelPerY = mMain->m_ShipList->m_List_Item->GetScrollPane()->ShareY();
}

void UIShipDevelopMainWindow::ClearList() {
    // Empties the cells before the ships they are drawn from.
    mMain->m_ShipList->m_List_Item->SetItemCount(0);
    mLastShipScrollPanelPerY = 0;
    mShipItemDatas.clear();
}

WINDOW(UIShipDevelopMainWindow)
