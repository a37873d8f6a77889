// When goods that can only be bought so often can be bought again. The server reckons the same.
#pragma once

#include <chrono>

#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/shop/recharge.pb.h"

// The end of the day, week or month that holds this time of the server's calendar; the time itself for a
// RechargeShopLimitType without a period. Weeks begin on Monday.
using CalendarTime = std::chrono::sys_time<std::chrono::milliseconds>;
CalendarTime GetTimeEndByType(int limitType, CalendarTime time);

// The UTC second at which the count of purchases begins anew after this one; 0 for never. The zone is in seconds.
int64_t EndOfLimit(const protocol::RechargeShopRaw& row, uint32_t lastBoughtTime, int zone);

// Whether the purchases of this record do not count any more. A cool-down begins when all is used up.
bool IsCountOver(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record, int64_t now,
                 int zone);

bool IsUsedUp(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record);
