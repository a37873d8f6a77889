// Crews, their prices and enchantments.
#include "config/attribute_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crew_price_raw.h"
#include "config/crews_attr_type_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_level_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/test_database.h"
#include "items/item_kinds.h"
#include "items/prices.h"

namespace {

TEST(CrewsInfo, FindsTheHighestStarsRarityAndSlots) {
    const auto open = [](const char* rows) {
        OpenTestDatabase(std::string("insert into crews_info_raw (id, set_type, star, rarity, slot) values ") + rows);
        crews_info_raw::ForceInit();
        crews_info_raw::ForceInit();
    };
    open("(1, 5, 1, 1, 1), (2, 5, 2, 1, 2), (1000000, 6, 5, 2, 3), (1000001, 500, 5, 2, 4), (1000002, 500, 3, 2, 2)");
    EXPECT_EQ(crews_info_raw::MaximumStars, 4);
    EXPECT_EQ(crews_info_raw::HighestRarity, 2);
    EXPECT_EQ(crews_info_raw::MaximumSlotCount, 4);
    EXPECT_EQ(crews_info_raw::CrewSlotCount, 3);
    EXPECT_EQ(crews_info_raw::AccessorySlotCount, 1);
    EXPECT_FALSE(crews_info_raw::GetData(1'000'000)->IsAccessory());
    EXPECT_TRUE(crews_info_raw::GetData(1'000'001)->IsAccessory());
    EXPECT_EQ(crews_info_raw::GetCrewsListBySet(5),
              (std::vector{crews_info_raw::GetData(1), crews_info_raw::GetData(2)}));
    EXPECT_TRUE(crews_info_raw::GetCrewsListBySet(7).empty());

    open("(1, 5, 1, 1, 1)");
    EXPECT_EQ(crews_info_raw::MaximumStars, 1);
    EXPECT_EQ(crews_info_raw::GetCrewsListBySet(5), std::vector{crews_info_raw::GetData(1)});
}

TEST(CrewTables, FindBonusesPricesAndKindsOfAttributes) {
    OpenTestDatabase(
        R"(insert into crews_set_info_raw (id, set_type, crews_bonus) values (122, 12, 2), (123, 12, 3), (132, 13, 2);
        insert into crews_attr_type_raw (id, type) values (1, 0), (2, 1), (3, 0);
        insert into crews_level_raw (id, price_item, star2_price, accessory_star6_price) values (10, 7, 200, 600);
        insert into item_raw (id, type) values (7, 2))");
    EXPECT_EQ(crews_set_info_raw::GetCrewSetInfoRaw(12, 3)->id, 123);
    EXPECT_EQ(crews_set_info_raw::GetCrewsSetListBySetType(12).size(), 2u);
    crews_attr_type_raw::ForceInit();
    crews_attr_type_raw::ForceInit();
    EXPECT_EQ(crews_attr_type_raw::MainAttrTypes.size(), 2u);
    EXPECT_EQ(crews_attr_type_raw::MinorAttrTypes.at(0)->id, 2);
    EXPECT_EQ(crews_level::GetPrice(10, 2)->Amount, 200);
    EXPECT_EQ(crews_level::GetPrice(10, 7)->Amount, 0);
    EXPECT_EQ(crews_level::GetAccessoryPrice(10, 6)->Amount, 600);
    EXPECT_EQ(crews_level::GetPrice(11, 2), nullptr);
}

TEST(CrewPrice, MultipliesFactorsAndRoundsDown) {
    OpenTestDatabase(R"(insert into system_config_raw (id, value) values
        (850, 100), (851, 4), (852, 1), (853, 3), (854, 0), (855, 1), (856, 2);
        insert into crew_price_raw (id, crew_set, set_factor, slot_1, star_1, star_3, star_4, rarity_1) values
        (1, 5, 1.05, 1, 1, 1, 1, 1), (2, 6, 1, 2, 1, 1, 1, 3), (3, 5, 9, 9, 9, 9, 9, 9);
        insert into crews_info_raw (id, set_type, slot, star, rarity) values (1, 6, 1, 3, 1))");
    crew_price_raw::ForceInit();
    crew_price_raw::ForceInit();
    EXPECT_EQ(crew_price_raw::CalculateCrewBuyPrice(5, 1, 1, 1), 104);  // 104.99999
    EXPECT_EQ(crew_price_raw::CalculateCrewBuyPrice(6, 1, 1, 1), 600);
    EXPECT_EQ(crew_price_raw::CalculateCrewBuyPrice(6, 7, 0, 9), 100);  // without factors
    EXPECT_EQ(crew_price_raw::CalculateCrewBuyPrice(7, 1, 1, 1), 0);
    EXPECT_EQ(GetSellPriceItemData(*crews_info_raw::GetData(1))->Amount, 200);
    EXPECT_EQ(crew_price_raw::CalculateCrewSellPrice(6, 1, 4, 1), 0);
    EXPECT_EQ(crew_price_raw::CalculateCrewSellPrice(6, 9, 0, 9), 25);  // star 0 counts as 1
    EXPECT_EQ(crew_price_raw::CalculateCrewSellPrice(6, 9, 9, 9), 50);

    OpenTestDatabase("insert into crew_price_raw (id) values (1)");
    EXPECT_THROW(crew_price_raw::ForceInit(), std::logic_error);  // the settings are missing
}

TEST(CrewEnchantInfo, KnowsTheRangeOfEachType) {
    OpenTestDatabase(R"(insert into change_attributes_raw (id, attributes_id, type, value) values
        (11, 1001, 1, 0.02), (12, 1001, 1, 0.03), (13, 1001, 1, 0.04), (14, 1001, 1, 0.05), (21, 1000, 0, 1500);
        insert into attribute_raw (id, show_type) values (1000, 0), (1001, 0);
        insert into crew_enchant_info_raw (id, type, star, attr_type, attr_value) values
        (1, 2, 1, 30, '[11,12]'), (2, 2, 2, 30, '[13,14]'), (3, 1, 1, 31, '[]'), (4, 3, 1, 32, '[21]'))");
    attribute_raw::ForceInit();
    crew_enchant_info_raw::ForceInit();
    crew_enchant_info_raw::ForceInit();
    const auto& ranges = crew_enchant_info_raw::EnchantTypeDesc();
    ASSERT_EQ(ranges.size(), 2u);  // types without values are skipped
    const crew_enchant_min_max_desc& attack = ranges.at(2);
    EXPECT_EQ(attack.EnchantType, 2);
    EXPECT_EQ(attack.AttrType, EnumShipInfoAttr::ATTACK);
    EXPECT_FLOAT_EQ(attack.MinValue, 0.02f);
    EXPECT_FLOAT_EQ(attack.MaxValue, 0.05f);
    EXPECT_TRUE(attack.IsPercentValue);
    EXPECT_EQ(crew_enchant_info_raw::GetMaxAttrValue(1, 30), 12);
    EXPECT_EQ(crew_enchant_info_raw::GetMaxAttrValue(3, 30), 0);
    EXPECT_EQ(crew_enchant_info_raw::GetMaxAttrValue(1, 31), 0);
    EXPECT_EQ(crew_enchant_info_raw::GetData(1)->GetAttrDesc(), "2 - 3%");
    EXPECT_EQ(crew_enchant_info_raw::GetData(4)->GetAttrDesc(), "1,500");
    EXPECT_EQ(crew_enchant_info_raw::GetData(3)->GetAttrDesc(), "");
    EXPECT_EQ(crew_enchant_info_raw::GetEnchantIconPath(5), "Assets/InnerResources/Textures/ItemIcon/42/5");
}

}  // namespace
