// Keeps a transfer below a number of bytes a second. It belongs to the transfer's own thread.
#pragma once

#include <chrono>
#include <cstdint>
#include <stop_token>

class BandwidthLimit {
public:
    // After every piece that was transferred: waits for as long as this second's bytes are used up. 0 is no limit.
    void Spend(int64_t bytes, int64_t perSecond, const std::stop_token& token);

private:
    using Time = std::chrono::steady_clock;

    int64_t mSpent = 0;
    Time::time_point mSecondBegan = Time::now();
};
