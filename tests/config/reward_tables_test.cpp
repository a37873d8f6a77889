// Functions of the tables for rewards, conditions, skills and levels.
#include <gtest/gtest.h>

#include "config/attribute_pow_calc.h"
#include "config/localization_manager.h"
#include "config/mode_list_raw.h"
#include "config/pre_condition_raw.h"
#include "config/reward_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_rank_info_raw.h"
#include "config/skill_aura_raw.h"
#include "config/skill_uprade_consume_raw.h"
#include "config/skill_uprade_raw.h"
#include "config/system_config.h"
#include "config/temp_bag_raw.h"
#include "config/test_database.h"
#include "items/battle_ships.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "items/rewards.h"
#include "items/ship_item_data.h"

namespace {

struct RewardTables : testing::Test {
    ~RewardTables() override { DestroySingletons(); }
};

TEST_F(RewardTables, RewardsOfASetInTheirOrder) {
    OpenTestDatabase("insert into reward_raw (id, reward_id, idx) values (1, 7, 3), (2, 8, 1), (3, 7, 1), (4, 7, 2)");
    const auto ids = [](bool sort) {
        std::string ids;
        for (const reward_raw* reward : reward_raw::GetRewardList(7, sort)) ids += std::to_string(reward->id);
        return ids;
    };
    EXPECT_EQ(ids(false), "134");
    EXPECT_EQ(ids(true), "341");
    EXPECT_TRUE(reward_raw::GetRewardList(9, true).empty());
}

TEST_F(RewardTables, ModesAreOpenClosedOrForDevelopers) {
    OpenTestDatabase("insert into mode_list_raw (id, isOpen) values (1, 0), (2, 1), (3, 2), (4, 3), (5, 4)");
    EXPECT_EQ(mode_list_raw::GetOpenModes().size(), 3);
    EXPECT_EQ(mode_list_raw::GetOpenModesInEditor().size(), 4);
}

TEST_F(RewardTables, ConditionsSayWhatToDo) {
    OpenTestDatabase(
        "insert into l_common_raw (id, en) values ('LOC_PRE_CONDITION_TYPE_2', 'Reach level {0}'),"
        " ('LOC_PRE_CONDITION_TYPE_3', 'Clear {0}-{1}');"
        "insert into campaign_level_raw (id, campaign, level) values (31, 3, 8);"
        "insert into pre_condition_raw (id, type, p1) values (1, 2, 15), (2, 3, 31), (3, 3, 99), (4, 22, 1)");
    const auto text = [](int id) { return pre_condition_raw::GetData(id)->GetDescription(); };
    EXPECT_EQ(text(1), "Reach level 15");
    EXPECT_EQ(text(2), "Clear 3-8");
    EXPECT_EQ(text(3), "");
    EXPECT_EQ(text(4), "");
}

TEST_F(RewardTables, TemporaryRewardsAreListsOfItems) {
    OpenTestDatabase(
        "insert into item_raw (id, type) values (5, 2), (6, 2);"
        "insert into temp_bag_raw (id, items) values (1, '5,10, 6 ,20'), (2, '77,1'), (3, ''), (4, '5,1,'), (5, "
        "'5,x')");
    CommonItemList rewards;
    for (const int id : {0, -1, 1, 2, 3, 99}) temp_bag::GetRewardList(id, rewards);
    ASSERT_EQ(rewards.size(), 2);
    EXPECT_EQ(rewards[1]->CfgId(), 6);
    EXPECT_EQ(rewards[1]->Amount, 20);
    EXPECT_THROW(temp_bag::GetRewardList(4, rewards), std::runtime_error);
    EXPECT_THROW(temp_bag::GetRewardList(5, rewards), std::runtime_error);
}

TEST_F(RewardTables, LevelsNeedExperienceAndItems) {
    SystemConfig::MaximumRankLevel = 2;
    OpenTestDatabase(
        "insert into ship_levelup_raw (id, rank, ship_level, exp, upgrade_need_item, upgrade_need_item_num) values"
        " (1, 1, 1, 0, 2, 50), (2, 1, 2, 100, 2, 60), (3, 1, 3, 200, 2, 70), (4, 2, 1, 10, 2, 80);"
        "insert into ship_rank_info_raw (id, rankup_item_consume, rankup_item_number) values (1, 40, 3), (2, 41, 4)");
    EXPECT_EQ(ship_levelup_raw::GetData(1, 3)->GetTotalExp(), 300);
    EXPECT_EQ(ship_levelup_raw::GetData(2, 3), nullptr);
    const auto reached = [](int exp) { return ship_levelup_raw::FindMaxLevelDataInRank(1, exp); };
    EXPECT_EQ(reached(301)->ship_level, 3);
    EXPECT_EQ(reached(300)->ship_level, 2);
    EXPECT_EQ(reached(1)->ship_level, 1);
    EXPECT_EQ(reached(0), nullptr);
    EXPECT_EQ(ship_levelup::GetCostItem(nullptr)->Amount, 50);

    EXPECT_EQ(ship_rank_info_raw::GetDataByRankLevel(9)->id, 2);
    EXPECT_EQ(ship_rank_info::GetCostItem(nullptr)->CfgId(), 40);
    EXPECT_EQ(ship_rank_info::GetCostItem(nullptr)->Amount, 0);
    EXPECT_EQ(skill_uprade_consume::GetCostItem(nullptr, 3)->CfgId(), 2);
    EXPECT_EQ(skill_uprade_consume::GetCostItem(nullptr, 3)->Amount, 0);
}

TEST_F(RewardTables, ASkillUpgradeIsDescribedByItsFirstBonus) {
    OpenTestDatabase(
        "insert into l_ship_skills_raw (id, en) values ('LOC_DAMAGE_ADD', 'Damage'), ('LOC_CD_REDUCE', 'Cooldown');"
        "insert into skill_uprade_raw (id, damage_add, CD_reduce) values (1, 0.1, 1), (2, 0, 2), (3, 0, 0)");
    EXPECT_EQ(skill_uprade_raw::GetData(1)->GetDescription(), "Damage +10%");
    EXPECT_EQ(skill_uprade_raw::GetData(2)->GetDescription(), "Cooldown -2");
    EXPECT_EQ(skill_uprade_raw::GetData(3)->GetDescription(), " ");
}

TEST_F(RewardTables, AurasWorkInTheirSlotsAndModes) {
    OpenTestDatabase(
        "insert into skill_aura_raw (id, aura_type, mode_limit, mode_sub_type) values"
        " (1, 0, '', 0), (2, 1, '', 0), (3, 2, '', 0), (4, 1, '[2]', 0), (5, 1, '[7]', 2)");
    const auto works = [](int aura, int slot, int mode, bool limitTime = false) {
        return skill_aura_raw::GetData(aura)->IsAuraAvailable(slot, mode, limitTime);
    };
    EXPECT_TRUE(works(1, 0, 7));
    EXPECT_FALSE(works(1, 2, 7));  // only for the flagship
    EXPECT_TRUE(works(2, 2, 7));
    EXPECT_FALSE(works(3, 0, 7));
    EXPECT_TRUE(works(4, 0, 2));
    EXPECT_FALSE(works(4, 0, 7));
    EXPECT_FALSE(works(4, 0, 2, true));
    EXPECT_TRUE(works(5, 0, 2, true));
    EXPECT_TRUE(works(2, 0, 2, true));
}

TEST_F(RewardTables, AurasRaiseAttributes) {
    OpenTestDatabase(
        "insert into change_attributes_raw (id, attributes_id, type, value) values (1, 1001, 1, 0.2), (2, 1001, 0, 5), "
        "(3, 1001, 0, -9);"
        "insert into ship_info_raw (id, nation, ship_type) values (1, 1, 2), (2, 2, 2), (3, 3, 1);"
        "insert into skill_aura_raw (id, ship_type_limit, arua_effect, stat_type, nation_multi) values"
        " (1, '[2]', '[1]', 0, ''), (2, '', '[1,2,3]', 1, ''), (3, '', '[2]', 0, '[1,3]'), (4, '', '[2]', 0, '[0,1]')");
    std::vector<ship_info_raw*> fleet;
    for (const int id : {1, 2, 3, 3}) fleet.push_back(ship_info_raw::GetData(id));
    const auto gain = [&](int aura, int ship, const std::vector<ship_info_raw*>* ships = nullptr) {
        return skill_aura_raw::GetData(aura)->GetAdditionalAttr(EnumShipInfoAttr::ATTACK, ship_info_raw::GetData(ship),
                                                                100, 150, ships);
    };
    EXPECT_FLOAT_EQ(gain(1, 1), 20);
    EXPECT_EQ(gain(1, 3), 0);  // not for this class
    EXPECT_EQ(gain(1, 99), 0);
    EXPECT_FLOAT_EQ(gain(2, 1), 35);  // 30 and 5; negative changes are ignored
    EXPECT_EQ(gain(3, 1), 5);
    EXPECT_EQ(gain(3, 1, &fleet), 15);
    EXPECT_EQ(gain(4, 1, &fleet), 5);
    fleet = {ship_info_raw::GetData(2)};
    EXPECT_EQ(gain(3, 1, &fleet), 0);
}

TEST_F(RewardTables, AurasForABattleComeFromTheTeamsShips) {
    OpenTestDatabase(
        "insert into skill_aura_raw (id, aura_type) values (50, 0), (51, 1);"
        "insert into skill_info_raw (id, type, aura_id, ascend_lv) values (1, 2, 50, 0), (2, 2, 51, 0), (3, 2, 51, 4), "
        "(4, 0, 0, 0);"
        "insert into ship_info_raw (id, skill1, skill2, skill3, skill4) values (1, 1, 2, 3, 4);"
        "insert into ship_rank_info_raw (id, level_limit) values (1, 10);"
        "insert into item_raw (id, type, relate_id) values (9, 5, 1)");
    const auto ship = std::make_shared<ShipItemData>(0, ShipDevelopment{.rank = 1}, ship_info_raw::GetData(1),
                                                     item_raw::GetData(9), false, false);
    std::string auras;
    for (const skill_aura_raw* aura : CollectAuraListForBattle({ship, nullptr, ship}, 7))
        auras += std::to_string(aura->id) + " ";
    EXPECT_EQ(auras, "50 51 51 ");  // the first only works for the flagship; one requires ascension
}

TEST_F(RewardTables, PowerIsTheSumOfWeightedAttributes) {
    attribute_pow_calc power(3);
    power.SetAttrValue(0, 100, 0.5f);
    power.SetAttrValue(2, 10, 2);
    power.SetAttrValue(2, 20, 2);
    for (const int outside : {-1, 3}) {
        power.SetAttrValue(outside, 7, 7);
        EXPECT_EQ(power.GetAttrValue(outside), 0);
    }
    EXPECT_EQ(power.GetTotalPowerValue(), 90);
    EXPECT_EQ(power.GetAttrValue(EnumShipInfoAttr::DEFENSE), 20);
    power.Clear();
    EXPECT_EQ(power.GetTotalPowerValue(), 0);
    EXPECT_EQ(power.GetAttrValue(0), 0);
}

}  // namespace
