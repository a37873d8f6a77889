// The hangar's left side: the grid of ships and berths.
#include <algorithm>

#include "base/clock.h"
#include "engine/ui/scroll_pane.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_filter.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/hangar/own_ship_list.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/hangar/ships_main_window_proxy.h"
#include "ui/lobby/UI_Btn_Add_ShipSlot_ShipsMainScale.h"
#include "ui/lobby/UI_ShipSlot_ShipsMainScale.h"
#include "ui/lobby/UI_Ships_Main.h"
#include "ui/lobby/lobby_top_bar_window.h"

// Connects the grid and the buttons around it. The provider picks the kind of cell for an index
// and the renderer fills it, so both must agree on which indexes are ships, berths and the add
// button.
void UIShipsMainWindow::InitList() {
    lobby::UI_Ships_Main_LeftGroup& left = *mMain->m_Bg;
    left.m_List_ShipSlot->provider = Guard(this, &UIShipsMainWindow::ItemProvider);
    left.m_List_ShipSlot->renderer = Guard(this, &UIShipsMainWindow::ItemRenderer);
    left.m_List_ShipSlot->onItemClick.Add(this, &UIShipsMainWindow::OnShipSlotClick);
    left.m_ShipOrder->onChanged.Add(this, &UIShipsMainWindow::OnShipSortOrder);
    left.m_Filter->onClick.Add(this, &UIShipsMainWindow::OnFilterBtnClick);
    mMain->m_Btn_ShipLock->onClick.Add(this, &UIShipsMainWindow::OnShipLockBtnClick);
    mMain->m_Btn_ShipLike->onClick.Add(this, &UIShipsMainWindow::OnShipLikeBtnClick);
    FillTexts(Guard(this, [this] { FillShipOrders(*mMain->m_Bg->m_ShipOrder); }));
}

// --- The grid

void UIShipsMainWindow::OnUpdateShips(const ShipItemList& ships, int slotNum) {
    const int shipNum = static_cast<int>(ships.size());
    mShowShips = ships;
    // Leaves room for every ship even if there are more ships than berths: 12 ships in 10 berths
    // give 12 cells. The top bar below still gets the real berth count.
    mShipSlotNum = std::max(slotNum, shipNum);
    FillGrid();
    mMain->m_fleet->SetSelectedIndex(shipNum > 0);
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->SetShipSlot(shipNum, slotNum);
}

void UIShipsMainWindow::FillGrid() {
    ui::List& grid = *mMain->m_Bg->m_List_ShipSlot;
    // The bool adds one cell for the add button. With 8 ships, 10 berths and buying allowed, cells
    // 0 to 7 are ships, 8 and 9 are empty berths and 10 is the button.
    grid.SetItemCount(mShipSlotNum + mProxy->IsCanBuyShip());
    grid.SetSelectedIndex(IndexOfSelected());
}

// Decides by the ships now shown, not by the ships owned. If a filter leaves 3 of 8 ships in 10
// berths, cells 3 to 9 become empty berths.
std::string UIShipsMainWindow::ItemProvider(int index) const {
    if (index < std::ssize(mShowShips)) return common::UI_Button_Ship_S_Multiply::kUrl;
    return index < mShipSlotNum ? lobby::UI_ShipSlot_ShipsMainScale::kUrl
                                : lobby::UI_Btn_Add_ShipSlot_ShipsMainScale::kUrl;
}

void UIShipsMainWindow::ItemRenderer(int index, ui::Object& item) {
    item.SetName(std::to_string(index));
    if (index < std::ssize(mShowShips)) {
        const Ship& ship = mShowShips[index];
        const bool isNew = IsShowShipMasteryHint(ship) || mProxy->IsNewReceived(ship->Id());
        auto& card = dynamic_cast<common::UI_Button_Ship_S_Multiply&>(item);
        // The grid handles the selection. A toggle button would deselect itself with a second tap.
        card.kind = ui::ButtonKind::Common;
        card.m_choice->SetSelectedPage(common::UI_Button_Ship_S_Multiply::Page_choice::one);
        ShowOwnShip(card, ship, isNew ? ItemStateType::New : ItemStateType::Normal);
    } else if (index == mShipSlotNum) {
        item.onClick.Add(this, &UIShipsMainWindow::OnAddShipButtonClick);
    }
}

// Compares pointers, not ids, so the selected ship must be the same object as the one in the list.
int UIShipsMainWindow::IndexOfSelected() const {
    const auto found = std::ranges::find(mShowShips, mShipItemData);
    return found == mShowShips.end() ? -1 : static_cast<int>(found - mShowShips.begin());
}

// Redraws a single cell after its marks have changed, without refilling the grid. Does nothing for
// -1 or when the grid has no item at the index.
void UIShipsMainWindow::RefreshShipItemNewState(int itemIndex) {
    if (ui::Object* item = itemIndex < 0 ? nullptr : mMain->m_Bg->m_List_ShipSlot->ItemAt(itemIndex))
        ItemRenderer(itemIndex, *item);
}

// Limits how fast taps can follow each other, with one timer shared by all callers. Only an
// accepted tap restarts the 0.2 seconds: after one at 10.00, a tap at 10.15 is refused, but one at
// 10.25 passes. With bCheckScrolling, a tap during a drag is refused without touching the timer.
bool UIShipsMainWindow::CheckCanTouch(bool bCheckScrolling) {
    if (bCheckScrolling && mMain->m_Bg->m_List_ShipSlot->GetScrollPane()->IsDragged()) return false;
    const double now = Clock::Instance().real.Now();
    if (now - mLastStartClickTime < 0.2) return false;
    mLastStartClickTime = now;
    return true;
}

void UIShipsMainWindow::OnShipSlotClick(ui::EventContext& context) {
    ui::List& grid = *mMain->m_Bg->m_List_ShipSlot;
    const int index = grid.ItemIndexOf(std::any_cast<ui::Object*>(context.data));
    // Empty berths and the add button lie past the end of mShowShips, so a tap on them selects no
    // ship.
    if (CheckCanTouch(false) && index < std::ssize(mShowShips)) mProxy->ShipSlotItemClick(mShowShips[index]);
    else grid.SetSelectedIndex(IndexOfSelected());  // restores the highlight, which the tap has moved
}

void UIShipsMainWindow::SetShip(const Ship& ship) {
    mProxy->ShipSlotItemClick(ship);
    // Looked up after the proxy call, because that call can change the selected ship. A ship
    // hidden by the filter gives -1 and leaves the list where it is.
    if (const int index = IndexOfSelected(); index >= 0) mMain->m_Bg->m_List_ShipSlot->ScrollToItem(index);
}

void UIShipsMainWindow::OnShipSortOrder() {
    // The index in the drop-down is used directly as the enum value, so the entries must be in the
    // order of ShipsOrderType.
    mProxy->SetShipSortType(static_cast<ShipsOrderType>(mMain->m_Bg->m_ShipOrder->SelectedIndex()));
    if (const int index = IndexOfSelected(); index >= 0) mMain->m_Bg->m_List_ShipSlot->ScrollToItem(index);
}

void UIShipsMainWindow::OnAddShipButtonClick() {
    // Asked again here, because the button was added when the grid was last filled and the answer
    // may have changed since.
    if (mProxy->IsCanBuyShip()) UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>();
    else Toast::ShowLocId("LOC_SHIP_SLOT_MAX_TIPS");
}

// --- Marks

void UIShipsMainWindow::OnShipLockBtnClick() {
    mProxy->ShipLockButtonClick(mMain->m_Btn_ShipLock->Selected());
    RefreshShipItemNewState(IndexOfSelected());
}

void UIShipsMainWindow::OnShipLikeBtnClick() {
    const bool isLiked = mMain->m_Btn_ShipLike->Selected();
    mProxy->ShipLikeButtonClick(isLiked);
    // Liking a ship also locks it, both on the button and in the proxy. Taking the like back
    // leaves the lock as it is.
    if (isLiked) {
        mMain->m_Btn_ShipLock->SetSelected(true);
        mProxy->ShipLockButtonClick(true);
    }
    RefreshShipItemNewState(IndexOfSelected());
}

// --- The filter

void UIShipsMainWindow::OnFilterBtnClick() {
    UIWindowManager::Instance().ShowWindow<UIShipMainFilterWindow>(Guard(this, &UIShipsMainWindow::ListenToFilter));
}

// Hands the filter window the current choices and listens to its steps. OnFilterReset puts back
// the full list, each check then narrows what the earlier ones have left, and OnFilterEnd shows
// the result. A ship must therefore pass all the checks, and the reset has to come before them.
void UIShipsMainWindow::ListenToFilter(UIShipMainFilterWindow* filter) {
    filter->SetShipTotalCount(static_cast<int>(mProxy->Model().Ships.size()));
    filter->InitSelections(mSelections);
    const auto narrow = [this](UIShipMainFilterWindow::Check& check, ShipFilterKind kind) {
        check.Add(this, [this, kind](const std::vector<int>& values) { FilterShips(mShowShips, kind, values); });
    };
    filter->OnFilterBegin.Add(this, &UIShipsMainWindow::OnFilterReset);
    narrow(filter->OnShipRankFilterCheck, ShipFilterKind::Rank);
    narrow(filter->OnShipRarityFilterCheck, ShipFilterKind::Rarity);
    narrow(filter->OnShipColorFilterCheck, ShipFilterKind::Color);
    narrow(filter->OnShipTagFilterCheck, ShipFilterKind::Tag);
    narrow(filter->OnShipNationFilterCheck, ShipFilterKind::Nation);
    narrow(filter->OnShipHaloFilterCheck, ShipFilterKind::Halo);
    narrow(filter->OnShipBuffFilterCheck, ShipFilterKind::Buff);
    narrow(filter->OnShipDebuffFilterCheck, ShipFilterKind::Buff);
    filter->OnFilterEnd.Add(this, &UIShipsMainWindow::OnFilterEnd);
}

void UIShipsMainWindow::OnFilterReset() { mShowShips = mProxy->Model().Ships; }

// The grid is filled only here, so the intermediate lists are not drawn. The first match becomes
// the selected ship. The choices are kept even without a match, so that the filter window can open
// with them again.
void UIShipsMainWindow::OnFilterEnd(const UIShipMainFilterWindow::Selections& selections) {
    FillGrid();
    mMain->m_Bg->m_List_ShipSlot->GetScrollPane()->SetShareY(0);
    if (mShowShips.empty()) Toast::ShowLocId("LOC_CREW_BAG_NO_MATCH");
    else if (CheckCanTouch(false)) mProxy->ShipSlotItemClick(mShowShips.front());
    mSelections = selections;
}
