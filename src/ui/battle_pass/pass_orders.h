// Orders a pass or its levels for real money.
#pragma once

#include <string>

#include "protocol/shop/shop_types.pb.h"

std::string PassPriceText(uint32_t rechargeId);
void OrderForPass(int activityId, protocol::RechargeEntrance entrance);  // does nothing if the pass has ended
