// Calculates when goods with a purchase limit can be bought again. The server uses the same code.
#pragma once

#include <chrono>

#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/shop/recharge.pb.h"

using CalendarTime = std::chrono::sys_time<std::chrono::milliseconds>;

// Returns the end of the day, week or month that contains the time, in the server's time zone. Weeks start on Monday.
// For types without a period, returns the time itself.
CalendarTime GetTimeEndByType(int limitType, CalendarTime time);

// Returns when the purchase count is reset, in UTC seconds, or 0 for never. `zone` is the server's time zone, in
// seconds east of UTC.
int64_t EndOfLimit(const protocol::RechargeShopRaw& row, uint32_t lastBoughtTime, int zone);

// Returns whether the recorded purchases no longer count towards the limit. A cool-down only starts once the limit is
// reached.
bool IsCountOver(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record, int64_t now,
                 int zone);

bool IsUsedUp(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record);
