/*
 * Checks that a pool takes back a whole list, empties it, and hands out the last object first,
 * reset by Recycle.
 */
#include "base/object_pool.h"

#include <gtest/gtest.h>

namespace {

struct Item {
    int number = 0;
    void Recycle() { number = 0; }
};

TEST(ObjectPool, ReusesTheObjectReturnedLast) {
    ObjectPool<Item> pool;
    std::vector<std::unique_ptr<Item>> list;
    for (int i = 1; i <= 2; ++i) list.push_back(pool.Get());
    list[1]->number = 5;
    const Item* last = list[1].get();
    pool.Restore(list);
    EXPECT_TRUE(list.empty());
    EXPECT_EQ(pool.FreeCount(), 2u);
    const auto item = pool.Get();
    // The second object was returned last; its 5 must be gone.
    EXPECT_EQ(item.get(), last);
    EXPECT_EQ(item->number, 0);
}

}  // namespace
