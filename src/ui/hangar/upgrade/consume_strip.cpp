/*
 * Fills a list with the selected materials and pads it with empty slots up to a fixed count. Show
 * returns the old cells to the pool, adds one cell for each item that fits, and leaves the rest to
 * AddEmptySlots, which continues from the number of children already there.
 */
#include "ui/hangar/upgrade/consume_strip.h"

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/items/common_item_view.h"
#include "ui/lobby/UI_ItemSlot_Skill.h"

namespace lobby {

void UI_SkillConsume::Show(const CommonItemList& items, const ConsumeSlots& slots, ItemClick onItemClick) {
    m_list->RemoveChildrenToPool();
    for (const auto& item : items) {
        if (m_list->ChildCount() == slots.count) break;
        ui::Object& cell = Need(m_list->AddItemFromPool(item->CommonItemViewUrl()), "button of an item");
        auto& view = dynamic_cast<ICommonItemView&>(cell);
        const bool isBundle = item->ItemType() == protocol::ITEM_TYPE_ShipBlessingup;
        view.SetCommonItemData(item);
        view.SetCommonItemTipsType(CommonItemTipsType::None);
        view.SetStyleType(isBundle || item->ItemType() == protocol::ITEM_TYPE_Ship ? ItemStyleType::Normal
                                                                                   : ItemStyleType::NoNum);
        cell.onClick.Add(this, [onItemClick, item] { onItemClick(item); });
    }
    AddEmptySlots(slots);
}

void UI_SkillConsume::AddEmptySlots(const ConsumeSlots& slots) {
    using enum UI_ItemSlot_Skill::Page_c1;
    const int first = m_list->ChildCount();
    for (int i = first; i < slots.count; ++i) {
        auto& slot = dynamic_cast<UI_ItemSlot_Skill&>(*m_list->AddItemFromPool(UI_ItemSlot_Skill::kUrl));
        // The closed test comes first, so a slot beyond the open ones is never marked as next.
        // With count 5, open 4, marksNext and two items, slot 2 is next, slot 3 open and slot 4
        // closed.
        slot.m_c1->SetSelectedPage(i >= slots.open ? closed : i == first && slots.marksNext ? next : open);
        slot.m_c2->SetSelectedIndex(slots.rank);
    }
}

}  // namespace lobby
