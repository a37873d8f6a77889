/*
 * Binds item data to list cells behind one interface, so that a list needn't know how its cells
 * look. The default adapter just hands over the data. The cost adapter also reads the bag, shows
 * how much of the item is owned against how much is needed, and can turn a tap into opening the
 * merge window.
 */
#include "ui/common/item_tips/item_view_adapter.h"

#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/item_merge_window.h"
#include "ui/common/UI_Button_Item_S_add.h"
#include "ui/common/items/button_item_s.h"
#include "ui/framework/ui_window_manager.h"

// A cell that isn't an ICommonItemView is left untouched.
void DefaultItemViewAdapter::SetData(ui::Object& itemView, const std::shared_ptr<CommonItemData>& itemData) {
    if (auto* view = dynamic_cast<ICommonItemView*>(&itemView)) view->SetCommonItemData(itemData);
}

void ConsumeItemCostViewAdapter::SetData(ui::Object& itemView, const std::shared_ptr<CommonItemData>& itemData) {
    auto& bag = Service<UniversalBagService>().Data();
    const int64_t owned = bag.GetItemAmount(itemData->CfgId());
    // The cast to a reference throws std::bad_cast for another cell class instead of skipping it.
    common::UI_Button_Item_S& cell = *dynamic_cast<common::UI_Button_Item_S_add&>(itemView).m_Button_Item_S;
    cell.SetCommonItemData(itemData);
    // The item's own tips are turned off when a merge type is set, so that a tap opens one window
    // and not two.
    cell.SetCommonItemTipsType(mMergeInfoType < 0 ? CommonItemTipsType::Default : CommonItemTipsType::None);
    cell.SetStyleType(bag.IsItemCostEnough(itemData->CfgId(), itemData->Amount) ? ItemStyleType::Normal
                                                                                : ItemStyleType::ItemNotEnough);
    // Written as owned/needed: with 3 in the bag and 10 required it reads "3/10".
    cell.m_text_num->SetText(Utils::ToThousand(owned) + "/" + Utils::ToThousand(itemData->Amount));
    itemView.data = itemData;
    itemView.onClick.Add(this, [this, itemData] { OnItemClick(itemData); });
}

// A negative type, the default, means that no merge window was requested.
void ConsumeItemCostViewAdapter::OnItemClick(const std::shared_ptr<CommonItemData>& item) const {
    if (mMergeInfoType < 0) return;
    UIWindowManager::Instance().ShowWindow<UIItemMergeWindow>(
        Unguarded([type = static_cast<MergeInfoType>(mMergeInfoType), item](UIItemMergeWindow* window) {
            // The window gets a raw pointer; the captured shared_ptr keeps the item alive during
            // this call.
            window->SetData(type, item.get());
        }));
}
