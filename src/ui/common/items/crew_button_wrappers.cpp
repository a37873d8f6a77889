/*
 * Adds a sell price and a state page to a crew button. The inner button receives the item first
 * through the wrapper, then the price is worked out from the crew's config row.
 */
#include "ui/common/items/crew_button_wrappers.h"

#include "config/crew_price_raw.h"
#include "config/crews_info_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/text.h"
#include "engine/ui/transition.h"
#include "framework/text/number_text.h"
#include "items/crew_item_data.h"

namespace common {

void UI_Button_CrewItem_S_Multiply::SetCommonItemData(const std::shared_ptr<CommonItemData>& item) {
    ItemViewWrapper::SetCommonItemData(item);
    const auto* crew = dynamic_cast<CrewItemData*>(item.get());
    // The cast yields null both for a null item and for an item that is no crew.
    if (!crew) return;
    const crews_info_raw& row = *crew->CrewsInfoRaw();
    // Accessories have a fixed price in their row; other crews have theirs calculated.
    m_SellPrice->SetText(
        Utils::ToThousand(crew->IsAccessory() ? row.sell_price : crew_price_raw::CalculateCrewSellPrice(row)));
}

void UI_Button_CrewItem_S_Multiply::SetStateType(ItemStateType state) {
    m_c1->SetSelectedPageNamedLike(state);
    if (state == ItemStateType::SellSelect) m_Sell->Play();
}

}  // namespace common
