// Rules for automatic refills: some units after each interval, or up to the limit once a day.
#pragma once

#include "config/item_refill_columns.h"

struct item_refill_raw : Record<item_refill_raw, item_refill_columns> {
    // lastRefillTimeMs: UTC milliseconds; 0 for never.
    int64_t CalculateRefillAmount(int64_t maxRefillAmount, int64_t lastRefillTimeMs) const;
};
