#include "spare/channels/resend_count.h"

#include <gtest/gtest.h>

#include <vector>

TEST(ResendCount, DependsOnRoundTripTimes) {
    const struct {
        const char* what;
        std::vector<uint32_t> pings;
        int expected;
    } kCases[] = {
        {"a jitter that is tolerated", {10, 10, 10, 10, 110}, 5},
        {"a jitter of 50", {10, 10, 10, 10, 260}, 6},
        {"three at most for one review", {10, 10, 10, 10, 4000000000}, 8},
        {"ten at most", std::vector<uint32_t>{0, 0, 0, 0, 900, 0, 0, 0, 0, 900, 0, 0, 0, 0, 900}, 10},
        {"short ones", std::vector<uint32_t>(15, 20), 4},
        {"long ones that are even", std::vector<uint32_t>(15, 30), 5},
        {"short ones for long", std::vector<uint32_t>(150, 20), 1},
    };
    for (const auto& test : kCases) {
        ResendCount count;
        for (const uint32_t ping : test.pings) count.OnPing(ping);
        EXPECT_EQ(count.Get(), test.expected) << test.what;
    }
}

TEST(ResendCount, FirstCountDependsOnLinkTest) {
    const struct {
        uint16_t packets;
        int count, max;
    } kCases[] = {{100, 3, 10}, {81, 3, 10},  {80, 6, 10},  {71, 6, 10},
                  {70, 10, 12}, {61, 10, 12}, {60, 12, 15}, {0, 12, 15}};
    for (const auto& test : kCases) {
        ResendCount count;
        count.AutoParam(test.packets);
        EXPECT_EQ(count.Get(), test.count);
        for (int i = 0; i < 25; ++i) count.OnPing(i % 5 == 4 ? 1000 : 0);
        EXPECT_EQ(count.Get(), test.max) << test.packets;
    }
}
