/*
 * Warns the player that an item would go over the limit of the bag and runs a callback on
 * confirmation. SetItem is given the excess, while SetTempBag works it out from an entry of the
 * temporary bag; both share SetItemInfo for the display.
 */
#include "ui/bag/item_over_limit_tips_window.h"

#include "config/loc.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/temporary_bag_data.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_ItemOverLimitTips_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

void UIItemOverLimitTipsWindow::Init() {
    UIWindow::Init();
    common::UI_ItemOverLimitTips_Main& panel = *mMain->m_ItemOverLimitTips_Main;
    HideOnClick({panel.m_Bg->m_Button_Close, panel.m_Button_Cancel});
    // Reads the callback at the time of the click, as it is set only after Init.
    panel.m_Button_Confirm->onClick.Add(this, [this] { mOnConfirmClick(); });
}

void UIItemOverLimitTipsWindow::SetItem(const item_raw& itemRaw, int overNum, Callback<void()> confirmCallBack) {
    mOnConfirmClick = std::move(confirmCallBack);
    SetItemInfo(itemRaw, overNum);
}

void UIItemOverLimitTipsWindow::SetTempBag(const protocol::TempBagItem& tempBagItem, Callback<void()> confirmCallBack) {
    mOnConfirmClick = std::move(confirmCallBack);
    const auto& held = tempBagItem.item_detail().item_item();
    const item_raw* item = item_raw::GetData(static_cast<int>(held.item_id()));
    if (!item) return;
    // For a pack, p1 is the id of the points inside and p2 their number per pack; loose points
    // count as one each.
    const bool isPack = item->subtype != protocol::ItemSubRaidPoint;
    const item_raw* points = isPack ? item_raw::GetData(item->p1) : item;
    const int gain = static_cast<int>(held.item_cnt()) * (isPack ? item->p2 : 1);
    if (!points || points->subtype != protocol::ItemSubRaidPoint || gain <= 0) return;
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    // With 90 held, a limit of 100 and 3 packs of 5 points, the gain is 15 and the excess 5.
    const int64_t excess = bag.GetItemAmount(points->id) + gain - bag.GetItemLimit(points->id);
    if (excess > 0) SetItemInfo(*points, static_cast<int>(excess));
}

void UIItemOverLimitTipsWindow::SetItemInfo(const item_raw& itemRaw, int overNum) {
    common::UI_ItemOverLimitTips_Main& panel = *mMain->m_ItemOverLimitTips_Main;
    // The excess is passed as a negative amount, so 5 too many becomes -5.
    panel.m_Button_Item_S->SetCommonItemData(std::make_shared<UniversalItemData>(itemRaw.id, -overNum));
    panel.m_Button_Item_S->SetStyleType(ItemStyleType::ItemNotEnough);
    panel.m_Tips->SetText(Loc("LOC_SUPPLY_RAID_POINT_OVER_LIMIT_TIPS", overNum));
}

WINDOW(UIItemOverLimitTipsWindow, .layer = UILayerOrder::POP)
