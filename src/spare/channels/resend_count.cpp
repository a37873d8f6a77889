/*
 * Adjusts the number of copies from two running reviews of the same round trips: blocks of five
 * pings can raise it, blocks of fifteen can lower it. AutoParam instead sets it directly from the
 * result of a link test.
 */
#include "spare/channels/resend_count.h"

#include <algorithm>

namespace {

constexpr int kMinResendCnt = 1;
constexpr uint32_t kToleranceValue = 30;  // tolerated jitter in milliseconds

}  // namespace

void ResendCount::OnPing(uint32_t ping) {
    if (const auto pings = mUpward.Add(ping)) {
        // An average of 130 over a minimum of 60 gives a jitter of 70, and 70 / 30 adds two
        // copies; one block adds at most three.
        const uint64_t jitter = pings->average - pings->min;
        if (jitter > kToleranceValue)
            mResendCnt =
                std::min(mResendCnt + static_cast<int>(std::min<uint64_t>(3, jitter / kToleranceValue)), mMaxResendCnt);
    }
    if (const auto pings = mDownward.Add(ping))
        if (pings->average - pings->min < kToleranceValue / 2 && pings->max < kToleranceValue)
            mResendCnt = std::max(mResendCnt - 1, kMinResendCnt);
}

std::optional<ResendCount::Review::Result> ResendCount::Review::Add(uint32_t ping) {
    ++count;
    total += ping;
    min = std::min(min, ping);
    max = std::max(max, ping);
    if (count < period) return std::nullopt;
    const Result result{total / period, min, max};
    count = max = 0;
    total = 0;
    min = std::numeric_limits<uint32_t>::max();
    return result;
}

void ResendCount::AutoParam(uint16_t packetCount) {
    if (packetCount > 80) {
        mResendCnt = 3;
    } else if (packetCount > 70) {
        mResendCnt = 6;
    } else if (packetCount > 60) {
        mMaxResendCnt = 12;
        mResendCnt = 10;
    } else {
        mMaxResendCnt = 15;
        mResendCnt = 12;
    }
}
