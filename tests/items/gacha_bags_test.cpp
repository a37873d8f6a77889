/*
 * Checks that the items lead to the bags 0 to 6 and that an unlisted item throws.
 */
#include "items/gacha_bags.h"

#include <gtest/gtest.h>

#include <set>

TEST(GachaBags, HaveAnItemOfTheirOwnEach) {
    std::set<int> bags;
    for (const auto& [item, bag] : GlobalDefine::GACHA_ITEM_TO_BAG_ID_MAP) bags.insert(bag);
    EXPECT_EQ(bags, (std::set{0, 1, 2, 3, 4, 5, 6}));
    EXPECT_THROW(GlobalDefine::GACHA_ITEM_TO_BAG_ID_MAP.at(protocol::ItemSubNone), std::out_of_range);
}
