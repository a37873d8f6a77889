/*
 * Turns an item into an icon and an amount text. The item is kept after it is shown, because a
 * later amount needs its id to find the limit, and the signed text needs its own amount. Title
 * colour and refill page are pages of the same controller, so the later call replaces the earlier.
 */
#include "ui/common/items/component_res.h"

#include "config/localized_units.h"
#include "engine/ui/controller.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"

namespace common {

void UI_Component_Res::SetCommonItemData(const std::shared_ptr<CommonItemData>& item) {
    mItem = item;
    if (!item) return;
    m_icon->SetUrl(item->IconPath());
    SetAmount(item->Amount);
}

void UI_Component_Res::SetAmount(int64_t amount) {
    // Without an item there is no id to look a limit up by, so the plain amount is shown.
    if (!ShowLimit || !mItem) return m_title->SetText(LongAmount(amount));
    const int limit = Service<UniversalBagService>().Data().GetItemLimit(mItem->CfgId());
    m_title->SetText(ShortAmount(amount) + "/" + ShortAmount(limit));
}

void UI_Component_Res::AddSign(bool positive) {
    m_title->SetText((positive ? "+" : "-") + Utils::ToThousand(mItem ? mItem->Amount : 0));
    SetTitleColor(positive ? TitleColor::Green : TitleColor::Red);
}

void UI_Component_Res::SetTitleColor(TitleColor color) { m_c1->SetSelectedIndex(static_cast<int>(color)); }

void UI_Component_Res::SetRefillPage(int page) {
    // A page of the controller can carry its own title colour, so the current one is read first
    // and put back after the change.
    const Color color = m_title->GetColor();
    m_c1->SetSelectedIndex(page);
    m_title->SetColor(color);
}

}  // namespace common
