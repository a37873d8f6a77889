#include "spare/channels/priority_queue.h"

#include <gtest/gtest.h>

TEST(PriorityQueue, GivesTheGreatestFirstAndDropsDuplicates) {
    struct Later {
        bool operator()(const std::pair<int, char>& a, const std::pair<int, char>& b) const {
            return a.first > b.first;
        }
    };
    PriorityQueue<std::pair<int, char>, Later> queue;
    for (const auto& item : {std::pair{3, 'c'}, {1, 'a'}, {2, 'b'}, {1, 'x'}}) queue.Push(item);
    EXPECT_EQ(queue.Count(), 3u);
    for (const char expected : {'a', 'b', 'c'}) {
        EXPECT_EQ(queue.Top()->second, expected);
        EXPECT_EQ(queue.Pop()->second, expected);
    }
    EXPECT_EQ(queue.Top(), nullptr);
    EXPECT_FALSE(queue.Pop());
}
