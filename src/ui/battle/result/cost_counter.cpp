/*
 * Shows how much the player owns of the item that a battle costs, and how long its next refill
 * takes while the stock is below its limit.
 */
#include "ui/battle/result/cost_counter.h"

#include "items/common_item_data.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/supply_tips_window.h"
#include "ui/common/items/component_res.h"
#include "ui/common/short_texts.h"

void ShowAmountInBag(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost) {
    if (!cost) return;
    // Overwrites the shared item itself: afterwards the caller's `cost` holds the stock, not the
    // price.
    cost->Amount = Service<UniversalBagService>().Data().GetItemAmount(cost->CfgId());
    counter.SetCommonItemData(cost);
}

void ShowTimeToRefill(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost) {
    if (!cost) return;
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    const bool isRefilling = bag.GetItemAmount(cost->CfgId()) < bag.GetItemLimit(cost->CfgId());
    // At or above the limit nothing refills, so 120 of 100 gives 0 and an empty time text.
    const int64_t left = isRefilling ? bag.SecondsToNextRefill(*cost->ItemBaseData()) : 0;
    counter.SetRefillPage(isRefilling ? 1 : 2);
    counter.m_Text_Limit_Recover->SetText(left > 0 ? DurationText(left) : "");
    ShowAmountInBag(counter, cost);
}

void OfferSupplyOf(const CommonItemData* cost) {
    if (cost && UISupplyTipsWindow::IsPointItem(cost->ItemSubType()))
        UISupplyTipsWindow::ShowFor(*cost->ItemBaseData());
}
