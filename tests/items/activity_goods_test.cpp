/*
 * Fills a bundle's configuration with goods, daily rows, level rows and a customized slot, and
 * checks the items and progress read from it. Goods that can't become items are meant to vanish
 * without disturbing the others.
 */
#include "items/recharge_bundle.h"

#include <gtest/gtest.h>

#include "config/test_database.h"
#include "items/common_item_data.h"

namespace {

void Add(google::protobuf::RepeatedPtrField<protocol::ActivityGoodsItemRaw>* goods, int id, int count,
         int special = 0) {
    auto& each = *goods->Add();
    each.set_goods_id(id);
    each.set_goods_num(count);
    each.set_goods_special(special);
}

// Writes amount and id in list order, so 5 of item 1 and 7 of item 2 give "5x1 7x2 ".
std::string Text(const CommonItemList& items) {
    std::string text;
    for (const auto& item : items) text += std::to_string(item->Amount) + "x" + std::to_string(item->CfgId()) + " ";
    return text;
}

TEST(ActivityGoods, TheGoodsOfABundleBecomeItems) {
    OpenTestDatabase(
        "insert into item_raw (id, type, relate_id) values (1, 2, 0), (2, 2, 0), (3, 5, 99)");  // a ship without a row
    protocol::RechargeBundleShopActivityConfig config;
    Add(config.mutable_goods_in_temp_bag(), 2, 7);
    Add(config.mutable_goods(), 1, 5, 1);
    // Item 3 refers to the missing ship and 77 has no row at all, so neither appears in the
    // results.
    Add(config.mutable_goods(), 3, 1);
    Add(config.mutable_goods(), 77, 1);
    for (const int day : {1, 3}) {
        auto& row = *config.add_sacred_dailys();
        row.set_progress(day);
        Add(row.mutable_goods(), 1, day);
    }
    for (int i = 0; i < 5; ++i) config.add_sacred_levels();
    auto& slot = *config.add_customized_items();
    slot.set_customized_sort(4);
    Add(slot.mutable_goods_in_temp_bag(), 2, 1);
    Add(slot.mutable_goods(), 1, 1);

    const RechargeBundle bundle(config);
    // The ordinary goods precede those of the temporary bag, although the latter were added first.
    EXPECT_EQ(Text(bundle.Rewards), "5x1 7x2 ");
    ASSERT_EQ(bundle.GoodsItems.size(), 2);
    EXPECT_TRUE(bundle.GoodsItems[0].IsSpecial);
    EXPECT_FALSE(bundle.GoodsItems[1].IsSpecial);
    ASSERT_EQ(bundle.DailyProgressConfigs.size(), 2);
    EXPECT_EQ(bundle.DailyProgressConfigs[1].Progress, 3);
    EXPECT_EQ(Text(bundle.DailyProgressConfigs[1].Rewards), "3x1 ");
    EXPECT_EQ(bundle.LevelProgressConfigs.size(), 5);
    EXPECT_EQ(bundle.PersonBundlesConfigs.at(0).Sort, 4);
    EXPECT_EQ(Text(bundle.PersonBundlesConfigs.at(0).Rewards), "1x1 1x2 ");

    // The daily rows decide as long as there are some, here with day 3. Without them the result is
    // 5, the number of level rows.
    EXPECT_EQ(MaxProgress(config), 3);
    config.clear_sacred_dailys();
    EXPECT_EQ(MaxProgress(config), 5);
}

}  // namespace
