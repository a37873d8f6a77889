/*
 * Carries bytes spent beyond the limit over to the next second, so a large piece is paid for with
 * a longer wait.
 */
#include "framework/assets/bandwidth_limit.h"

#include <algorithm>
#include <thread>

void BandwidthLimit::Spend(int64_t bytes, int64_t perSecond, const std::stop_token& token) {
    using namespace std::chrono_literals;
    constexpr Time::duration kLongestSleep = 33ms;  // short enough to notice a stop request soon
    mSpent += bytes;
    while (true) {
        const auto left = mSecondBegan + 1s - Time::now();
        if (left <= 0s) {
            mSecondBegan = Time::now();
            // With a limit of 100, 250 spent bytes leave 150, which costs another second.
            mSpent = perSecond > 0 ? std::max<int64_t>(mSpent - perSecond, 0) : 0;
        }
        if (perSecond <= 0 || mSpent < perSecond || token.stop_requested()) return;
        std::this_thread::sleep_for(std::clamp<Time::duration>(left, 1ms, kLongestSleep));
    }
}
