// Functions of the ship tables.
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "config/attribute_raw.h"
#include "config/change_attributes_raw.h"
#include "config/localization_manager.h"
#include "config/mastery_info_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/ship_ascend_stat_raw.h"
#include "config/ship_blessing_attrs_raw.h"
#include "config/ship_blessing_info_raw.h"
#include "config/ship_blessing_level_raw.h"
#include "config/ship_desc_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/skill_info_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

namespace {

using enum EnumShipInfoAttr;

struct ShipTables : testing::Test {
    ShipTables() { SystemConfig::MaximumRankLevel = 3; }
    ~ShipTables() override { DestroySingletons(); }
};

TEST_F(ShipTables, AttributesAreListedForEachView) {
    const auto open = [](const char* rows) {
        OpenTestDatabase(std::string("insert into attribute_raw (id, attr_name, not_exist_in_table, show_type, "
                                     "upgrade_in_function, \"order\","
                                     " crewinfo_show, attr_power) values ") +
                         rows);
        attribute_raw::ForceInit();
        attribute_raw::ForceInit();
    };
    open("(1000, 'hp', 0, 0, 1, 3, 1, 0.5), (1001, 'attack', 0, 1, 1, 1, 0, 2), (1050, '', 1, 1, 1, 3, 1, 9)");
    const auto row = [](int id) { return attribute_raw::GetData(id); };
    EXPECT_EQ(attribute_raw::GetBasicAttrRawList(), (std::vector{row(1000), row(1001)}));
    EXPECT_EQ(attribute_raw::GetShowInShipViewAttrRawList(), (std::vector{row(1000), row(1050)}));
    EXPECT_EQ(attribute_raw::GetShowInUpgradeViewAttrRawList(), (std::vector{row(1001), row(1000), row(1050)}));
    EXPECT_EQ(attribute_raw::GetBasicAttrShowType(ATTACK), 1);
    EXPECT_EQ(attribute_raw::GetBasicAttrShowType(DEFENSE), 0);
    EXPECT_EQ(attribute_raw::GetBasicAttrShowType(DMG_DD_MODIFIER), 0);
    EXPECT_EQ(attribute_raw::sAttrPowerFactor[1], 2);

    open("(1000, 'hp', 0, 0, 0, 3, 0, 7)");
    EXPECT_EQ(attribute_raw::GetBasicAttrRawList(), std::vector{row(1000)});
    EXPECT_TRUE(attribute_raw::GetShowInUpgradeViewAttrRawList().empty());
    EXPECT_EQ(attribute_raw::sAttrPowerFactor[0], 7);
    EXPECT_EQ(attribute_raw::sAttrPowerFactor[1], 0);
}

TEST_F(ShipTables, AShipKnowsItsSkillsAndAttributes) {
    OpenTestDatabase(
        "insert into attribute_raw (id, attr_name, not_exist_in_table, upgrade_in_function, \"order\") values"
        " (1000, 'hp', 0, 1, 2), (1001, 'attack', 0, 1, 1), (1003, 'speed', 0, 0, 0), (1013, 'no_such_column', 0, 1, "
        "0);"
        "insert into skill_info_raw (id) values (7), (9);"
        "insert into ship_info_raw (id, ship_icon, ship_type, hp, attack, speed, skill1, skill2, skill3, skill10, "
        "rarity) values"
        " (1, 'abc', 2, 500, 80, 12, 0, 9, 8, 7, 4)");
    attribute_raw::ForceInit();
    ship_info_raw& ship = *ship_info_raw::GetData(1);
    EXPECT_EQ(ship.GetSkills(), (std::vector{skill_info_raw::GetData(9), skill_info_raw::GetData(7)}));  // without gaps
    EXPECT_EQ(&ship.GetSkills(), &ship.GetSkills());

    EXPECT_EQ(ship.GetUpgradeAttrInfo(SPEED).GetBaseValue(), 12);
    EXPECT_EQ(ship.GetUpgradeAttrInfo(EVADE).AttributeRaw, nullptr);
    const auto growing = ship.GetUpgradeAttrInfoList();
    ASSERT_EQ(growing.size(), 2);
    EXPECT_EQ(growing[0].AttrType, ATTACK);
    EXPECT_EQ(growing[1].GetBaseValue(), 500);
    EXPECT_EQ((ShipUpgradeAttrInfo{CRIT_DMG_RES}.Url()), "Assets/InnerResources/Textures/ShipAttrIcon/crit_dmg_res");

    EXPECT_EQ(ship.IconPath(), "Assets/InnerResources/Textures/ItemIcon/5/abc");
    EXPECT_EQ(ship.ShipTypeIconPath(), "ui://LobbyRGBA/ship_type_2");
    EXPECT_TRUE(ship.GetSpecialAttributes().empty());  // there are no columns for them yet
    EXPECT_EQ(ship.GetUpgradeRankCostPackageRaw(1), nullptr);
}

TEST_F(ShipTables, AttributesGrowWithRankAndLevel) {
    struct Curves : AssetSource {
        std::optional<std::string> Read(const std::string& path) const override {
            if (path != "Assets/InnerResources/Prefab/Ships/LevelUpCurve/late.asset") return std::nullopt;
            return "ShipLevelUpCurve { LevelUpCurve = [ (0, 0), (0.5, 0), (1, 1) ] }";
        }
    };
    AddAssetTypes();
    Assets::Instance().Open(std::make_shared<Curves>());
    const std::string insert =
        "insert into ship_levelup_stat_raw (id, rank, max_level, max_level_stat_factor, levelup_curve,"
        " rankup_stat_factor, beyond_level, beyond_level_stat_factor, beyond_level_curve) values ";
    OpenTestDatabase(insert +
                     "(0, 1, 50, 9, 'late', 9, 9, 9, 'late'),"  // replaced by the next row
                     " (1, 1, 11, 2, 'late', 1.5, 4, 0.5, 'late'), (2, 3, 21, 2, 'late', 1, 4, 1, 'late'),"
                     " (3, 2, 11, 2, 'late', 1, 4, 1, 'late')");
    for (int run = 0; run < 2; ++run) {
        ship_levelup_stat_raw::ForceInit();
        const auto at = ship_levelup_stat_raw::GetLevelUpMultiplier;
        EXPECT_EQ(at(0, 5), 0);
        EXPECT_EQ(at(4, 5), 0);
        EXPECT_EQ(at(1, 1), 1);
        EXPECT_EQ(at(1, 6), 1);  // halfway: the curve hasn't started to rise
        EXPECT_EQ(at(1, 11), 2);
        EXPECT_EQ(at(1, 13), 2);  // it rises again beyond the highest level
        EXPECT_EQ(at(1, 15), 2.5);
        EXPECT_EQ(at(1, 99), 2.5);
        EXPECT_EQ(at(2, 1), 3);  // 2 for the levels times 1.5 for the rank
        EXPECT_EQ(at(3, 1), 6);
        EXPECT_EQ(ship_levelup_stat_raw::MaximumLevel, 21);
    }

    OpenTestDatabase(insert + "(1, 1, 11, 2, 'lost', 1, 4, 1, 'late'), (2, 2, 1, 2, 'late', 1, 4, 1, 'late')");
    ship_levelup_stat_raw::ForceInit();
    ExpectError("LevelUpCurve/lost.asset");
    ExpectError("levelup_curve not found! lost");
    ExpectError("Initialize level up stats failed! max_level must > 1 !");
    EXPECT_EQ(ship_levelup_stat_raw::GetLevelUpMultiplier(1, 6), 1.5);  // linear without its curve
    EXPECT_EQ(ship_levelup_stat_raw::GetLevelUpMultiplier(2, 1), 0);

    OpenTestDatabase(insert + "(1, 1, 11, 2, 'late', 1, 4, 1, 'late'), (2, 4, 11, 2, 'late', 1, 4, 1, 'late')");
    ship_levelup_stat_raw::ForceInit();
    ExpectError("Initialize level up stats failed! row 2 is for rank 4");
    EXPECT_EQ(ship_levelup_stat_raw::GetLevelUpMultiplier(1, 1), 0);
}

const std::string kChanges =
    "insert into change_attributes_raw (id, attributes_id, type, value) values"
    " (1, 1000, 0, 100), (2, 1000, 0, 50), (3, 1001, 1, 0.05), (4, 1001, 1, 0.07), (5, 1001, 0, 30),"
    " (6, 1050, 1, 0.5);";

TEST_F(ShipTables, AscensionAddsUpOverTheLevels) {
    OpenTestDatabase(kChanges +
                     "insert into ship_ascend_stat_raw (id, type, ascension, stat_1, stat_2, stat_6) values"
                     " (102, 1, 2, 2, 0, 3), (101, 1, 1, 1, 77, 0), (103, 1, 3, 6, 0, 0), (301, 3, 1, 3, 4, 0)");
    const auto get = ship_ascend_stat_raw::GetAscendAttrsAddition;
    for (int run = 0; run < 2; ++run) {
        ship_ascend_stat_raw::ForceInit();
        EXPECT_EQ(get(1, 1)->GetAttrFixedAddition(HP), 100);
        EXPECT_EQ(get(1, 2)->GetAttrFixedAddition(HP), 150);
        EXPECT_FLOAT_EQ(get(1, 2)->GetAttrPercentAddition(ATTACK), 0.05f);
        EXPECT_FLOAT_EQ(get(3, 1)->GetAttrPercentAddition(ATTACK), 0.12f);
        EXPECT_EQ(get(1, 3)->GetAttrPercentAddition(DMG_DD_MODIFIER), 0);
        EXPECT_EQ(get(1, 0), nullptr);
        EXPECT_EQ(get(2, 1), nullptr);
        EXPECT_EQ(get(1, 9), get(1, 3));
        EXPECT_EQ(get(0, 1), get(1, 1));
        EXPECT_EQ(get(9, 1), get(3, 1));
    }
    EXPECT_EQ(ship_ascend_stat_raw::GetAscendStatRaw(3, 1), ship_ascend_stat_raw::GetData(301));

    OpenTestDatabase("");
    ship_ascend_stat_raw::ForceInit();
    EXPECT_EQ(get(1, 1), nullptr);
}

TEST_F(ShipTables, BlessingsAddUpOverTheLevels) {
    OpenTestDatabase(
        kChanges +
        "insert into ship_blessing_attrs_raw (id, change_attrs) values"
        " (1, '[1,0,0,2]'), (2, '[3,0,0,4]'), (3, '[0,0,0,3]');"
        "insert into ship_blessing_level_raw (id, change_attrs) values (1201, '[1]'), (1202, '[2,3]'), (1203, '[1]')");
    const auto fixed = ship_blessing_level_raw::GetBlessingAttrFixedAddition;
    const auto percent = ship_blessing_level_raw::GetBlessingAttrPercentAddition;
    EXPECT_EQ(fixed(HP, 1203, 3), 200);
    EXPECT_EQ(fixed(HP, 1203, 6), 300);  // plus the bonus for ships of this rarity
    EXPECT_FLOAT_EQ(percent(ATTACK, 1203, 6), 0.17f);
    EXPECT_FLOAT_EQ(percent(ATTACK, 1203, 5), 0.05f);
    EXPECT_EQ(fixed(HP, 1200, 6), 0);
    EXPECT_EQ(fixed(HP, 0, 6), 0);
    EXPECT_EQ(percent(DMG_DD_MODIFIER, 1203, 6), 0);

    const auto total = ship_blessing_level_raw::GetTotalChangeAttrs(12, 2, 6);
    EXPECT_EQ(total.size(), 2);
    EXPECT_EQ(total.at(1000), 150);
    EXPECT_FLOAT_EQ(total.at(1001), 0.17f);
    EXPECT_TRUE(ship_blessing_level_raw::GetTotalChangeAttrs(0, 2, 6).empty());
    EXPECT_EQ(ship_blessing_attrs_raw::GetAvailableAttributes(), (std::vector{1000, 1001}));
}

TEST_F(ShipTables, BlessingsAreChosenByType) {
    OpenTestDatabase(
        "insert into l_ship_skills_raw (id, en) values ('shield', 'Shield');"
        "insert into ship_blessing_info_raw (id, type, enabled, rarity_limit, name) values"
        " (1, 2, 0, 5, 'shield'), (2, 1, 1, 4, ''), (3, 2, 1, 6, '')");
    LocalizationManager::Instance().Clear();
    std::unordered_set<int> enabled;
    EXPECT_EQ(ship_blessing_info_raw::GetBlessingTypeList(enabled), (std::vector{2, 1}));
    EXPECT_EQ(enabled, (std::unordered_set{1, 2}));
    EXPECT_EQ(ship_blessing_info_raw::GetBlessingInfoList(2).size(), 2);
    EXPECT_FALSE(ship_blessing_info_raw::IsAvailableRarity(3));
    EXPECT_TRUE(ship_blessing_info_raw::IsAvailableRarity(4));
    EXPECT_EQ(ship_blessing_info_raw::GetData(1)->LocalizedColoredName(), "[color=#FCB335]Shield[/color]");
}

TEST_F(ShipTables, RaidRanksFollowFromCups) {
    OpenTestDatabase(kChanges +
                     "insert into raid_rank_info_raw (id, cup_num, search_range, rank_bonuses) values"
                     " (1, 0, 5, ''), (2, 100, 9, '[3,5]'), (3, 300, 9, '[3,4,6]'), (4, 600, 1, '')");
    const auto rank = [](raid_rank_info_raw* row) { return row ? row->id : 0; };
    EXPECT_EQ(rank(raid_rank_info_raw::GetDataByCupScore(-1)), 0);
    EXPECT_EQ(rank(raid_rank_info_raw::GetDataByCupScore(299)), 2);
    EXPECT_EQ(rank(raid_rank_info_raw::GetDataByCupScore(300)), 3);
    EXPECT_EQ(rank(raid_rank_info_raw::GetDataByCupScore(5000)), 4);
    EXPECT_EQ(rank(raid_rank_info_raw::GetNextDataByCupScore(299)), 3);
    EXPECT_EQ(rank(raid_rank_info_raw::GetNextDataByCupScore(600)), 0);
    EXPECT_EQ(rank(raid_rank_info_raw::GetTopRankInfoRaw()), 3);
    EXPECT_TRUE(raid_rank_info_raw::GetData(4)->IsTopRank());
    EXPECT_FALSE(raid_rank_info_raw::GetData(3)->IsTopRank());
    EXPECT_FLOAT_EQ(raid_rank_info_raw::GetData(2)->GetAttrPercentBonus(ATTACK), 0.05f);
    EXPECT_FLOAT_EQ(raid_rank_info_raw::GetData(3)->GetAttrPercentBonus(ATTACK), 0.07f);
    EXPECT_EQ(raid_rank_info_raw::GetData(1)->GetAttrPercentBonus(ATTACK), 0);
}

TEST_F(ShipTables, MasteryNodesGiveOneBonus) {
    OpenTestDatabase(kChanges + "insert into mastery_info_raw (id, change_attribute) values (1234, 3), (2, 5), (3, 0)");
    EXPECT_FLOAT_EQ(mastery_info_raw::GetData(1234)->GetAttrPercentBonus(ATTACK), 0.05f);
    EXPECT_EQ(mastery_info_raw::GetData(1234)->GetAttrFixedBonus(ATTACK), 0);
    EXPECT_EQ(mastery_info_raw::GetData(2)->GetAttrFixedBonus(ATTACK), 30);
    EXPECT_EQ(mastery_info_raw::GetData(2)->GetAttrFixedBonus(HP), 0);
    EXPECT_EQ(mastery_info_raw::GetData(3)->GetAttrFixedBonus(HP), 0);
    EXPECT_EQ(mastery_info_raw::GetMasteryRowIndex(1234), 3);
}

TEST_F(ShipTables, TheCardOfAShipListsItsWeapons) {
    OpenTestDatabase(
        "insert into ship_desc_raw (id, ship_id, weapon1, weapon1_mount, weapon2, weapon3, weapon3_num) values"
        " (1, 70, 'gun', 3, '', 'torpedo', 4)");
    const auto weapons = ship_desc_raw::GetDataByShipCfgId(70)->GetWeaponDescList();
    ASSERT_EQ(weapons.size(), 2);
    EXPECT_EQ(weapons[0].WeaponAmount, 3);
    EXPECT_EQ(weapons[1].Weapon, "torpedo");
    EXPECT_EQ(ship_desc_raw::GetDataByShipCfgId(71), nullptr);
}

}  // namespace
