#include "config/item_refill_raw.h"

#include <algorithm>

#include "framework/time_manager.h"

namespace {

int64_t ElapsedPeriods(const item_refill_raw& rule, int64_t lastRefillTimeMs) {
    const int64_t elapsed = TimeManager::Instance().ServerMillisecondUtcTimestamp() - lastRefillTimeMs;
    if (rule.refill_time_type == 0 && rule.refill_time > 0)
        return std::max<int64_t>(0, elapsed / (int64_t{rule.refill_time} * 1000));
    if (rule.refill_time_type != 1) return 0;
    if (lastRefillTimeMs > 0) return elapsed > int64_t{kSecondsOfDay} * 1000;
    return TimeManager::Instance().ServerSecondTimestamp() % kSecondsOfDay > rule.refill_time;
}

}  // namespace

int64_t item_refill_raw::CalculateRefillAmount(int64_t maxRefillAmount, int64_t lastRefillTimeMs) const {
    const int64_t periods = ElapsedPeriods(*this, lastRefillTimeMs);
    const int64_t amount = periods == 0       ? 0
                           : refill_type == 0 ? periods * refill_item_count
                           : refill_type == 1 ? maxRefillAmount
                                              : 0;
    return std::min(amount, maxRefillAmount);
}
