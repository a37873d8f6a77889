// Tests the mastery tree with the game's table. A node's id consists of branch, row and column.
#include "items/ship_mastery_data.h"

#include <gtest/gtest.h>

#include "config/force_init_tables.h"
#include "config/mastery_info_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"

namespace {

using enum MasteryItemState;
using Numbers = std::vector<int>;

struct MasteryTree : testing::Test {
    MasteryTree() {
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        OpenGameDatabase();
        SystemConfig::Initialize();
        ForceInitTables(true);
    }
    ~MasteryTree() override { DestroySingletons(); }

    static ShipMasteryData TreeOf(const Numbers& unlocked, int rank = 6, const Numbers& scrolls = {99, 99, 99}) {
        const auto info = std::make_shared<protocol::ShipInfo>();
        info->set_cfg_id(101);
        info->set_rank(rank);
        info->set_lv(1);
        for (const int id : unlocked) info->add_natures(id);
        for (const int count : scrolls) info->add_nature_scrolls()->set_left_cnt(count);
        ShipMasteryData tree;
        tree.SetMasteryData(std::make_shared<ShipItemData>(info), false);
        return tree;
    }
};

}  // namespace

TEST_F(MasteryTree, BranchesRowsRankAndScrollsDecideWhatCanBeTaken) {
    const struct {
        const char* what;
        ShipMasteryData tree;
        int node;
        MasteryItemState state;
    } cases[] = {
        {"one branch closes none", TreeOf({112, 121}), 312, UnlockEnable},
        {"two close the third", TreeOf({112, 212}), 312, Disable},
        {"one of the first row in a branch", TreeOf({112}), 113, Disable},
        {"two of a row in a branch", TreeOf({112, 121, 122}), 123, Disable},
        {"the row's third is of the other branch", TreeOf({112, 121, 122, 212}), 222, UnlockEnable},
        {"three fill a row", TreeOf({112, 121, 122, 212, 222}), 223, Disable},
        {"one fills the last row", TreeOf({151, 251, 161}), 261, Disable},
        {"it hangs from nothing", TreeOf({112}), 124, Locked},
        {"it hangs from its neighbour", TreeOf({112, 123}), 124, UnlockEnable},
        {"below the rank", TreeOf({131}, 3), 141, Locked},
        {"just enough scrolls", TreeOf({121}, 3, {0, 10, 0}), 131, UnlockEnable},
        {"one too few of its kind", TreeOf({121}, 3, {99, 9, 99}), 131, UnlockDisable},
        {"a ship without a record", TreeOf({}, 1, {}), 112, UnlockDisable},
        {"a mastery that is gone counts for nothing", TreeOf({777, 112}), 212, UnlockEnable},
    };
    for (const auto& c : cases) EXPECT_EQ(c.tree.GetItemData(c.node)->ItemState, c.state) << c.what;
}

TEST_F(MasteryTree, LinesLeadDownOrToTheRight) {
    const ShipMasteryData tree = TreeOf({113, 122, 121, 212});
    const auto sonsOf = [&](int id) {
        Numbers ids;
        for (const mastery_info_raw* son : tree.GetItemData(id)->UnlockedSons) ids.push_back(son->id);
        return ids;
    };
    EXPECT_EQ(sonsOf(113), Numbers{122});
    EXPECT_EQ(sonsOf(121), Numbers{122});  // its parent, which is to the right
    EXPECT_EQ(sonsOf(122), Numbers{});

    Numbers offered;
    for (const auto& node : TreeOf({112, 212, 222}).GetMasteryItemsByRow(2)) offered.push_back(node.ItemId);
    EXPECT_EQ(offered, (Numbers{222, 121}));
}

TEST_F(MasteryTree, MaximumScrollsPayForExactlyFifteenNodes) {
    Numbers unlocked, scrolls(SystemConfig::ScrollMaxCountArray.begin(), SystemConfig::ScrollMaxCountArray.end());
    for (const mastery_info_raw* row : mastery_info_raw::GetDataList()) {
        const ShipMasteryData tree = TreeOf(unlocked, 6, scrolls);
        EXPECT_EQ(tree.NodesOf(static_cast<ShipMasteryType>(row->branch)).size(), 22u);
        if (tree.GetItemData(row->id)->ItemState != UnlockEnable) continue;
        const auto price = tree.GetItemData(row->id)->UnlockPriceData();
        scrolls[price->CfgId() - kFirstMasteryScroll] -= static_cast<int>(price->Amount);
        unlocked.push_back(row->id);
    }
    EXPECT_EQ(unlocked.size(), 15u);
    EXPECT_EQ(scrolls, (Numbers{0, 0, 0}));
    EXPECT_FALSE(TreeOf(unlocked).IsShowHint());
}
