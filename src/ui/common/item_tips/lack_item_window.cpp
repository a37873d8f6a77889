#include "ui/common/item_tips/lack_item_window.h"

#include "config/loc.h"
#include "framework/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_LackItem_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

void UILackItemWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_LackItem_Main->m_Bg->m_Button_Close, mMain->m_LackItem_Main->m_Button_Cancel});
}

void UILackItemWindow::SetItem(const UniversalItemData& needed) {
    auto& bag = Service<UniversalBagService>().Data();
    const int64_t lack = needed.Amount - bag.GetItemAmount(needed.CfgId());
    FillTexts(Guard(this, [this, needed, amount = lack == 1 ? "" : "x" + Utils::ToThousand(lack)] {
        mMain->m_LackItem_Main->m_Desc->SetText(Loc("LOC_LACK_ITEM_TIPS_DESC", needed.LocalizationName(), amount));
    }));
    // TODO(RechargeService): missing money triggers the offers of PctMoneyLess, between two SetMoneyLess.
    // TODO(UIShoppingCenterWindow): a button Button_GetNow hides this and opens RstBank, for void shards RstBundle.
}

WINDOW(UILackItemWindow, .layer = UILayerOrder::POP, .blurred = true)
