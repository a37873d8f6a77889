// Limits a transfer to a number of bytes a second.
#pragma once

#include <chrono>
#include <cstdint>
#include <stop_token>

class BandwidthLimit {
public:
    // Call this after every transferred piece: it sleeps while this second's bytes are used up. 0 means no limit.
    void Spend(int64_t bytes, int64_t perSecond, const std::stop_token& token);

private:
    using Time = std::chrono::steady_clock;

    int64_t mSpent = 0;
    Time::time_point mSecondBegan = Time::now();
};
