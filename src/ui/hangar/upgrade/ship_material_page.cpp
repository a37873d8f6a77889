#include "ui/hangar/upgrade/ship_material_page.h"

#include <cmath>

#include "engine/ui/combo_box.h"
#include "engine/ui/list.h"
#include "protocol/battle/battle_team.pb.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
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
    if (!shipList) return;
    mList->ClearSelection();
    mList->selection = ui::Selection::Many;
    mList->onItemClick.Set(this, [this](ui::EventContext& context) {
        OnAvailableItemClick(mList->ItemIndexOf(std::any_cast<ui::Object*>(context.data)));
    });
    mShipOrder->onChanged.Set(this, [this] { OnShipSortOrder(*ChosenSortType()); });
}

std::optional<ShipsOrderType> UIShipMaterialPage::ChosenSortType() const {
    if (!mShipOrder) return std::nullopt;
    return static_cast<ShipsOrderType>(std::max(0, mShipOrder->SelectedIndex()));
}

// --- Cells

void UIShipMaterialPage::ShowMaterials(const ShipUpgradeItems& entries) {
    mMaterials = entries;
    if (!mList) return;
    mList->FillRows(static_cast<int>(mMaterials.size()), Guard(this, &UIShipMaterialPage::ItemProvider),
                    Guard(this, &UIShipMaterialPage::ItemRenderer),
                    {lobby::UI_ShipSlot_ShipsMainScale::kUrl, CalListItemMinNum(*mList)});
}

void UIShipMaterialPage::RefreshMaterials() {
    if (mList) mList->Refresh();
}

const ShipUpgradeItem& UIShipMaterialPage::MaterialAt(int index) const {
    const bool isReversed = mOrderUpgrade && mOrderUpgrade->Selected();
    return mMaterials.at(isReversed ? mMaterials.size() - 1 - index : index);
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
    if (index < 0 || index >= std::ssize(mMaterials)) co_return;
    const ShipUpgradeItem entry = MaterialAt(index);
    RefreshMaterials();  // the cell has ticked itself
    if (!CanToggle(*entry)) {
        OnSelectionRefused();
    } else if (!entry->Ship()) {
        OnItemClick(entry);
    } else if (entry->IsSelected()) {
        SetItemSelected(entry, false);
    } else {
        const bool isGivenUp = co_await PlayerGivesUpShip(entry->Ship());
        entry->RefreshState();
        if (isGivenUp && std::ranges::count(mMaterials, entry) > 0) SetItemSelected(entry, true);
        else RefreshMaterials();
    }
}

void UIShipMaterialPage::OnSelectionRefused() { Toast::ShowLocId("LOC_CANT_SELECT_MORE"); }

void UIShipMaterialPage::OnItemClick(const ShipUpgradeItem& entry) {
    if (entry->State != MaterialState::Locked) SetItemSelected(entry, !entry->IsSelected());
}
