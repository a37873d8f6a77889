/*
 * Creates items, ships and crews from small test databases and checks how they are merged, gain
 * levels and change attributes. Each fixture fills just the tables its tests need, and the
 * expected numbers follow from those rows. A ship or crew combines its own state, such as level,
 * experience and ascension, with the rows its id leads to. Rows refer to each other by id, so a
 * changed row can affect several tests.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "base/singleton.h"
#include "config/crew_enchant_info_raw.h"
#include "config/ship_ascend_stat_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/skill_info_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship.pb.h"

namespace {

// Destroying the singletons lets the next test open a database of its own.
struct Items : testing::Test {
    ~Items() override { DestroySingletons(); }
};

// Adds the suffix to the table's name: "ship_info" with the row (7, 'gull') becomes an insert into
// ship_info_raw. Several statements can be joined with +.
std::string Columns(const char* table, const char* columns, const char* rows) {
    return fmt::format("insert into {}_raw ({}) values {};", table, columns, rows);
}

// Keeps the order of the list, so comparisons also check where an item ends up.
std::vector<std::pair<int, int64_t>> Amounts(const CommonItemList& items) {
    std::vector<std::pair<int, int64_t>> amounts;
    for (const auto& item : items) amounts.emplace_back(item->CfgId(), item->Amount);
    return amounts;
}

TEST_F(Items, ItemsAreCreatedByTypeAndCanBeMerged) {
    OpenTestDatabase(
        Columns("item", "id, type, subtype, relate_id, p1, rarity", R"((1, 2, 0, 0, 0, 3), (2, 5, 0, 7, 0, 1),
        (3, 5, 0, 99, 0, 1), (4, 19, 0, 99, 0, 1), (5, 48, 813, 0, 7, 1), (6, 48, 814, 0, 7, 1), (7, 43, 0, 1, 0, 1), (8, 43, 0, 2, 0, 1))") +
        Columns("ship_info", "id, ship_icon", "(7, 'gull')") +
        Columns("crew_enchant_generation", "id, type", "(1, '[3]'), (2, '[3,4]')"));
    const auto create = [](int id) { return CommonItemData::CreateCommonItemData(id, 2); };
    // Items 3 and 4 refer to id 99, which has no row, and 77 isn't an item. Creation then returns
    // null.
    for (const int missing : {3, 4, 77}) EXPECT_EQ(create(missing), nullptr) << missing;
    EXPECT_TRUE(dynamic_cast<ShipItemData*>(create(2).get()));
    EXPECT_EQ(create(2)->Amount, 2);
    EXPECT_FALSE(create(2)->CanStack());
    EXPECT_FALSE(dynamic_cast<FragmentBlessingItemData*>(create(5).get()));
    // Subtype 814 shows the icon of the ship named in p1, here 7.
    EXPECT_TRUE(create(6)->IconPath().ends_with("gull"));
    // Row 1 allows a single type, 3, which selects its picture. Row 2 allows two types, so item 8
    // shows the common one.
    EXPECT_TRUE(create(7)->IconPath().ends_with("42/3"));
    EXPECT_TRUE(create(8)->IconPath().ends_with("42/common"));

    const UniversalItemData unread(1, 5);
    // The row is read only when CanStack needs it, so the rarity is 0 before that call and 3 after
    // it. The order of these three checks matters.
    EXPECT_EQ(unread.Rarity(), 0);
    EXPECT_TRUE(unread.CanStack());
    EXPECT_EQ(unread.Rarity(), 3);
    EXPECT_EQ(UniversalItemData(1, 12345).GetAmountImageText(30, 20),
              "<img src='Assets/InnerResources/Textures/ItemIcon/2/_s' width='30' height='20'/>12,345");
    EXPECT_TRUE(unread.GetImageText().ends_with("width='20' height='20'/>"));

    const auto one = std::make_shared<UniversalItemData>(1, 5), other = std::make_shared<UniversalItemData>(2, 5);
    // Equal items add up to a new amount, different ones give null, and adding null returns the
    // same object.
    EXPECT_EQ((one + one)->Amount, 10);
    EXPECT_EQ(one + other, nullptr);
    EXPECT_EQ(one + nullptr, one);

    CommonItemList list{create(1), create(2), create(1), create(2)};
    // Ships can't be stacked, so both entries of item 2 stay, while the two of item 1 become one
    // with 2 + 2, placed at the end.
    CommonItemData::MergeItemDataList(list);
    EXPECT_EQ(Amounts(list), (std::vector<std::pair<int, int64_t>>{{2, 2}, {2, 2}, {1, 4}}));
    // Unlike the merge before, this combines equal ids even if they can't be stacked.
    CommonItemData::DistinctCommonItemList(list);
    EXPECT_EQ(Amounts(list), (std::vector<std::pair<int, int64_t>>{{2, 4}, {1, 4}}));
}

struct ShipItems : Items {
    // Two ranks with up to 3 and 5 levels; each level needs 10 more experience than the previous one.
    ShipItems() {
        OpenTestDatabase(
            Columns("ship_info", "id, rank, rarity, ascend_type, hp, speed, skill1, skill2, skill3",
                    "(7, 1, 4, 1, 100, 50, 1, 0, 2)") +
            Columns("skill_info", "id, type, ascend_lv, skill_uprade, basic_power, upgrade_power",
                    "(1, 0, 0, '[1,1]', 10, 1), (2, 2, 3, '', 5, 0)") +
            Columns("attribute", "id, attr_name, upgrade_in_function", "(1000, 'hp', 1), (1003, 'speed', 0)") +
            Columns("ship_rank_info", "id, level_limit", "(1, 3), (2, 5)") +
            Columns("ship_levelup", "id, rank, ship_level, exp",
                    "(1, 1, 1, 0), (2, 1, 2, 10), (3, 1, 3, 20), (4, 2, 1, 0), (5, 2, 2, 10), (6, 2, 3, 20), (7, 2, 4, "
                    "30), (8, 2, 5, 40)") +
            Columns("ship_levelup_stat",
                    "id, rank, max_level, max_level_stat_factor, levelup_curve, rankup_stat_factor, beyond_level, "
                    "beyond_level_curve",
                    "(1, 1, 3, 2, 'c', 1, 1, 'c'), (2, 2, 5, 2, 'c', 1, 1, 'c')") +
            Columns("ship_ascend_stat", "id, type, ascension, stat_1", "(101, 1, 1, 1), (102, 1, 2, 2)") +
            Columns("ship_blessing_level", "id, blessing_id, level, change_attrs",
                    "(1201, 12, 1, '[1]'), (1202, 12, 2, '[1]'), (1203, 12, 3, '[1]')") +
            Columns("ship_blessing_attrs", "id, change_attrs", "(1, '[1,0,0,0]')") +
            Columns("change_attributes", "id, attributes_id, type, value", "(1, 1000, 1, 0.1), (2, 1000, 0, 7)"));
        SystemConfig::MaximumRankLevel = 2;
        SystemConfig::MaxBlessingLevel = 6;
        SystemConfig::BattleNpcShipMaxLevel = 9;
        // Announced before the tables are initialized, so that errors logged there are already
        // expected.
        ExpectError("LevelUpCurve");  // the curves are missing, so attributes grow linearly
        ExpectError("curve not found");
        ship_levelup_stat_raw::ForceInit();
        ship_ascend_stat_raw::ForceInit();
    }

    // Builds ship 7 from its row and the given state alone, without a message from the server.
    static ShipItemData Ship(const ShipDevelopment& development) {
        return {7, development, ship_info_raw::GetData(7), nullptr, false, false};
    }
};

TEST_F(ShipItems, GrowWithLevelAscensionAndBlessing) {
    using enum EnumShipInfoAttr;
    EXPECT_EQ(Ship({}).GetShipBaseAttribute(HP), 100);
    // At the rank's last level the factor is 2, so 100 becomes 200, and level 2 lies halfway at
    // 150. Speed stays at 50, because its row has upgrade_in_function 0.
    EXPECT_EQ(Ship({.level = 3}).GetShipBaseAttribute(HP), 200);
    EXPECT_EQ(Ship({.level = 3}).GetShipBaseAttribute(SPEED), 50);

    // the ship's ascension limits the blessing's level 3
    const ShipItemData blessed = Ship({.ascensionLevel = 2, .blessingLvId = 1203});
    // The two ascension rows give 10% and a fixed 7, and the two permitted blessing levels 10%
    // each: 100 * 1.3 + 7 = 137.
    EXPECT_FLOAT_EQ(blessed.GetShipBaseAttribute(HP), 100 * (1 + 0.1f + 0.2f) + 7);
    // 7 + 150 * ((1 + 0.1) + 0.2) in floats; adding the percentages first would give 202
    EXPECT_EQ(Ship({.level = 2, .ascensionLevel = 2, .blessingLvId = 1203}).GetShipBaseAttribute(HP), 202.000015f);
    EXPECT_EQ(blessed.BlessingLv(), 3);
    EXPECT_EQ(blessed.MaxAvailableBlessingLv(), 2);

    auto info = std::make_shared<protocol::ShipInfo>();
    info->set_cfg_id(7);
    info->set_rank(1);
    info->set_lv(1);
    info->set_hp_factor(0.1f);
    // A factor of 0.1 leaves the 100 points as they are, while 0.2 reduces them to 20. Either has
    // an effect only after IsPveRobotShip is set.
    const std::pair<float, float> factors[] = {{0.1f, 100}, {0.2f, 20}};
    for (const auto& [factor, hp] : factors) {
        info->set_hp_factor(factor);
        ExpectError("Item_raw");  // this ship has no item
        ShipItemData robot(info);
        EXPECT_EQ(robot.GetShipBaseAttribute(HP), 100);
        robot.IsPveRobotShip = true;
        EXPECT_EQ(robot.GetShipBaseAttribute(HP), hp);
    }
}

TEST_F(ShipItems, GainExperienceUpToTheLimitOfTheirRank) {
    struct Case {
        int before, added, taken, level, exp;
    };
    // Level 2 takes 10 points and level 3 another 20. In the third case 5 + 7 = 12 reaches level 2
    // with 2 left; in the last one just 30 of 100 points are taken, and nothing remains at the
    // limit.
    for (const Case& each : {Case{0, 0, 0, 1, 0}, {0, 9, 9, 1, 9}, {5, 7, 7, 2, 2}, {0, 100, 30, 3, 0}}) {
        ShipItemData ship = Ship({.exp = each.before});
        EXPECT_EQ(ship.AddExp(each.added), each.taken);
        EXPECT_EQ(ship.LevelRankAttribute().Level(), each.level);
        EXPECT_EQ(ship.Exp(), each.exp);
    }
    // 30 points lead to the last level of rank 1, and 4 of them are already there.
    EXPECT_EQ(Ship({.exp = 4}).GetNeedExpFromMaxLevel(), 26);

    // Level 9 is cut to the rank's limit of 3. With the last argument true, the next ship may
    // exceed that limit and keeps level 8.
    EXPECT_EQ(Ship({.level = 9}).LevelRankAttribute().Level(), 3);
    EXPECT_EQ(
        ShipItemData(0, {.level = 8}, ship_info_raw::GetData(7), nullptr, false, true).LevelRankAttribute().Level(), 8);
    ShipItemData ship = Ship({});
    ship.SetLevelAndRank(4, 2);
    EXPECT_EQ(ship.AscensionLevel(), 2);
    // Rank 2 equals the MaximumRankLevel that the fixture sets.
    EXPECT_TRUE(ship.LevelRankAttribute().IsRankMax);
}

TEST_F(ShipItems, TakeOverSkillsAndLevelsFromTheServer) {
    ShipItemData ship = Ship({});
    // All 11 points come from skill 1, with its basic 10 and upgrade 1. Skill 2 needs ascension 3,
    // so its 5 points don't count yet, and it isn't found as an aura either.
    EXPECT_EQ(ship.GetSkillsPower(), 11);
    EXPECT_TRUE(ship.FindShipAuraSkills(0).empty());
    google::protobuf::RepeatedPtrField<protocol::ShipSkillInfo> skills;
    // The ship has two skills, so the indices from 5 on must be ignored. The last two would turn
    // negative in a signed 32-bit integer and slip past a check of the upper bound alone.
    for (const auto& [index, level] : {std::pair{0u, 9u}, {1u, 1u}, {5u, 1u}, {0x80000000u, 1u}, {0xffffffffu, 1u}}) {
        skills.Add()->set_idx(index);
        skills.rbegin()->set_lv(level);
    }
    ship.UpdateSkills(skills);
    EXPECT_EQ(ship.Skills().size(), 2u);
    // The row '[1,1]' has two upgrades, which allow level 3 at most.
    EXPECT_EQ(ship.Skills()[0]->Level(), 3);                                      // limited by the number of upgrades
    EXPECT_EQ(ShipSkillData(ship.Skills()[1]->SkillRawData(), 9, 0).Level(), 9);  // a skill without upgrades

    // The last argument is the ascension, which now unlocks the aura of skill 2; the 5 is the
    // experience that the clone returns below.
    ship.OnUpgrade(2, 2, 5, 3);
    EXPECT_EQ(ship.FindShipAuraSkills(0).size(), 1u);
    EXPECT_TRUE(ship.FindShipAuraSkills(1).empty());
    EXPECT_TRUE(ship.Powers()->IsNeedUpdatePower);

    // Replaces the given level and keeps the rest, such as the experience.
    const auto copy = ship.Clone({.level = 4});
    EXPECT_EQ(copy->LevelRankAttribute().Level(), 4);
    EXPECT_EQ(copy->Exp(), 5);
    copy->NeedPowers().SetTotalPower(77.9f);
    // The clone shares its powers with the original, so a value set through one is seen through
    // the other. The fraction is cut off, not rounded.
    EXPECT_EQ(ship.TotalPowerInt(), 77u);
}

struct CrewItems : Items {
    CrewItems() {
        std::string changes;
        // Spreads the changes over attributes 1000 to 1002, fixed up to id 6 and percentages from
        // 7 on. Id 7 gives (7, 1001, true, 7), and SQL reads true as 1.
        for (int id = 1; id <= 9; ++id)
            changes += fmt::format("{}({}, 100{}, {}, {})", id > 1 ? "," : "", id, id % 3, id > 6, id);
        OpenTestDatabase(
            Columns("crews_info", "id, set_type, rarity, star, slot, level_max",
                    "(1, 3, 1, 1, 1, 8), (5, 3, 5, 1, 1, 16), (6, 4, 1, 1, 1, 8), (7, 5, 1, 1, 1, 8)") +
            Columns("item", "id, type, relate_id", "(1, 19, 1), (5, 19, 5), (6, 19, 6), (7, 19, 7)") +
            Columns("change_attributes", "id, attributes_id, type, value", changes.c_str()) +
            Columns("crews_attr_main", "id, type, star, attr_value_init, attr_value_levelup, attr_value_levelup_final",
                    "(1, 2, 1, 3, 1, 9)") +
            Columns("crews_attr_minor", "id, type, attr_value", "(1, 1, 1), (2, 2, 2), (3, 3, 3), (4, 4, 7)") +
            Columns("crew_enchant_info", "id, type, star, attr_type, attr_value",
                    "(1, 1, 1, 3, '[4,5]'), (2, 2, 1, 8, '[6]')") +
            Columns("crews_levelup", "id, rarity, levelup, levelup_xp", "(1, 1, 1, 10), (2, 1, 2, 20), (3, 1, 3, 30)") +
            Columns("crews_set_info", "id, set_type, crews_bonus, set_attr_bonus",
                    "(32, 3, 2, '[4]'), (42, 4, 2, '[1]'), (44, 4, 4, '[7]'), (52, 5, 2, '[1]'), (53, 5, 2, '[7]')"));
        crew_enchant_info_raw::ForceInit();
    }

    static protocol::CrewInfo Info(int id, int level, std::initializer_list<int> minor = {}) {
        protocol::CrewInfo info;
        info.set_cfg_id(id);
        info.set_lv(level);
        info.add_main_attrs_type(2);
        for (const int attribute : minor) info.add_minor_attr_cfg_ids(attribute);
        return info;
    }

    // Makes separate crews of the same id at level 0, enough to complete a set.
    static CrewList Of(int id, int count) {
        CrewList crews;
        for (int i = 0; i < count; ++i) crews.push_back(std::make_shared<CrewItemData>(Info(id, 0)));
        return crews;
    }
};

TEST_F(CrewItems, TheirAttributesGrowWithTheLevel) {
    using enum EnumShipInfoAttr;
    // The initial 3 grows by 1 for each of 7 levels. At the maximum of 8, the next line expects 9
    // for the last level instead of another 1.
    EXPECT_EQ(CrewItemData(Info(1, 7, {1})).GetMainAttributeChange(HP, 0), 3 + 7);
    EXPECT_EQ(CrewItemData(Info(1, 8, {1, 2})).GetMainAttributeChange(HP, 0), 3 + 7 + 9);  // the last level adds more
    EXPECT_TRUE(CrewItemData(Info(1, 8)).MinorAttrList().empty());

    // Four initial attributes, four improvements, then a new attribute
    const CrewItemData crew(Info(5, 16, {1, 2, 3, 4, 1, 1, 2, 4}));
    ASSERT_EQ(crew.MinorAttrList().size(), 4u);
    EXPECT_EQ(crew.MinorAttrList()[0].Level, 2);
    // Attribute 1 occurs three times and adds a fixed 1 each time. Attribute 4 occurs twice and
    // leads to change 7, a percentage of 7, hence 14 below.
    EXPECT_EQ(crew.GetMinorAttributeChange(ATTACK, 0), 3);
    EXPECT_EQ(crew.GetMinorAttributeChange(ATTACK, 1), 14);

    protocol::CrewInfo info = Info(5, 0, {1, 2, 3, 4});
    for (const auto& [enchant, value] : {std::pair{1, 5}, {2, 6}}) {
        info.add_enchant_infos()->set_enchant_cfg_id(enchant);
        info.mutable_enchant_infos()->rbegin()->set_attr_value(value);
    }
    ExpectError("找不到对应的副属性");
    const CrewItemData enchanted(info);
    ASSERT_EQ(enchanted.EnchantAttrList().size(), 2u);
    EXPECT_EQ(enchanted.EnchantAttrList()[0].Slot, 0);  // improves an attribute that the crew doesn't have
    EXPECT_EQ(enchanted.EnchantAttrList()[1].Slot, 2);
    // Row 2 lists 6 as its only value, so it is also the highest.
    EXPECT_TRUE(enchanted.EnchantAttrList()[1].IsMaxChange);
    // Compares addresses: the result must point into the crew's own list, not to a copy.
    EXPECT_EQ(enchanted.GetMinorEnchantAttr(enchanted.MinorAttrList()[2]), &enchanted.EnchantAttrList()[1]);
    // Enchantments are ignored in the comparison, but the order of the minor attributes counts.
    EXPECT_TRUE(enchanted.IsSameCrew(CrewItemData(Info(5, 0, {1, 2, 3, 4}))));
    EXPECT_FALSE(enchanted.IsSameCrew(CrewItemData(Info(5, 0, {1, 2, 4, 3}))));
}

TEST_F(CrewItems, GainExperience) {
    const CrewItemData crew(Info(1, 0));
    // 35 points pay for level 1 with 10 and level 2 with 20, and 5 remain. The result is a new
    // crew; the original stays at level 0, as the last check shows.
    const auto after = crew.AddExp(35);
    EXPECT_EQ(after->CrewInfo().lv(), 2u);
    EXPECT_EQ(after->CrewInfo().exp(), 5u);
    EXPECT_EQ(crew.AddExp(0)->CrewInfo().lv(), 0u);
    EXPECT_EQ(crew.CrewInfo().lv(), 0u);
}

TEST_F(CrewItems, CompleteSetsGiveBonuses) {
    // Five crews contain two full pairs, so the single bonus of set 3 is listed twice.
    EXPECT_EQ(CrewItemData::GetSetInfos(Of(1, 5)).size(), 2u);  // a set with one bonus applies it per full group
    // Set 4 has bonuses for 2 and 4 crews. Three crews reach the first, and five, further down,
    // reach both without repeating the one for a pair.
    EXPECT_EQ(CrewItemData::GetSetInfos(Of(6, 3)).size(), 1u);
    const auto shared = CrewItemData::GetSetInfos(Of(7, 4));  // rows that need the same number share an entry
    ASSERT_EQ(shared.size(), 1u);
    EXPECT_EQ(shared[0].GetAttrBonus(), (std::vector<int>{1, 1}));
    const auto sets = CrewItemData::GetSetInfos(Of(6, 5));
    ASSERT_EQ(sets.size(), 2u);
    EXPECT_EQ(GetSetAttributeChange(EnumShipInfoAttr::ATTACK, 0, sets), 1);
    EXPECT_EQ(GetSetAttributeChange(EnumShipInfoAttr::ATTACK, 1, sets), 7);

    float fixed[Attributes::EnumShipInfoAttrBaseCount] = {}, percent[Attributes::EnumShipInfoAttrBaseCount] = {};
    CollectSetAttrModifiers(fixed, percent, sets);
    // Adds to the same arrays. Each crew contributes its initial 3, which gives 6. The set bonus
    // of these two crews isn't included, or its fixed 4 would raise fixed[1] from 1 to 5.
    CrewItemData::CollectAttrModifiers(fixed, percent, Of(1, 2));
    EXPECT_EQ(fixed[0], 6);
    EXPECT_EQ(fixed[1], 1);
    EXPECT_EQ(percent[1], 7);
}

}  // namespace
