#include "ui/hangar/upgrade/ship_material_page.h"

#include <cmath>

#include "engine/ui/combo_box.h"
#include "engine/ui/list.h"
#include "engine/ui/scroll_pane.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/kept_teams.h"
#include "ui/hangar/upgrade/ship_material_proxy.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ShipSlot_ShipsMainScale.h"

namespace {

using MaterialState = ShipUpgradeItemModelState;

bool HasShipCell(const ShipUpgradeItemModel& entry) {
    return entry.Ship() || entry.Item->ItemSubType() == protocol::ItemSubBlessingFragSpecified;
}

void DrawShipCell(common::UI_Button_Ship_S_Multiply& cell, const ShipUpgradeItemModel& entry) {
    const bool isShip = entry.Ship() != nullptr;
    cell.ResetControllers();
    cell.SetCommonItemData(entry.Item);
    cell.SetCommonItemTipsType(CommonItemTipsType::None);
    cell.SetStateType(entry.State == MaterialState::Training ? ItemStateType::Training : ItemStateType::Normal);
    cell.ShowFusionState(isShip);
    cell.ShowLikeState(isShip);
    cell.ShowLockState(isShip);
}

void DrawItemCell(common::UI_Button_Item_S_Multiply& cell, const ShipUpgradeItemModel& entry) {
    const int type = entry.Item->ItemType();
    const bool isOneUnit = type == protocol::ITEM_TYPE_ShipRankup || type == protocol::ITEM_TYPE_SkillBook;
    cell.SetCommonItemData(entry.Item);
    cell.SetCommonItemTipsType(CommonItemTipsType::None);
    cell.SetStyleType(isOneUnit ? ItemStyleType::NoNum : ItemStyleType::Normal);
    if (entry.LvUpWillConsumeAmount > 0) cell.SetAmount(entry.LvUpItemLeftAmount());
}

ShipsOrderType SortTypeOf(const ui::ComboBox& box) {
    return static_cast<ShipsOrderType>(std::max(0, box.SelectedIndex()));
}

}  // namespace

int CalListItemMinNum(const ui::List& cards) {
    constexpr float kCardSize = 160;
    const ui::ListLayout& layout = cards.Layout();
    const float room = cards.Width() - layout.pad * 2 + layout.columnGap;
    const int columns = layout.columns > 0 ? layout.columns : static_cast<int>(room / (kCardSize + layout.columnGap));
    return static_cast<int>(std::ceil(cards.Height() / (kCardSize + layout.gap))) * columns;
}

void UIShipMaterialPage::SetOrderUpgrade(ui::Button& orderUpgrade) { mOrderUpgrade = &orderUpgrade; }

void UIShipMaterialPage::SetAvailableItemList(ui::Component* shipList) {
    mList = shipList ? dynamic_cast<ui::List*>(shipList->GetChild("List_Item")) : nullptr;
    mShipOrder = shipList ? dynamic_cast<ui::ComboBox*>(shipList->GetChild("ShipOrder")) : nullptr;
    mListPlace.reset();
    if (!shipList) return;
    LoadKeptTeams();
    mList->ClearSelection();
    mList->selection = ui::Selection::Many;
    mList->onItemClick.Set(this, [this](ui::EventContext& context) {
        OnAvailableItemClick(mList->ItemIndexOf(std::any_cast<ui::Object*>(context.data)));
    });
    mShipOrder->onChanged.Set(this, [this] { mMaterialProxy->SetShipSortType(SortTypeOf(*mShipOrder)); });
}

// --- The ship

void UIShipMaterialPage::Use(ShipMaterialProxy& proxy) {
    mMaterialProxy = &proxy;
    proxy.OnShipUpdate.Add(this, [this] {
        mShipItemData = mMaterialProxy->Ship();
        if (auto* window = UIShipDevelopMainWindow::Current()) window->UpdateShipPowerRank(mShipItemData);
        OnShipUpdate();
    });
    proxy.OnAllAvailableItemsUpdate.Add(this, &UIShipMaterialPage::ShowMaterials);
    proxy.OnSelectedItemsUpdate.Add(this, [this] { OnSelectedItemsUpdate(); });
}

void UIShipMaterialPage::OnShow() {
    mMaterialProxy->Show();
    if (IsStillOwned(mShipItemData)) Refresh();  // the player's ships may have changed on another screen
}

void UIShipMaterialPage::OnHide() { mMaterialProxy->Hide(); }

void UIShipMaterialPage::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    if (mShipOrder) mMaterialProxy->SetSortType(SortTypeOf(*mShipOrder));
    mMaterialProxy->SetShip(ship);
}

// --- Cells

const ShipUpgradeItems& UIShipMaterialPage::Materials() const { return mMaterialProxy->Materials(); }

void UIShipMaterialPage::ShowMaterials() {
    if (!mList) return;
    mList->FillRows(static_cast<int>(Materials().size()), Guard(this, &UIShipMaterialPage::ItemProvider),
                    Guard(this, &UIShipMaterialPage::ItemRenderer),
                    {lobby::UI_ShipSlot_ShipsMainScale::kUrl, CalListItemMinNum(*mList)});
}

void UIShipMaterialPage::RefreshMaterials() {
    if (mList) mList->Refresh();
}

void UIShipMaterialPage::KeepListPlace() {
    if (mList) mListPlace = mList->GetScrollPane()->Position();
}

void UIShipMaterialPage::RestoreListPlace() {
    const auto place = std::exchange(mListPlace, std::nullopt);
    if (mList && place) mList->GetScrollPane()->SetPosition(*place);
}

const ShipUpgradeItem& UIShipMaterialPage::MaterialAt(int index) const {
    const bool isReversed = mOrderUpgrade && mOrderUpgrade->Selected();
    return Materials().at(isReversed ? Materials().size() - 1 - index : index);
}

std::string UIShipMaterialPage::ItemProvider(int index) const {
    return HasShipCell(*MaterialAt(index)) ? common::UI_Button_Ship_S_Multiply::kUrl
                                           : common::UI_Button_Item_S_Multiply::kUrl;
}

void UIShipMaterialPage::ItemRenderer(int index, ui::Object& cell) const {
    const ShipUpgradeItemModel& entry = *MaterialAt(index);
    if (auto* card = dynamic_cast<common::UI_Button_Ship_S_Multiply*>(&cell)) DrawShipCell(*card, entry);
    else DrawItemCell(dynamic_cast<common::UI_Button_Item_S_Multiply&>(cell), entry);
    cell.SetGrayed(entry.State == MaterialState::Locked || entry.State == MaterialState::Mismatch);
    dynamic_cast<ui::Button&>(cell).SetSelected(entry.IsSelected());
}

// --- Taps

Task<> UIShipMaterialPage::OnAvailableItemClick(int index) {
    if (index < 0 || index >= std::ssize(Materials())) co_return;
    const ShipUpgradeItem entry = MaterialAt(index);
    RefreshMaterials();  // the tap has toggled the cell's tick, so show the actual selection again
    if (!entry->IsSelected() && !mMaterialProxy->CheckCanSelectMoreItem()) {
        OnSelectionRefused();
    } else if (!entry->Ship()) {
        OnItemClick(entry);
    } else if (entry->IsSelected()) {
        SetItemSelected(entry, false);
    } else {
        const auto given = co_await PlayerGivesUpShip(entry->Ship());
        if (!given || std::ranges::count(Materials(), entry) == 0) co_return RefreshMaterials();
        entry->CrewsPrice = given->crewsPrice;
        SetItemSelected(entry, true);
    }
}

void UIShipMaterialPage::SetItemSelected(const ShipUpgradeItem& entry, bool selected) {
    mMaterialProxy->SetItemSelected(entry, selected);
}

void UIShipMaterialPage::PutBack(const std::shared_ptr<CommonItemData>& item) {
    if (const ShipUpgradeItem entry = FindUpgradeItem(Materials(), item)) SetItemSelected(entry, false);
}

void UIShipMaterialPage::OnSelectionRefused() { Toast::ShowLocId("LOC_CANT_SELECT_MORE"); }

void UIShipMaterialPage::OnItemClick(const ShipUpgradeItem& entry) {
    if (entry->State != MaterialState::Locked) SetItemSelected(entry, !entry->IsSelected());
}
