// The counter in result windows for the item that a battle costs.
#pragma once

#include <memory>

class CommonItemData;

namespace common {
class UI_Component_Res;
}

// `cost` may be null. Call ShowTimeToRefill every second, because refills cause no notification.
void ShowAmountInBag(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost);
void ShowTimeToRefill(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost);
void OfferSupplyOf(const CommonItemData* cost);
