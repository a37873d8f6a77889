// Enemies, levels and limitations.
#include "base/singleton.h"
#include "config/amounts.h"
#include "config/battle_effect_raw.h"
#include "config/battle_level_ship_limitation_raw.h"
#include "config/battle_npc_raw.h"
#include "config/buff_info_raw.h"
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/fleet_boss_reward_raw.h"
#include "config/held_fleet_boss_award.h"
#include "config/ship_info_raw.h"
#include "config/test_database.h"
#include "items/battle_ships.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "items/rewards.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_team.pb.h"

namespace {

TEST(BattleNpc, AreFoundByTheirLevelAndMode) {
    OpenTestDatabase(
        R"(insert into battle_npc_raw (id, battle_level_id, battle_mode, round_index, drop_1_id, drop_1_count, drop_3_id, drop_3_count)
        values (1, 5, 7, 1, 100, 2, 100, 3), (2, 5, 7, 3, 100, 1, 0, 9), (3, 5, 7, 3, 200, 0, 0, 0), (4, 5, 7, 2, 0, 0, 0, 0),
               (5, 5, 10, 0, 0, 0, 0, 0), (6, 5, 10, -1, 0, 0, 0, 0), (7, 5, 12, 1, 0, 0, 0, 0))");
    for (int run = 0; run < 2; ++run) {
        battle_npc_raw::ForceInit();
        EXPECT_EQ(Ids(*battle_npc_raw::GetNPCListByLevelId(5, protocol::BattleModeCampaign)),
                  (std::vector{1, 2, 3, 4}));
        EXPECT_EQ(Ids(battle_npc_raw::GetLastRoundNPCs(5, protocol::BattleModeCampaign)), (std::vector{2, 3}));
        EXPECT_EQ(Ids(battle_npc_raw::GetLastRoundNPCs(5, protocol::BattleModeDoomTower)), std::vector{5});
        EXPECT_EQ(battle_npc_raw::GetNPCListByLevelId(5, protocol::BattleModeFleetBattle), nullptr);
        EXPECT_TRUE(battle_npc_raw::GetLastRoundNPCs(6, protocol::BattleModeCampaign).empty());
        EXPECT_EQ(Amounts(GetDropResList(5, protocol::BattleModeCampaign)), (AmountList{{100, 6}, {200, 0}}));
        EXPECT_EQ(Amounts(GetDropResList(*battle_npc_raw::GetData(1))), (AmountList{{100, 2}, {100, 3}}));
    }
    OpenTestDatabase("insert into battle_npc_raw (id, battle_level_id, battle_mode) values (8, 6, 7)");
    battle_npc_raw::ForceInit();
    EXPECT_EQ(battle_npc_raw::GetNPCListByLevelId(5, protocol::BattleModeCampaign), nullptr);
    EXPECT_EQ(Ids(*battle_npc_raw::GetNPCListByLevelId(6, protocol::BattleModeCampaign)), std::vector{8});
}

TEST(CampaignLevel, FollowEachOtherWithinTheirDifficulty) {
    OpenTestDatabase(
        R"(insert into campaign_level_raw (id, campaign, hard, level, energy_type, energy_cost, show_enemy) values
        (1, 2, 1, 2, 0, 0, ''), (2, 2, 1, 1, 50, 6, '[101,999,102]'), (3, 3, 2, 1, 0, 0, ''), (4, 3, 1, 1, 0, 0, '');
        insert into battle_npc_raw (id, ship, ship_lv) values (101, 7, 20), (102, 8, 30);
        insert into ship_info_raw (id) values (7), (8);
        insert into item_raw (id, type, relate_id) values (70, 5, 7), (80, 5, 8))");
    const auto next = [](int id) {
        const campaign_level_raw* level = campaign_level_raw::GetData(id)->GetNextLevelRaw();
        return level ? level->id : 0;
    };
    EXPECT_EQ(Ids(campaign_level_raw::GetLevels(2, 1)), (std::vector{1, 2}));
    EXPECT_EQ(next(2), 1);
    EXPECT_EQ(next(1), 4);
    EXPECT_EQ(next(4), 0);
    campaign_level_raw& level = *campaign_level_raw::GetData(2);
    EXPECT_EQ(Amounts(std::vector{NeedRes(level)}), (AmountList{{50, 6}}));
    ASSERT_EQ(ShowEnemyShips(level).size(), 2u);  // npc 999 does not exist
    EXPECT_EQ(ShowEnemyShips(level)[1]->ShipCfgId(), 8);
    DestroySingletons();
}

TEST(CampaignInfo, ShowsItemsOfItsDifficulty) {
    OpenTestDatabase(
        R"(insert into campaign_info_raw (id, show_item, show_item_count, show_item3, show_item3_count, rewards_show)
        values (1, 7, 2, 7, 5, '[7,0]'); insert into item_raw (id, type) values (7, 2))");
    campaign_info_raw& chapter = *campaign_info_raw::GetData(1);
    EXPECT_EQ(GetFirstShowItem(chapter, 3)->Amount, 5);
    for (const int hard : {0, 2, 5}) EXPECT_EQ(GetFirstShowItem(chapter, hard), nullptr);
    EXPECT_EQ(Amounts(RewardShow(chapter)), (AmountList{{7, 1}, {0, 0}}));
}

TEST(DoomtowerLevel, NumbersLevelsByRotationAndDifficulty) {
    OpenTestDatabase("insert into doomtower_level_raw (id, level_type) values (10, 3), (11, 1), (132, 1), (133, 2)");
    EXPECT_EQ(doomtower_level_raw::GetDoomTowerLevelId(1, 1, 1), 1);
    EXPECT_EQ(doomtower_level_raw::GetDoomTowerLevelId(3, 2, 5), 737);
    EXPECT_EQ(doomtower_level_raw::GetDoomTowerLevelIndex(3, 2, 737), 5);
    EXPECT_EQ(doomtower_level_raw::GetDoomTowerLevelIndex(3, 2, -7), 0);
    EXPECT_EQ(doomtower_level_raw::GetData(10)->GetNextLevelRaw(), nullptr);  // a special level
    EXPECT_EQ(doomtower_level_raw::GetData(132)->GetNextLevelRaw()->id, 133);
    EXPECT_EQ(doomtower_level_raw::GetData(133)->GetNextLevelRaw(), nullptr);
}

TEST(ShipLimitation, AdmitsOnlyShipsThatMatchEveryList) {
    OpenTestDatabase(
        R"(insert into ship_info_raw (id, nation, ship_type, rarity, color_type, tag) values (1, 3, 2, 4, 1, 5);
        insert into item_raw (id, type, relate_id) values (10, 5, 1);
        insert into battle_level_ship_limitation_raw (id, nation, ship_type, rarity, color, tag) values
        (1, '', '', '', '', ''), (2, '[1,3]', '[2]', '[4]', '[1]', '[5]'), (3, '[1]', '', '', '', ''), (4, '', '[1]', '', '', ''),
        (5, '', '', '[1]', '', ''), (6, '', '', '', '[2]', ''), (7, '[3]', '', '', '', '[4]'))");
    const ShipItemData ship(ship_info_raw::GetData(1), false);
    std::vector<int> admitted;
    for (const auto* limitation : battle_level_ship_limitation_raw::GetDataList())
        if (IsShipAvailable(*limitation, ship)) admitted.push_back(limitation->id);
    EXPECT_EQ(admitted, (std::vector{1, 2}));
    EXPECT_TRUE(IsShipAvailable(battle_level_ship_limitation_raw(3), ship));
    EXPECT_FALSE(IsShipAvailable(battle_level_ship_limitation_raw(2), ship));
    DestroySingletons();
}

TEST(BattleEffect, IsForShipsOfItsSideAndKind) {
    OpenTestDatabase(R"(insert into ship_info_raw (id, nation, ship_type, color_type) values (1, 3, 2, 1);
        insert into battle_effect_raw (id, effect_target, target_ship_nation, target_ship_type, target_ship_color) values
        (1, 0, '', '', ''), (2, 1, '[1,3]', '[2]', '[1]'), (3, 2, '', '', ''), (4, 0, '[1]', '', ''), (5, 0, '', '[1]', ''), (6, 0, '', '', '[2]'))");
    const auto effects = [](bool isOfPlayer) {
        return Ids(battle_effect_raw::GetDataListIf(
            [&](const auto& effect) { return effect.IsAvailableOnShip(*ship_info_raw::GetData(1), isOfPlayer); }));
    };
    EXPECT_EQ(effects(true), (std::vector{1, 2}));
    EXPECT_EQ(effects(false), (std::vector{1, 3}));
}

TEST(BuffInfo, GivesItsTagsAsMasks) {
    OpenTestDatabase("insert into buff_info_raw (id, tag, anti_tag) values (1, '[1,4]', null), (2, null, '[1,59]')");
    EXPECT_EQ(buff_info_raw::GetData(1)->StateTagMask(), 0x12u);
    EXPECT_TRUE(buff_info_raw::GetData(1)->ContainsStateTag(StateTagType::Buff));
    EXPECT_EQ(buff_info_raw::GetData(2)->StateTagMask(), 0u);
    EXPECT_EQ(buff_info_raw::GetData(2)->AntiStateTagMask(), uint64_t{1} << 59 | 2);
    EXPECT_FALSE(buff_info_raw::GetData(2)->ContainsStateTag(StateTagType::Buff));
}

TEST(FleetBoss, StartsEachDifficultyLockedWithFullHp) {
    OpenTestDatabase(
        "insert into fleet_boss_raw (id, boss_id, boss_hp) values (1, '[11,12]', 5000), (2, '[13]', 9000)");
    fleet_boss_raw::ForceInit();
    fleet_boss_raw::ForceInit();
    ASSERT_EQ(fleet_boss_raw::sFleetBossRawForAllDifficulties.size(), 2u);
    const FleetBossDifficultyData& first = fleet_boss_raw::sFleetBossRawForAllDifficulties[0];
    EXPECT_EQ(first.Difficulty(), 1);
    EXPECT_EQ(first.CurrentHp, 5000);
    EXPECT_EQ(first.CurrentBossShipNpcId, 11);
    EXPECT_TRUE(first.IsLocked);
}

TEST(FleetBossReward, BelongsToADifficultyAndARangeOfDamage) {
    OpenTestDatabase(R"(insert into fleet_boss_reward_raw (id, difficulty, damage_min, damage_max) values
        (1, 1, 0, 1000), (2, 1, 1001, 5000), (3, 2, 100, 0), (4, 4, 0, 0), (5, 3, 0, 0), (6, 2, 0, 0), (7, 0, 0, 0))");
    fleet_boss_reward_raw::ForceInit();
    fleet_boss_reward_raw::ForceInit();
    EXPECT_EQ(Ids(*fleet_boss_reward_raw::GetFleetBossRewardList(2)), (std::vector{3, 6}));
    EXPECT_EQ(Ids(*fleet_boss_reward_raw::GetFleetBossRewardList(3)), std::vector{5});
    for (const int difficulty : {0, 4}) EXPECT_EQ(fleet_boss_reward_raw::GetFleetBossRewardList(difficulty), nullptr);

    const auto box = [](int difficulty, uint64_t damage) {
        const auto* row = fleet_boss_reward_raw::GetFleetBossRewardInfo(difficulty, damage);
        return row ? row->id : 0;
    };
    EXPECT_EQ(box(1, 1000), 1);
    EXPECT_EQ(box(1, 5000), 2);
    EXPECT_EQ(box(1, 5001), 0);
    EXPECT_EQ(box(2, 1'000'000'000'000), 3);
    EXPECT_EQ(box(2, 99), 6);

    std::vector<HeldFleetBossAward> awards(2);
    awards[0].record.set_dmg(50);
    awards[1].record.set_dmg(1001);
    EXPECT_TRUE(fleet_boss_reward_raw::CanClaim(*fleet_boss_reward_raw::GetData(2), awards));
    awards.pop_back();
    EXPECT_FALSE(fleet_boss_reward_raw::CanClaim(*fleet_boss_reward_raw::GetData(2), awards));
}

}  // namespace
