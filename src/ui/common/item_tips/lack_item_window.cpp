/*
 * Tells the player how much of an item is missing and, where the shop sells it, offers a way
 * there. ShowFor opens the window and SetItem fills it: the text, the shop button and, for money,
 * a check for bundle offers tied to running short.
 */
#include "ui/common/item_tips/lack_item_window.h"

#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/lobby/condition_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/UI_LackItem_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/shop/shopping_center_window.h"

namespace {

// RstNone means that no shop tab fits, and SetItem then hides the button.
protocol::RechargeShopType ShopTabOf(int itemSubType) {
    switch (itemSubType) {
        case protocol::ItemSubGold:
        case protocol::ItemSubSilver: return protocol::RstBank;
        case protocol::ItemSubVoidShard: return protocol::RstBundle;
        default: return protocol::RstNone;
    }
}

}  // namespace

void UILackItemWindow::ShowFor(const UniversalItemData& needed) {
    UIWindowManager::Instance().ShowWindow<UILackItemWindow>(
        Unguarded([needed](UILackItemWindow* window) { window->SetItem(needed); }));
}

void UILackItemWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_LackItem_Main->m_Bg->m_Button_Close, mMain->m_LackItem_Main->m_Button_Cancel});
}

// Expects an amount above what the bag holds. Needing 10 with 4 owned gives "x6"; when just one is
// missing, the number is left out.
void UILackItemWindow::SetItem(const UniversalItemData& needed) {
    auto& bag = Service<UniversalBagService>().Data();
    const int64_t lack = needed.Amount - bag.GetItemAmount(needed.CfgId());
    FillTexts(Guard(this, [this, needed, amount = lack == 1 ? "" : "x" + Utils::ToThousand(lack)] {
        mMain->m_LackItem_Main->m_Desc->SetText(Loc("LOC_LACK_ITEM_TIPS_DESC", needed.LocalizationName(), amount));
    }));
    ui::Button& getNow = *mMain->m_LackItem_Main->m_Button_GetNow;
    const protocol::RechargeShopType tab = ShopTabOf(needed.ItemSubType());
    getNow.SetVisible(tab != protocol::RstNone);
    // Set rather than Add, so that filling the window again replaces the handler and its captured
    // tab.
    getNow.onClick.Set(this, [this, tab] {
        Hide();
        UIShoppingCenterWindow::Open(tab);
    });
    if (needed.ItemType() != protocol::ITEM_TYPE_Money) return;
    ConditionService& conditions = Service<ConditionService>();
    // The condition holds only while the trigger check runs. It must be raised before the check,
    // which looks for offers on missing money, and lowered afterwards, or this currency would go
    // on counting as short.
    conditions.SetMoneyLess(needed.CfgId(), true);
    Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctMoneyLess);
    conditions.SetMoneyLess(needed.CfgId(), false);
}

WINDOW(UILackItemWindow, .layer = UILayerOrder::POP, .blurred = true)
