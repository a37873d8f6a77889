// Items, packages and pools.
#include "base/log_watch.h"
#include "config/amounts.h"
#include "config/item_package_raw.h"
#include "config/item_pool_raw.h"
#include "config/item_raw.h"
#include "config/item_refill_raw.h"
#include "config/test_database.h"
#include "framework/assets/versions.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"

namespace {

struct Items : testing::Test {
    ~Items() override { DestroySingletons(); }
};

TEST_F(Items, AreFoundByTypeAndRelatedObject) {
    OpenTestDatabase(
        "insert into item_raw (id, type, subtype, relate_id) values (1, 1, 6, 0), (2, 1, 6, 0), (3, 5, 7, 99), (4, 5, "
        "0, 99), (5, 17, 0, 99)");
    EXPECT_EQ(item_raw::GetUniqueItem(protocol::ItemSubSilver), nullptr);  // null, because there are two
    EXPECT_EQ(item_raw::GetUniqueItem(protocol::ItemSubMulitBattle)->id, 3);
    EXPECT_EQ(item_raw::GetShipItem(99)->id, 3);
    EXPECT_EQ(item_raw::GetAvatarItem(99)->id, 5);

    ExpectError("Item_raw itemType=19, relate=99 not found.");
    EXPECT_EQ(item_raw::GetRelateItem(protocol::ITEM_TYPE_Crew, 99), nullptr);

    OpenTestDatabase("insert into item_raw (id, subtype) values (8, 6)");
    EXPECT_EQ(item_raw::GetUniqueItem(protocol::ItemSubSilver)->id, 8);
}

TEST_F(Items, HaveIconsInBundlesOrOnTheDataHost) {
    OpenTestDatabase("insert into item_raw (id, type, icon) values (1, 27, 'k1'), (2, 2, 'oil')");
    EXPECT_EQ(item_raw::GetData(1)->IconPath(), "Assets/InnerResources/Textures/ItemIcon/27/k1");
    EXPECT_EQ(item_raw::GetData(1)->SmallIconPath(), "Assets/InnerResources/Textures/ItemIcon/27/k1_s");
    Versions::Instance().ImagesURL = "https://images/";
    EXPECT_EQ(item_raw::GetData(1)->IconPath(), "https://images/ItemIcon/27/k1.webp");
    EXPECT_EQ(item_raw::GetData(1)->SmallIconPath(), "https://images/ItemIcon/27/k1_s.webp");
    EXPECT_EQ(item_raw::GetData(1)->IconPathAddD(), "Assets/InnerResources/Textures/ItemIcon/27/k1_d");
    EXPECT_EQ(item_raw::GetData(2)->IconPath(), "Assets/InnerResources/Textures/ItemIcon/2/oil");
}

TEST_F(Items, PackagesAndPoolsListTheirItems) {
    OpenTestDatabase(R"(insert into item_raw (id, type, relate_id) values
        (1001, 10, 0), (1002, 2, 0), (1003, 10, 0), (1, 6, 51), (2, 7, 60), (3, 7, 61);
        insert into item_package_raw (id, item1_id, item1_num, item2_id, item2_num, item3_id, item3_num, item10_id, item10_num) values
        (50, 0, 5, 1001, 0, 1002, 3, 1003, 2), (51, 1003, 7, 0, 0, 0, 0, 0, 0), (52, 1, 9, 2, 9, 3, 4, 777, 1);
        insert into item_pool_raw (id, Pool_id, item_id, item_num) values
        (1, 60, 1001, 1), (2, 61, 777, 1), (3, 60, 1002, 2), (4, 62, 1, 5), (5, 62, 2, 5), (6, 62, 3, 5))");
    const auto* package = item_package_raw::GetData(50);
    EXPECT_EQ(Amounts(GetPackageCommonItemDataList(*package, 2)), (AmountList{{1002, 6}, {1003, 4}}));
    EXPECT_EQ(Amounts(GetPackageCommonItemDataList(*package, 1002, 2)), (AmountList{{1003, 4}}));
    EXPECT_EQ(Amounts(GetNeedResourceItemList(*package, 1)), (AmountList{{1002, 3}}));
    EXPECT_EQ(Amounts(GetNeedConsumeItemList(*package, 1)), (AmountList{{1003, 2}}));

    InitItemsPool();
    InitItemsPool();
    EXPECT_EQ(Amounts(*GetItemPoolCommonItems(60)), (AmountList{{1001, 1}, {1002, 2}}));
    EXPECT_TRUE(GetItemPoolCommonItems(61)->empty());
    EXPECT_EQ(GetItemPoolCommonItems(63), nullptr);

    const auto collect = [](int id) {
        CommonItemList items;
        CollectCommonItemsFromPackage(item_package_raw::GetData(id), items);
        return Amounts(items);
    };
    EXPECT_EQ(collect(50), (AmountList{{1001, 0}, {1002, 3}, {1003, 2}}));
    EXPECT_EQ(collect(52), (AmountList{{1003, 7}, {1001, 1}, {1002, 2}, {3, 4}}));  // an empty pool is added as an item
    EXPECT_TRUE(collect(53).empty());

    CommonItemList fromPool;
    for (const item_pool_raw* row : item_pool_raw::GetItemPoolItems(62)) CollectCommonItemsFromPool(row, fromPool);
    EXPECT_EQ(Amounts(fromPool), (AmountList{{1003, 7}, {1001, 1}, {1002, 2}}));
}

TEST_F(Items, RefillWithTime) {
    struct Case {
        int timeType, time, type, count;
        int64_t limit, lastRefill, amount;  // the last refill in milliseconds before now
    };
    const Case cases[] = {
        {0, 600, 0, 5, 100, 1'500'000, 10},
        {0, 600, 0, 5, 100, 500'000, 0},
        {0, 600, 0, 5, 7, 1'500'000, 7},
        {0, 0, 0, 5, 100, 1'500'000, 0},
        {0, 600, 1, 5, 100, 700'000, 100},
        {0, 600, 2, 5, 100, 700'000, 0},
        {0, 2'592'000, 0, 5, 100, 2'592'001'000, 5},  // 30 days
        {1, 0, 1, 0, 9, 86'300'000, 0},
        {1, 0, 1, 0, 9, 86'400'001, 9},
        {2, 600, 0, 5, 100, 1'500'000, 0},
    };
    for (const Case& each : cases) {
        item_refill_raw rule;
        rule.refill_time_type = each.timeType;
        rule.refill_time = each.time;
        rule.refill_type = each.type;
        rule.refill_item_count = each.count;
        const int64_t now = TimeManager::Instance().ServerMillisecondUtcTimestamp();
        EXPECT_EQ(rule.CalculateRefillAmount(each.limit, now - each.lastRefill), each.amount) << &each - cases;
    }
    item_refill_raw daily;
    daily.refill_time_type = daily.refill_type = 1;
    daily.refill_time = 86'400;
    EXPECT_EQ(daily.CalculateRefillAmount(9, 0), 0);  // the refill time hasn't been reached yet
    daily.refill_time = -1;
    EXPECT_EQ(daily.CalculateRefillAmount(9, 0), 9);
}

}  // namespace
