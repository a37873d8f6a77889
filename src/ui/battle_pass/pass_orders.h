// The pass and its levels are bought for money.
#pragma once

#include <string>

#include "protocol/shop/shop_types.pb.h"

std::string PassPriceText(uint32_t rechargeId);
void OrderForPass(int activityId, protocol::RechargeEntrance entrance);  // nothing once the pass has ended
