/*
 * Shows a ship's crew and accessory slots with the attributes they change, and opens the crew bag
 * to fill a slot. SetShip hands the ship to the proxy, whose events come back here to rebuild the
 * cells, redraw the attribute rows or select the slot just filled. A click on a slot opens the bag
 * or, if it is open, switches its crew and tab; a crew picked there goes to the proxy as a
 * candidate, which redraws the rows with differences. mLastSelectedSlot ties the highlighted cell
 * to the bag's content.
 */
#include "ui/crews/ship_crew_view.h"

#include "config/attribute_text.h"
#include "config/crews_info_raw.h"
#include "ui/common/items/crew_button_wrappers.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/attributes/attributes_info_window.h"
#include "ui/hangar/ship_pages.h"
#include "ui/lobby/UI_Crew_AttrItem.h"
#include "ui/lobby/UI_Crew_EmptySlot.h"
#include "ui/lobby/UI_Crew_Panel.h"

void UIShipCrewView::Init() {
    mProxy = CreateProxy<ShipCrewViewProxy>();
    mProxy->OnCrewSlotListUpdate.Add(this, &UIShipCrewView::OnCrewSlotListUpdate);
    mProxy->OnCrewAttrListUpdate.Add(this, &UIShipCrewView::OnCrewAttrListUpdate);
    mProxy->OnCrewSelected.Add(this, &UIShipCrewView::OnCrewSelected);
    mMain->m_AttrTips->onClick.Add(this, &UIShipCrewView::OnClickShowAttrTips);
}

// Slot clicks have no effect until this has run, since Init does not attach their handler.
void UIShipCrewView::SetEquipmentAndAccessory() {
    for (ui::List* list : {mMain->m_ListCrew, mMain->m_ListAccessory})
        list->onItemClick.Add(this, &UIShipCrewView::OnCrewSlotItemClick);
}

void UIShipCrewView::OnHide() {
    if (UICrewBagWindow* bag = OpenBag()) bag->TransitionHide();
    mProxy->OnHide();
    mAttrChangeEffects.Clear();
}

UICrewBagWindow* UIShipCrewView::OpenBag() const {
    return mCrewBagWindow && mCrewBagWindow->Visible() ? static_cast<UICrewBagWindow*>(mCrewBagWindow) : nullptr;
}

void UIShipCrewView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    // Clears the bag's current crew first, since it belongs to the ship being replaced.
    if (UICrewBagWindow* bag = OpenBag()) bag->SetCurrCrew(nullptr);
    mProxy->SetData(ship);
}

// --- The slots

void UIShipCrewView::OnCrewSlotListUpdate(const std::vector<Slot>& slots) {
    mMain->m_ListCrew->RemoveChildrenToPool();
    mMain->m_ListAccessory->RemoveChildrenToPool();
    for (const Slot& slot : slots) AddSlotCell(slot);
    // The cells are new or come from the pool, so the highlight has to be applied again.
    RememberSlot(mLastSelectedSlot);
    OnCrewListUpdate();
    if (UICrewBagWindow* bag = OpenBag()) {
        bag->SetShip(mProxy->Ship());
        if (bag->IsAccessoryTab()) bag->InitAccessoryBag();
    }
}

void UIShipCrewView::AddSlotCell(const Slot& slot) {
    using Held = common::UI_Button_CrewItem_S_Multiply;
    using Vacant = lobby::UI_Crew_EmptySlot;
    ui::List& list = slot.IsAccessorySlot() ? *mMain->m_ListAccessory : *mMain->m_ListCrew;
    ui::Object* cell = list.AddItemFromPool(slot.Crew ? Held::kUrl : Vacant::kUrl);
    // The cell carries a copy of its slot; the click handler and RememberSlot cast it back, so it
    // must stay a Slot.
    cell->data = slot;
    cell->SetName(std::to_string(list.ChildCount() - 1));
    if (auto* held = dynamic_cast<Held*>(cell)) {
        held->SetCommonItemData(slot.Crew);
        held->SetCommonItemTipsType(CommonItemTipsType::None);
    } else if (auto* vacant = dynamic_cast<Vacant*>(cell)) {
        vacant->m_DeflutIconLoader->SetUrl(CrewSlotIconUrl(slot.Slot));
        vacant->m_c1->SetSelectedIndex(slot.IsAccessorySlot());
        // Page 0 is for a slot that is not locked; a locked accessory slot CrewSlotCount + 2
        // selects page 2.
        vacant->m_c2->SetSelectedIndex(slot.IsLocked ? slot.Slot - crews_info_raw::CrewSlotCount : 0);
    }
    if (ui::Object* glow = mMain->GetChild(fmt::format("glow{}", slot.Slot))) glow->SetVisible(!slot.Crew);
}

void UIShipCrewView::OnCrewSlotItemClick(ui::EventContext& context) {
    SelectCrewSlotItem(std::any_cast<Slot>(std::any_cast<ui::Object*>(context.data)->data));
}

void UIShipCrewView::OnCrewSelected(int index) {
    // Forgetting the slot first keeps SelectCrewSlotItem from taking this for a second click on
    // it, which would deselect it. An index of -1 gives no slot and leaves nothing selected.
    RememberSlot(-1);
    if (const Slot* slot = mProxy->GetSlotItemModeAt(index)) SelectCrewSlotItem(*slot);
}

void UIShipCrewView::SelectCrewSlotItem(Slot slot) {
    UICrewBagWindow* bag = OpenBag();
    if (!bag) {
        RememberSlot(slot.Slot);
        UIWindowManager::Instance().ShowWindow<UICrewBagWindow>(
            Guard(this, [this, slot](UICrewBagWindow* shown) { OnBagShown(*shown, slot); }));
        return;
    }
    // A second click on the selected slot clears the selection; RememberSlot overwrites
    // mLastSelectedSlot, so this is decided beforehand.
    const bool isAgain = slot.Slot == mLastSelectedSlot;
    bag->SetCurrCrew(isAgain ? nullptr : slot.Crew);
    RememberSlot(isAgain ? -1 : slot.Slot);
    if (slot.IsAccessorySlot() ? bag->IsAccessoryTab() : bag->IsCrewTab()) return;
    bag->SetPreCrew(nullptr);
    if (slot.IsAccessorySlot()) {
        bag->InitAccessoryBag();
        bag->ClearAllCrewSelection();
    } else {
        bag->InitCrewBag();
        bag->ClearAllAccessorySelection();
    }
}

void UIShipCrewView::OnBagShown(UICrewBagWindow& bag, const Slot& slot) {
    // The page may have been hidden while the bag was opening, which clears the ship, so the bag
    // has nothing to show.
    if (!mProxy->Ship()) return bag.ForceClose();
    mCrewBagWindow = &bag;
    bag.SetShip(mProxy->Ship());
    if (slot.IsAccessorySlot()) bag.InitAccessoryBag();
    else bag.InitCrewBag();
    bag.SetCurrCrew(slot.Crew);
    bag.OnCurrCrewAttrTipsViewClose = Guard(this, [this] { RememberSlot(-1); });
    bag.OnPreCrewSelectUpdate = Guard(mProxy, &ShipCrewViewProxy::SetCompareCrewItemData);
    bag.OnTransitionHide.Add(this, [this] {
        RememberSlot(-1);
        OnCrewBag(false);
    });
    OnCrewBag(true);
}

// Slot numbers start at 1, so -1 deselects the cells of both lists.
void UIShipCrewView::RememberSlot(int slot) {
    mLastSelectedSlot = slot;
    for (const ui::List* list : {mMain->m_ListCrew, mMain->m_ListAccessory})
        for (ui::Object* cell : list->Children())
            dynamic_cast<ui::Button&>(*cell).SetSelected(std::any_cast<const Slot&>(cell->data).Slot == slot);
}

// --- The attributes

void UIShipCrewView::OnCrewAttrListUpdate() {
    using Row = lobby::UI_Crew_AttrItem;
    using Attribute = ShipCrewViewProxy::Attribute;
    mMain->m_ListAttr->Fill<Row>(
        mProxy->ShipAttributeItemModels(), Guard(this, [this](Row& row, const Attribute& attr) {
            const auto text = [&](float value) { return HotfixUtils::GetAttrValueText(value, attr.Type, true); };
            row.m_title->SetText(HotfixUtils::GetAttrLocName(attr.AttrType));
            mAttrChangeEffects.Show({attr.AttrType, attr.Type, attr.Value}, *row.m_text_mete);

            const float bonus = mProxy->GetSlotCrewAttributeValue(attr);
            row.m_c1->SetSelectedPage(bonus != 0 ? Row::Page_c1::bonus : Row::Page_c1::plain);
            row.m_AddAttr->SetText("+" + text(bonus));
            // The candidate's figure is for the whole lineup with it in place, so subtracting the
            // present bonus gives the change: 150 against 120 shows 30 on the raises page.
            const float difference =
                mProxy->IsExistCompareCrew() ? mProxy->GetCompareCrewAttributeValue(attr) - bonus : 0;
            row.m_c2->SetSelectedPage(difference > 0   ? Row::Page_c2::raises
                                      : difference < 0 ? Row::Page_c2::lowers
                                                       : Row::Page_c2::same);
            row.m_CompareNum->SetText(text(std::abs(difference)));
        }));
    // Runs after Fill, once the rows have handed over their values.
    mAttrChangeEffects.Play();
}

void UIShipCrewView::OnClickShowAttrTips() {
    if (mProxy->Ship()) UIAttributesInfoWindow::ShowFor(mProxy->Ship(), true);
}

SHIP_PAGE(UIShipCrewView, Crews)
