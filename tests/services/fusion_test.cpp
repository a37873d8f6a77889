// The slots of a recipe, and the available recipes. content/scripts/gacha_fusion.txt tests the page.
#include "config/fusion_info_raw.h"
#include "config/fusion_need_ships_raw.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "sandbox/data_host.h"
#include "services/gacha/fusion_data.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"

namespace {

// Recipe 1 uses the ships 202 and 305, only once; recipe 2 makes 305 from 102 and 302.
using Fusion = OwnerTest;

// Recipe 1 gets three needs here, and the one for ship 305 is itself the product of recipe 2. The
// slots of recipe 2 therefore follow directly behind that of 305, which gives the indices 0 to 4
// for 202, 305, 102, 302 and 202.
TEST_F(Fusion, ANestedFusionHasItsOwnSlots) {
    // Works on a copy, so the longer list of needs does not reach the loaded table.
    fusion_info_raw recipe = *fusion_info_raw::GetData(1);
    recipe.need_ships = {1, 2, 1};
    FusionData data;
    data.SetFusionData(recipe);
    std::vector<std::pair<int, int>> slots;
    for (const FusionDataItem& slot : data.Items())
        slots.emplace_back(slot.FusionInfoRaw->id, slot.FusionNeedShipsRaw->ship_id);
    EXPECT_EQ(slots, (decltype(slots){{1, 202}, {1, 305}, {2, 102}, {2, 302}, {1, 202}}));

    // Puts ships 10, 12, 13 and 14 into their slots and leaves index 1 empty. Recipe 2 is then
    // complete, while recipe 1 still lacks its 305.
    for (const int index : {0, 2, 3, 4}) data.GetDataItemByIndex(index)->SelectShipId = 10 + index;
    EXPECT_TRUE(data.IsAvailableFusion(2));
    EXPECT_FALSE(data.IsAvailableFusion(1));
    EXPECT_EQ(data.GetEatShips(1), (std::vector{10, 0, 14}));
    // No slot holds 11, since index 1 was skipped. Cancelling 12 also empties its slot, so recipe
    // 2 then reports 0 and 13.
    EXPECT_FALSE(data.IsTryCancelShip(11));
    EXPECT_TRUE(data.IsTryCancelShip(12));
    EXPECT_EQ(data.GetEatShips(2), (std::vector{0, 13}));
}

TEST_F(Fusion, ASlotListsUnusedShipsOfItsKindAndAcceptsDevelopedOnes) {
    const struct {
        uint32_t rank, ascension, level;
        bool fits;  // requires three stars, three ascensions and level 20
    } cases[] = {{3, 3, 20, true}, {3, 3, 19, false}, {4, 3, 1, true}, {4, 2, 40, false}, {2, 3, 20, false}};
    // Ship 99 is of another kind and must not be listed. It also takes place 0, so the ship of
    // case i gets the id i + 1, which the check below turns back with Id() - 1.
    std::vector<protocol::ShipInfo> ships{Ship(99, 202, 4, 30)};
    for (const auto& test : cases)
        ships.emplace_back(Ship(ships.size(), 102, test.rank, test.level)).set_ascension_lv(test.ascension);
    EnterWithShips(ships);

    fusion_info_raw twins = *fusion_info_raw::GetData(2);
    twins.need_ships = {3, 3};
    FusionData data;
    data.SetFusionData(twins);
    FusionDataItem &first = data.Items()[0], &second = data.Items()[1];
    // A chosen ship stays in the list of its own slot, hence five candidates there, but disappears
    // from the other slot's list, which has four.
    first.SelectShipId = 1;
    const ShipItemList candidates = data.GetOwnShips(first);
    ASSERT_EQ(candidates.size(), 5u);
    EXPECT_EQ(candidates.front()->LevelRankAttribute().Rank(), 4);
    for (const auto& ship : candidates)
        EXPECT_EQ(first.IsAvailableShip(*ship), cases[ship->Id() - 1].fits) << ship->Id();
    EXPECT_EQ(data.GetOwnShips(second).size(), 4u);
}

TEST_F(Fusion, OnlyOneTimeFusionRecipesDisappear) {
    Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    Enter();
    auto& fusions = Service<ShipFusionService>();
    const auto answer = [&](int recipe, protocol::RetCode code) {
        protocol::ShipFusionAckMsg fused;
        fused.set_ret(code);
        fused.mutable_fusion_info()->set_fusion_id(recipe);
        Tell(fused);
    };
    // Neither a failed fusion of recipe 1 nor a successful one of the repeatable recipe 2 may
    // shorten the list.
    answer(1, protocol::RcErr);
    answer(2, protocol::RcOk);
    EXPECT_EQ(fusions.GetAvailableFusionList().size(), 2u);
    EXPECT_TRUE(fusions.IsFusionNeedShip(202));

    answer(1, protocol::RcOk);
    EXPECT_EQ(fusions.GetAvailableFusionList(), (std::vector{fusion_info_raw::GetData(2)}));
    EXPECT_FALSE(fusions.IsFusionNeedShip(202));
    EXPECT_TRUE(fusions.IsFusionNeedShip(302));
}

}  // namespace
