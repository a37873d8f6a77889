// How often a control message is sent over UDP so that one arrives: more often when the round trips vary, less often
// when all are short.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>

class ResendCount {
public:
    int Get() const { return mResendCnt; }
    void OnPing(uint32_t ping);            // milliseconds of a round trip
    void AutoParam(uint16_t packetCount);  // how many packets of a link test have come through

private:
    // Round trips, and what they were like once there are enough of them.
    struct Review {
        struct Result {
            uint64_t average;
            uint32_t min, max;
        };

        std::optional<Result> Add(uint32_t ping);

        const uint32_t period;
        uint32_t count = 0;
        uint32_t min = std::numeric_limits<uint32_t>::max();
        uint32_t max = 0;
        uint64_t total = 0;
    };

    int mResendCnt = 5;
    int mMaxResendCnt = 10;
    Review mUpward{5};
    Review mDownward{15};
};
