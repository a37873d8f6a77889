// The counter of the result windows: how much the player has of what a battle costs.
#pragma once

#include <memory>

class CommonItemData;

namespace common {
class UI_Component_Res;
}

// For an item that may be null. What has refilled comes without a notice, so the second is called every second.
void ShowAmountInBag(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost);
void ShowTimeToRefill(common::UI_Component_Res& counter, const std::shared_ptr<CommonItemData>& cost);
void OfferSupplyOf(const CommonItemData* cost);
