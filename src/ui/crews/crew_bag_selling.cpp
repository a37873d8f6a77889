/*
 * Runs the sale mode of the crew bag for crews, accessories and expertise books. The Sell button
 * turns the mode on for the open tab; taps and the button that selects everything then change the
 * marks, and the sum in the sell panel is worked out anew. The marks live in the cells of the
 * proxy's model. For crews and accessories the proxy must gather them into SellSelected and
 * SellPrice before these are read, while books are added up here. A confirmed sale goes out
 * through the proxy, whose events for sold items end the mode.
 */
#include "config/item_raw.h"
#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_bag_window_proxy.h"
#include "ui/crews/crew_expertise_tips_view.h"
#include "ui/crews/crew_sale_question.h"
#include "ui/crews/sell_expertise_select_num_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_CrewBag_Pos.h"

namespace {

// The price is an item with an amount, not a bare number, because the message box takes an item as
// the cost to show.
struct Sale {
    int64_t count = 0;
    std::shared_ptr<UniversalItemData> price;
};

// The count is of copies, not of cells: 3 copies of one book and 2 of another give 5. Books with
// no chosen copies add 0 to it, so there is no need to skip them.
Sale SaleOfBooks(CrewBagWindowModel& model) {
    Sale sale{0, std::make_shared<UniversalItemData>(item_raw::GetUniqueItem(protocol::ItemSubSilver), 0)};
    for (const CrewEnchantItemModel* cell : model.CrewEnchantItemModelList()) {
        sale.count += cell->SellNum;
        sale.price->Amount += cell->SellPrice();
    }
    return sale;
}

// Reads what the proxy gathered last, so call the matching UpdateSelectedSell method first or the
// sum lags behind the marks.
Sale SaleOfCrews(CrewBagWindowModel& model, bool isAccessory) {
    return {std::ssize(model.Part(isAccessory).SellSelected), model.Part(isAccessory).SellPrice};
}

void ShowSale(lobby::UI_CrewSell_Main& panel, const char* countKey, const Sale& sale) {
    panel.m_HasSelectCrewNum->SetText(Loc(countKey, sale.count));
    panel.m_SellTotalPrice->SetText(Utils::ToThousand(sale.price->Amount));
    // With nothing marked the button is disabled, so the player cannot reach the question with an
    // empty sale.
    panel.m_Button_Sell->SetEnabled(sale.count > 0);
}

}  // namespace

// Init calls this after it has set mBag and created the proxy, because both are used here.
void UICrewBagWindow::InitSelling() {
    using Self = UICrewBagWindow;
    const auto& panel = *mMain->m_CrewSell;
    mBag->m_Button_Sell->onClick.Add(this, &Self::OnSellButtonClick);
    panel.m_Button_Cancel->onClick.Add(this, &Self::OnCancelSellButtonClick);
    panel.m_Button_Sell->onClick.Add(this, &Self::OnConfirmSellCrewsButtonClick);
    panel.m_Button_SelectAll->onClick.Add(this, &Self::OnSellSelectAllButtonClick);
    panel.m_Button_SelectAll->SetGrayed(true);  // disabled until the player sets a filter
    mProxy->OnCrewsSold.Add(this, [this] {
        OnCancelSellButtonClick();
        RefreshEnchantNewRedDot();
    });
    // Rebuilds the books and keeps the choice of showing only new ones. SetCrewEnchantBag also
    // ends the sale mode, so this handler does not do it separately.
    mProxy->OnEnchantsSold.Add(this, [this] { SetCrewEnchantBag(mBag->m_Button_New->Selected()); });
}

void UICrewBagWindow::OnSellButtonClick() {
    // The click has already flipped the button when this runs, so an unselected button means that
    // the player wants to stop.
    if (!mBag->m_Button_Sell->Selected()) OnCancelSellButtonClick();
    else if (IsExpertiseTab()) SetCrewExpertiseSellUIActive(true);
    else if (IsCrewTab()) SetCrewSellUIActive(true);
    else SetAccessorySellUIActive(true);
}

void UICrewBagWindow::OnCancelSellButtonClick() {
    // Must be read before the calls below, because ShowSellPanel resets the flag.
    const bool wasSelling = mIsSellCrewState;
    // Marks of all three kinds are cleared, whichever tab is open, since the tab may have changed
    // since they were set.
    SetCrewSellUIActive(false);
    SetAccessorySellUIActive(false);
    SetCrewExpertiseSellUIActive(false);
    // Tab changes also come through here without a sale in progress, and the two lists then need
    // no rebuilding.
    if (!wasSelling) return;
    mProxy->SetCrewList();
    mProxy->SetAccessoryList();
}

// Clears the marks both on the way in and on the way out, so a sale starts with none left from an
// earlier one.
void UICrewBagWindow::SetCrewSellUIActive(bool active) {
    SetCrewSellSelection(false);
    ShowSellPanel(active);
}

void UICrewBagWindow::SetAccessorySellUIActive(bool active) {
    SetAccessorySellSelection(false);
    ShowSellPanel(active);
}

void UICrewBagWindow::SetCrewExpertiseSellUIActive(bool active) {
    if (mCrewExpertiseTipsView) mCrewExpertiseTipsView->Close();
    CancelAllCrewSellExpertise();
    ShowSellPanel(active);
}

void UICrewBagWindow::ShowSellPanel(bool active) {
    auto& panel = *mMain->m_CrewSell;
    // The lists give up the panel's height when it appears and get it back when it goes. With a
    // height of 100 this is -100 on opening, 100 on closing and 0 if nothing changes, so repeated
    // calls do not add up. It must be worked out before SetVisible below.
    const float roomGained = panel.Height() * (panel.Visible() - active);
    for (ui::List* list : {mBag->m_list, mBag->m_AccessoryList, mBag->m_listExpertise})
        list->SetHeight(list->Height() + roomGained);
    mIsSellCrewState = active;
    mBag->m_Button_Sell->SetSelected(active);
    mBag->m_Button_Sell->SetText(Loc(active ? "LOC_CREW_SELL_STOP" : "LOC_CREW_SELL"));
    panel.SetVisible(active);
    panel.m_c1->SetSelectedIndex(IsExpertiseTab());
    panel.m_Button_SelectAll->SetSelected(false);
    // An open card was given the previous mode by SetPreCrew, so it is closed when the mode is
    // set.
    SetPreCrew(nullptr);
    if (active) UpdateSellPrice();
}

// --- Marks

void UICrewBagWindow::OnSellSelectAllButtonClick() {
    ui::Button& toggle = *mMain->m_CrewSell->m_Button_SelectAll;
    const auto& filter = Model().Part(IsAccessoryTab()).Filter;
    // Marking everything needs an active filter. Without one the button, already flipped by the
    // click, is set back and a message tells the player why.
    if (filter && filter->IsSelectedFilter()) return SelectAllForSale(toggle.Selected());
    toggle.SetSelected(false);
    Toast::ShowLocId("LOC_CREW_SELL_SELECT_ALL_TIPS");
}

// The button is set here too, because a changed filter also calls this without a click.
void UICrewBagWindow::SelectAllForSale(bool isMarked) {
    mMain->m_CrewSell->m_Button_SelectAll->SetSelected(isMarked);
    if (IsAccessoryTab()) SetAccessorySellSelection(isMarked);
    else SetCrewSellSelection(isMarked);
    UpdateSellPrice();
}

// The order matters: the proxy marks the cells, then gathers the marked ones, and then the list
// shows them.
void UICrewBagWindow::SetCrewSellSelection(bool isMarked) {
    mProxy->SetSelectedSellCrewList(isMarked);
    mProxy->UpdateSelectedSellCrewList();
    DrawList(false);
}

void UICrewBagWindow::SetAccessorySellSelection(bool isMarked) {
    mProxy->SetSelectedSellAccessoryList(isMarked);
    mProxy->UpdateSelectedSellAccessoryList();
    DrawList(true);
}

void UICrewBagWindow::CancelAllCrewSellExpertise() {
    for (CrewEnchantItemModel* cell : Model().CrewEnchantItemModelList()) cell->SellNum = 0;
    DrawEnchantList();
}

void UICrewBagWindow::FlipSaleMark(const CrewItemData& crew) {
    // The crew may no longer be in the model, in which case no mark changes.
    if (CrewItemModel* cell = Model().FindCell(crew)) cell->IsSellSelected = !cell->IsSellSelected;
    DrawList(crew.IsAccessory());
    UpdateSellPrice();
}

void UICrewBagWindow::ChooseSellNum(CrewEnchantItemModel& cell) {
    // With a single copy there is no number to ask for, so a tap switches between 0 and 1.
    if (cell.ItemData->Amount == 1) return SetSellNum(cell.ItemData, cell.SellNum == 0 ? 1 : 0);
    // The callbacks keep the book and the number by value and do not hold the cell, which may be
    // replaced while the window is open. The number is read when that window closes.
    UIWindowManager::Instance().ShowWindow<UISellExpertiseSelectNumWindow>(
        Guard(this, [this, book = cell.ItemData, num = cell.SellNum](UISellExpertiseSelectNumWindow* window) {
            window->SetItem(num, book);
            window->OnClose = Guard(this, [this, book, window] { SetSellNum(book, window->CurrentNum()); });
        }));
}

void UICrewBagWindow::SetSellNum(const Book& book, int num) {
    // Looks the cell up again by its book. If the book has left the list, nothing is set, and the
    // redraw and the sum still run.
    for (CrewEnchantItemModel* cell : Model().CrewEnchantItemModelList())
        if (cell->ItemData == book) cell->SellNum = num;
    DrawEnchantList();
    UpdateSellPrice();
}

// --- The sum

void UICrewBagWindow::UpdateSellPrice() {
    if (IsCrewTab()) UpdateCrewSellPrice();
    else if (IsAccessoryTab()) UpdateAccessorySellPrice();
    else UpdateCrewEnchantItemsSellPrice();
}

void UICrewBagWindow::UpdateCrewSellPrice() {
    mProxy->UpdateSelectedSellCrewList();
    ShowSale(*mMain->m_CrewSell, "LOC_CREW_SELECTED", SaleOfCrews(Model(), false));
}

void UICrewBagWindow::UpdateAccessorySellPrice() {
    mProxy->UpdateSelectedSellAccessoryList();
    ShowSale(*mMain->m_CrewSell, "LOC_CREW_SELL_ACCESSORY_HAS_SELECT", SaleOfCrews(Model(), true));
}

void UICrewBagWindow::UpdateCrewEnchantItemsSellPrice() {
    ShowSale(*mMain->m_CrewSell, "LOC_CREW_EXPERTISE_SELL_SELECTED", SaleOfBooks(Model()));
}

Task<> UICrewBagWindow::OnConfirmSellCrewsButtonClick() {
    if (!IsExpertiseTab()) {
        // The tab is read before the wait, so the answer applies to the kind the player was asked
        // about even if another tab is open by then.
        const bool isAccessory = IsAccessoryTab();
        const CrewBagPart& marked = Model().Part(isAccessory);
        if (!co_await PlayerSellsCrews(marked.SellSelected, marked.SellPrice)) co_return;
        if (isAccessory) mProxy->SellAccessoryButtonClick();
        else mProxy->SellCrewButtonClick();
        co_return;
    }
    // Added up before the question, so the count in its text and the cost beside it come from the
    // same moment.
    const Sale sale = SaleOfBooks(Model());
    const std::string question = Loc("LOC_CREW_EXPERTISE_SELL_CONFIRM_DESC", sale.count);
    CommonMessageBoxData box;
    box.SetCostMessageBox("", question, sale.price, {}, {}, false, false).SetConfirmButtonLocText("LOC_CREW_SELL");
    if (co_await PlayerAgrees(box)) mProxy->SendCrewEnchantSellReqMsg();
}
