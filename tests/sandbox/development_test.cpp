#include "base/log_watch.h"
#include "config/crews_attr_minor_raw.h"
#include "items/crew_item_data.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/item/mine.pb.h"
#include "protocol/player/great_hall.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/ships.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;
using namespace std::chrono_literals;

namespace {

// The admiral's ships: 1 is of kind 103 at its maximum level, 7 of rank 1 at its maximum, 8 and 9 are new ones of rank
// 1.
struct Development : SandboxTest {
    Development() { LogIn("admiral"); }

    ShipInfo& Ship(uint32_t id) { return sandbox::ShipOrRefuse(Player(), id); }
    int64_t SilverSpent() { return std::exchange(silver, Count(kSilver)) - Count(kSilver); }
    int64_t silver = 420'000;
};

}  // namespace

TEST_F(Development, ConsumedShipsAndLogbooksRaiseAShipsLevel) {
    ShipLvUpReqMsg request;
    request.set_id(8);
    request.add_ship_food(8);
    EXPECT_EQ(Ask<ShipLvUpAckMsg>(request).ret(), RcShipLvUpFoodId);
    request.set_ship_food(0, 9);                // 90
    request.add_item_food()->set_item_id(202);  // 750, because it has the ship's colour
    request.mutable_item_food(0)->set_cnt(1);
    EXPECT_EQ(Ask<ShipLvUpAckMsg>(request).ret(), RcOk);
    const auto changed = Await<ShipInfoChgNtfMsg>();
    EXPECT_EQ(changed.lv(), 6u);  // for 80 + 120 + 160 + 200 + 240
    EXPECT_EQ(changed.exp(), 40u);
    EXPECT_EQ(Await<ShipRemoveNtfMsg>().ship_id(0), 9u);
    EXPECT_EQ(SilverSpent(), 70);
    EXPECT_EQ(Count(202), 11);
    request.set_id(7);
    EXPECT_EQ(Ask<ShipLvUpAckMsg>(request).ret(), RcShipMaxLv);
}

TEST_F(Development, RanksAreRaisedAllOrNone) {
    ShipOnekeyRankLvUpReqMsg request;
    auto& first = *request.add_req_infos();
    first.set_id(7);
    first.add_ship_food(8);
    auto& second = *request.add_req_infos();
    second.set_id(6);
    second.add_item_food(212);
    EXPECT_EQ(Ask<ShipOnekeyRankLvUpAckMsg>(request).ret(), RcShipRankConsume);
    second.add_item_food(211);
    EXPECT_EQ(Ask<ShipOnekeyRankLvUpAckMsg>(request).ret(), RcShipRankUpItemFoodRank);
    EXPECT_EQ(Ship(7).rank(), 1u);
    second.set_item_food(1, 212);
    EXPECT_EQ(Ask<ShipOnekeyRankLvUpAckMsg>(request).ret(), RcOk);
    EXPECT_EQ(Ship(6).rank(), 3u);
    EXPECT_EQ(Ship(6).lv(), 1u);
    EXPECT_EQ(SilverSpent(), 5000);
    EXPECT_EQ(Count(212), 2);
}

TEST_F(Development, BooksRaiseSkillsUntilNoneCanGrow) {
    Give({{224, 3}});
    ShipSkillUpgradeReqMsg request;
    request.set_id(1);  // two of its skills can be upgraded, by two levels each
    for (int i = 0; i < 5; ++i) request.add_skill_books(224);
    EXPECT_EQ(Ask<ShipSkillUpgradeAckMsg>(request).ret(), RcShipMaxLv);
    request.mutable_skill_books()->RemoveLast();
    EXPECT_EQ(Ask<ShipSkillUpgradeAckMsg>(request).ret(), RcOk);
    const auto raised = Await<ShipSkillUpdateNtfMsg>();
    ASSERT_EQ(raised.skills_size(), 2);
    EXPECT_EQ(raised.skills(0).lv() + raised.skills(1).lv(), 10u);
    EXPECT_EQ(Count(224), 1);
}

TEST_F(Development, AscensionIsBoundByRankAndBlessingByAscension) {
    Give({{241, 70}, {251, 8}});
    ShipAscensionLvUpReqMsg ascend;
    ascend.set_id(1);
    ascend.set_lvup_times(4);
    EXPECT_EQ(Ask<ShipAscensionLvUpAckMsg>(ascend).ret(), RcShipAscensionLimit);
    ascend.set_lvup_times(1);
    EXPECT_EQ(Ask<ShipAscensionLvUpAckMsg>(ascend).ret(), RcOk);
    EXPECT_EQ(Count(241), 88);
    EXPECT_EQ(SilverSpent(), 6000);

    ShipBlessingReqMsg bless;
    bless.set_ship_id(1);
    bless.set_ship_blessing_lv_id(10102);
    for (const int fragments : {7, 20}) {
        bless.set_food_item_cnt(fragments);
        EXPECT_NE(Ask<ShipBlessingAckMsg>(bless).ret(), RcOk);
    }
    bless.set_food_item_cnt(10);
    EXPECT_EQ(Ask<ShipBlessingAckMsg>(bless).ship_blessing_lv_id(), 10102u);

    ShipBlessingUpgradeReqMsg upgrade;
    upgrade.set_ship_id(1);
    upgrade.add_ship_food(8);
    EXPECT_EQ(Ask<ShipBlessingUpgradeAckMsg>(upgrade).ret(), RcShipNotMatch);
    upgrade.set_ship_food(0, Give({{1103}}).ships[0].id());
    EXPECT_EQ(Ask<ShipBlessingUpgradeAckMsg>(upgrade).ship_blessing_lv_id(), 10103u);

    ShipBlessingChangeReqMsg change;
    change.set_ship_id(1);
    change.set_ship_blessing_lv_id(20106);
    EXPECT_EQ(Ask<ShipBlessingChangeAckMsg>(change).ship_blessing_lv_id(), 20103u);
    EXPECT_EQ(Count(kGold), 2450);
}

TEST_F(Development, BoundFragmentsOnlyBlessTheirOwnKind) {
    Give({{15'000'203, 5}});
    ShipBlessingReqMsg bless;
    bless.set_ship_id(1);
    bless.set_ship_blessing_lv_id(10101);
    bless.set_special_item_cnt(5);
    for (const auto& [item, code] : {std::pair(15'000'203, RcItemNotFound), {15'000'103, RcOk}}) {
        bless.set_special_item_id(item);
        EXPECT_EQ(Ask<ShipBlessingAckMsg>(bless).ret(), code);
    }
    EXPECT_EQ(Count(15'000'103), 0);
}

TEST_F(Development, MasteriesFollowTheTreeAndOnlyTheFirstResetIsFree) {
    ShipNatureUnlockReqMsg unlock;
    unlock.set_ship_id(1);
    const std::pair<int, RetCode> tries[] = {
        {777, RcConfig}, {121, RcShipCondition},      {112, RcOk}, {112, RcAlready}, {113, RcNatureRowCntMax},
        {212, RcOk},     {312, RcNatureBranchCntMax}, {121, RcOk}, {122, RcOk},      {222, RcItemNotEnough}};
    for (const auto& [node, code] : tries) {
        unlock.set_nature_id(node);
        EXPECT_EQ(Ask<ShipNatureUnlockAckMsg>(unlock).ret(), code) << node;
    }

    ShipNatureResetReqMsg reset;
    reset.set_ship_id(1);
    unlock.set_nature_id(312);
    for (const int gold : {2500, 2450}) {
        EXPECT_EQ(Ask<ShipNatureResetAckMsg>(reset).ret(), RcOk);
        EXPECT_EQ(Ask<ShipNatureResetAckMsg>(reset).ret(), RcAlready);
        EXPECT_EQ(Count(kGold), gold);
        EXPECT_EQ(Ask<ShipNatureUnlockAckMsg>(unlock).nature_scrolls(0).left_cnt(), 25);
    }

    BuyAllShipNatureScrollReqMsg buy;
    buy.set_ship_id(1);
    EXPECT_EQ(Ask<BuyAllShipNatureScrollAckMsg>(buy).add_scroll_cnt(1), 65u);
    EXPECT_EQ(Ask<BuyAllShipNatureScrollAckMsg>(buy).ret(), RcAlready);
    EXPECT_EQ(Count(kGold), 1950);
}

TEST_F(Development, ShipsAreBuiltFromFragmentsAndTheFirstShipIsChosenOnce) {
    ShipFragmentReqMsg build;
    build.set_fragment_id(1);
    EXPECT_EQ(Ask<ShipFragmentAckMsg>(build).ret(), RcItemNotEnough);
    Give({{2203, 26}});
    EXPECT_EQ(Ask<ShipFragmentAckMsg>(build).ret(), RcOk);
    EXPECT_EQ(Await<CreateShipNtfMsg>().new_ship().cfg_id(), 203u);
    EXPECT_EQ(Count(2203), 1);

    LogIn("fresh");
    SelectRookieShipReqMsg choose;
    for (const auto& [row, code] : {std::pair(23, RcShipCfg), {21, RcOk}, {20, RcAlready}}) {
        choose.set_rookie_ship_idx(row);
        EXPECT_EQ(Ask<SelectRookieShipAckMsg>(choose).ret(), code);
    }
    EXPECT_EQ(Ship(1).cfg_id(), 202u);
}

TEST_F(Development, CrewsMoveBetweenBagAndShips) {
    const uint32_t spare = Give({{111033}}).crews[0].id(), accessory = Give({{1601911}}).crews[0].id();
    const uint32_t aboard = sandbox::CrewsAboard(Player(), 1)[0].id();  // has the same post, and four stars
    const auto equip = [&](uint32_t ship, uint32_t crew) {
        EquipShipCrewReqMsg request;
        request.set_ship_id(ship);
        request.set_bag_crew_id(crew);
        return Ask<EquipShipCrewAckMsg>(request).ret();
    };
    EXPECT_EQ(equip(1, spare), RcShipSlotEquiped);
    EXPECT_EQ(equip(1, accessory), RcShipSlot);
    EXPECT_EQ(equip(5, aboard), RcCrewNotFound);
    TakeNames();
    EXPECT_EQ(equip(5, spare), RcOk);
    EXPECT_EQ(TakeNames(), "RemoveCrewNtfMsg UpdateShipCrewNtfMsg");

    ExchangeEquipShipCrewReqMsg move;
    move.set_ship_id(1);
    move.set_ship_crew_id(aboard);
    move.set_dst_ship_id(5);
    move.set_dst_ship_crew_id(spare);
    EXPECT_EQ(Ask<ExchangeEquipShipCrewAckMsg>(move).ret(), RcOk);
    EXPECT_EQ(SilverSpent(), 700);
    EXPECT_EQ(sandbox::CrewsAboard(Player(), 5).at(0).id(), aboard);

    OnekeyUnequipShipCrewReqMsg clear;
    clear.set_ship_id(1);
    EXPECT_EQ(Ask<OnekeyUnequipShipCrewAckMsg>(clear).ret(), RcOk);
    EXPECT_EQ(SilverSpent(), 5 * 400);

    CrewSellReqMsg sale;
    sale.add_ids(spare);
    sale.add_ids(spare);
    EXPECT_EQ(Ask<CrewSellAckMsg>(sale).ret(), RcCrewNotFound);
    sale.set_ids(1, accessory);
    EXPECT_EQ(Ask<CrewSellAckMsg>(sale).del_ids_size(), 2);
    EXPECT_LT(SilverSpent(), 0);
}

TEST_F(Development, EveryAttemptAtACrewsLevelIsPaidFor) {
    const uint32_t id = Give({{111011}}).crews[0].id();  // an attempt costs 50 times the level
    Do([](sandbox::Player& player) {
        for (auto& failures : *player.Assets().mutable_crews()->mutable_fail_infos()) failures.set_left_fail_times(3);
    });
    CrewLvUpFailReqMsg giveUp;
    giveUp.set_lv(1);
    giveUp.set_crew_cfg_id(11011);
    giveUp.set_fail_times(2);
    EXPECT_EQ(Ask<CrewLvUpFailAckMsg>(giveUp).fail_info().left_fail_times(), 1u);
    EXPECT_EQ(Ask<CrewLvUpFailAckMsg>(giveUp).ret(), RcNoLeftTimes);
    EXPECT_EQ(SilverSpent(), 100);
    CrewLvUpReqMsg once;
    once.set_id(id);
    EXPECT_EQ(Ask<CrewLvUpAckMsg>(once).fail_infos(0).lv(), 1u);
    EXPECT_EQ(SilverSpent(), 100);

    Do([&](sandbox::Player& player) { sandbox::Pay(player, {{kSilver, silver - 2000}}, IcsGm); });
    CrewQuickLvUpReqMsg quick;
    quick.set_id(id);
    quick.set_lv(16);
    EXPECT_EQ(Ask<CrewQuickLvUpAckMsg>(quick).fail_infos_size(), 3);  // 400 + 600 + 800; then the silver is used up
    EXPECT_EQ(Count(kSilver), 200);
    EXPECT_EQ(CrewItemData(sandbox::CrewOrRefuse(Player(), 0, id)).MinorAttrList().size(), 1u);
    EXPECT_EQ(Ask<CrewQuickLvUpAckMsg>(quick).ret(), RcCrewLvUpPrice);
}

TEST_F(Development, ExpertiseNeverGetsWorse) {
    const CrewInfo crew = sandbox::CrewsAboard(Player(), 1)[0];
    const int expertise = 6001 + 10 * crews_attr_minor_raw::GetData(crew.minor_attr_cfg_ids(0))->type;
    Give({{expertise, 32}, {expertise + 4}, {6021}});
    CrewEnchantReqMsg request;
    request.set_ship_id(1);
    request.set_crew_id(crew.id());
    for (const auto& [item, code] : {std::pair(expertise + 4, RcCrewStar), {6021, RcCrewAttrTypeMatch}}) {
        request.set_enchant_item_id(item);
        EXPECT_EQ(Ask<CrewEnchantAckMsg>(request).ret(), code);
    }
    request.set_enchant_item_id(expertise);
    float best = 0;
    for (int i = 0; i < 30; ++i) {
        const bool isBetter = Ask<CrewEnchantAckMsg>(request).is_large();
        const CrewItemData taught(Await<UpdateShipCrewNtfMsg>().ship_crew().crew());
        ASSERT_EQ(taught.EnchantAttrList().size(), 1u);
        const float value = taught.EnchantAttrList()[0].Value;
        EXPECT_TRUE(isBetter ? value > best : value == best);
        best = value;
    }
    EXPECT_EQ(SilverSpent(), 30 * 500);
    CrewEnchantSellReqMsg sale;
    sale.add_sell_items()->set_enchant_item_id(expertise);
    sale.mutable_sell_items(0)->set_enchant_item_num(2);
    EXPECT_EQ(Ask<CrewEnchantSellAckMsg>(sale).ret(), RcOk);
    EXPECT_EQ(SilverSpent(), -200);
}

TEST_F(Development, HallUpgradesAcceptMedalsByTheirValue) {
    Give({{11, 200}, {10, 200}});
    const auto upgrade = [&](int level, const sandbox::Items& medals) {
        HallUpgradeReqMsg request;
        request.mutable_upgrade_info()->set_hall_upgrade_id(1);
        request.mutable_upgrade_info()->set_hall_upgrade_lv(level);
        sandbox::Granted{.items = medals}.ListItems(*request.mutable_consume());
        return Ask<HallUpgradeAckMsg>(request).ret();
    };
    EXPECT_EQ(upgrade(2, {{10, 40}}), RcHallLv);
    EXPECT_EQ(upgrade(1, {{10, 9}}), RcHallConsume);
    EXPECT_EQ(upgrade(1, {{kSilver, 10}}), RcHallConsume);
    EXPECT_EQ(upgrade(1, {{10, 4}, {11, 3}}), RcOk);
    EXPECT_EQ(upgrade(2, {{10, 40}}), RcOk);
    EXPECT_EQ(upgrade(3, {{11, 45}}), RcOk);
    EXPECT_EQ(upgrade(4, {{10, 160}}), RcHallConsume);
    EXPECT_EQ(Count(10), 320 - 44);
    EXPECT_EQ(RestartAndLogIn().player_assets().hall_upgrade_info().hall_upgrade_info(0).hall_upgrade_lv(), 3);

    Give({{11, 1000}});  // the rank never gives more than bronze medals, so no gold ones are required
    for (const int level : {4, 5, 6, 7}) EXPECT_EQ(upgrade(level, {{11, level * level * 5}}), RcOk);
}

TEST_F(Development, RivalsEmptyTheirMinesEveryDay) {
    sandbox->PassTime(48h);
    // Two days have begun, and each time the store of 15 had 14.2 hours to fill.
    EXPECT_EQ(CountOf(*sandbox->FindPlayer("ysolde"), kGold), 200 + 2 * 15);
    EXPECT_EQ(Count(kGold), 2500);
    EXPECT_FALSE(WasLogged("refuses"));
}

TEST_F(Development, AMineWithARemovedLevelGetsTheHighestLevel) {
    Do([](sandbox::Player& player) { player.Assets().mutable_building_mine_info()->set_lv(9); });
    EXPECT_EQ(RestartAndLogIn().player_assets().building_mine_info().lv(), 6u);
}

TEST_F(Development, TheMineOnlyLosesProductionWhileItsStoreIsFull) {
    const auto collect = [&] { return Ask<BuildingMineCollectAckMsg>(BuildingMineCollectReqMsg()); };
    EXPECT_EQ(collect().ret(), RcBuildingNotFound);
    EXPECT_EQ(Ask<BuildingMineLvUpAckMsg>(BuildingMineLvUpReqMsg()).mine_info().calc_begin_time(), kFirstDate);
    EXPECT_EQ(collect().ret(), RcCollectCd);
    sandbox->PassTime(2h);  // one unit takes 3,400 seconds
    const auto first = collect();
    EXPECT_EQ(first.collect_num(), 2u);
    EXPECT_EQ(first.calc_begin_time(), kFirstDate + 6800);
    sandbox->PassTime(100h);
    EXPECT_EQ(Ask<BuildingMineLvUpAckMsg>(BuildingMineLvUpReqMsg()).mine_info().lv(), 2u);
    EXPECT_EQ(collect().collect_num(), 15u);  // the capacity of the first level
    EXPECT_EQ(Count(kGold), 2500 - 50 - 100 + 17);
}
