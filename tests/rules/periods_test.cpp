#include "rules/periods.h"

#include <gtest/gtest.h>

TEST(PeriodsTest, PeriodsAreAlsoNumberedBeforeTheirStart) {
    const Periods weeks{.start = 1000, .duration = 7};
    struct Case {
        int64_t now;
        int number;
        int64_t left;
    };
    for (const auto& [now, number, left] :
         {Case{0, -142, 6}, {992, -1, 1}, {993, 0, 7}, {999, 0, 1}, {1000, 1, 7}, {1006, 1, 1}, {1007, 2, 7}}) {
        EXPECT_EQ(weeks.NumberAt(now), number) << now;
        EXPECT_EQ(weeks.LeftAt(now), left) << now;
    }
}
