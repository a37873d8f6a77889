#include "ui/common/item_tips/lack_item_window.h"

#include "config/l_common_raw.h"
#include "config/localization_manager.h"
#include "engine/ui/rich_text.h"
#include "framework/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Button_Brass.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_LackItem_Main.h"
#include "ui/common/UI_LackItem_Main_Transition.h"
#include "ui/common/UI_Panel.h"

void UILackItemWindow::Init() {
    UIWindow::Init();
    auto* main = GetComponent<common::UI_LackItem_Main_Transition>()->m_LackItem_Main;
    main->m_Bg->m_CloseButton->onClick.Add(this, [this] { Hide(); });
    main->m_Button_Cancel->onClick.Add(this, [this] { Hide(); });
}

void UILackItemWindow::SetItem(const UniversalItemData& needed) {
    auto& bag = ServiceManager::Instance().GetService<UniversalBagService>()->Data();
    const int64_t lack = needed.Amount - bag.GetItemAmount(needed.CfgId());
    FillTexts(Guard(this, [this, needed, amount = lack == 1 ? "" : "x" + Utils::ToThousand(lack)] {
        GetComponent<common::UI_LackItem_Main_Transition>()->m_LackItem_Main->m_Desc->SetText(
            LocalizationManager::Instance().GetLocalizedStringWithParameters<l_common_raw>(
                "LOC_LACK_ITEM_TIPS_DESC", needed.LocalizationName(), amount));
    }));
}
