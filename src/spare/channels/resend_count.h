// Determines how many copies of a control message to send over UDP: more if the round trips vary, fewer if all are
// short.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>

class ResendCount {
public:
    int Get() const { return mResendCnt; }
    void OnPing(uint32_t ping);            // round trip in milliseconds
    void AutoParam(uint16_t packetCount);  // number of packets received in a link test

private:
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
