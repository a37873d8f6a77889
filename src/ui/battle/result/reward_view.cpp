/*
 * Puts a loot item on its button in the result window, and finds the loot entry that belongs to a
 * crew just sold.
 */
#include "ui/battle/result/reward_view.h"

#include "items/crew_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/items/crew_button_wrappers.h"
#include "ui/common/items/item_button_wrappers.h"

ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin) {
    // The two button layouts keep their first-win mark in different controllers, so the button's
    // actual type decides which one is set.
    if (auto* plain = dynamic_cast<common::UI_Button_Item_Transition*>(&button))
        plain->m_c2->SetSelectedIndex(isFirstWin);
    if (auto* crew = dynamic_cast<common::UI_Button_CrewItem_Transition*>(&button))
        crew->m_c1->SetSelectedIndex(isFirstWin);
    auto& view = dynamic_cast<ICommonItemView&>(button);
    view.SetCommonItemData(item);
    view.SetCommonItemTipsType(item->ItemType() == protocol::ITEM_TYPE_Ship ? CommonItemTipsType::None
                                                                            : CommonItemTipsType::BattleResult);
    view.SetStyleType(style);
    button.SetName(std::to_string(item->ItemType()));
    return view;
}

// Looks at the first sold item only, and returns null if it is not a crew. An identical crew wins;
// otherwise the first loot entry with the same CfgId is taken.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold) {
    const auto* crew = sold.empty() ? nullptr : dynamic_cast<const CrewItemData*>(sold.front().get());
    std::shared_ptr<CommonItemData> ofItsKind;
    for (const auto& item : loot) {
        // Entries with an id other than 0 are passed over, even if their CfgId matches.
        if (!crew || !item || item->Id() != 0 || item->CfgId() != crew->CfgId()) continue;
        if (crew->IsSameCrew(*item)) return item;
        if (!ofItsKind) ofItsKind = item;
    }
    return ofItsKind;
}
