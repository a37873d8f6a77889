#include "rules/special_action_opening.h"

#include <gtest/gtest.h>

#include <optional>

#include "config/special_action_info_raw.h"
#include "protocol/battle/special_action_data.pb.h"

TEST(SpecialActionOpeningTest, OpensOnItsDaysForNewcomersAndForThoseWhoHavePaid) {
    constexpr int64_t kDay = 86400, kMonday = 1736121600;
    constexpr int kTimeZone = 3600;
    struct Case {
        const char* what;
        int weekday;                    // now is noon on this day
        int64_t age;                    // of the account
        std::optional<int64_t> bought;  // until this many seconds from now
        bool isOpen;
        int64_t left = 0, shown = 0;  // in seconds, if open
    };
    special_action_info_raw action;
    action.weekday = {2, 4, 6};
    action.newbie_time = 7 * kDay;
    action.unlock_time = kDay;
    for (const Case& each : {Case{"its day", 4, 30 * kDay, {}, true, kDay / 2, kDay / 2},
                             {"another day", 5, 30 * kDay, {}, false},
                             {"a Sunday", 7, 30 * kDay, {}, false},
                             {"a newcomer", 5, 2 * kDay, {}, true, 5 * kDay, 5 * kDay},
                             {"paid on its day", 4, 30 * kDay, kDay, true, kDay, kDay},
                             {"paid for one day", 5, 30 * kDay, kDay, true, kDay, kDay},
                             {"paid twice", 5, 30 * kDay, 2 * kDay, true, 2 * kDay, kDay},
                             {"paid long ago", 5, 30 * kDay, -1, false}}) {
        const int64_t now = kMonday + (each.weekday - 1) * kDay + kDay / 2 - kTimeZone;
        protocol::TempSpecialActionInfo days;
        days.set_buy_time(static_cast<uint32_t>(now));
        days.set_end_time(static_cast<uint32_t>(now + each.bought.value_or(0)));
        const auto opening = OpeningOf(action, {now - each.age, each.bought ? &days : nullptr}, now, kTimeZone);
        EXPECT_EQ(opening.isOpen, each.isOpen) << each.what;
        if (!each.isOpen) continue;
        EXPECT_EQ(opening.endTime - now, each.left) << each.what;
        EXPECT_EQ(opening.shownEndTime - now, each.shown) << each.what;
    }
    action.weekday.clear();
    EXPECT_TRUE(OpeningOf(action, {}, kMonday, 0).isOpen);
    EXPECT_EQ(OpeningOf(action, {}, kMonday, 0).endTime, 0);
}
