// Checks the consistency of the game's tables, beyond the references between rows.
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/enemy_formation_raw.h"
#include "config/force_init_tables.h"
#include "config/fusion_info_raw.h"
#include "config/localization_manager.h"
#include "config/market_goods_info_raw.h"
#include "config/record_classes.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_rank_info_raw.h"
#include "config/shop_raw.h"
#include "config/skill_info_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_team.pb.h"

namespace {

// The files of the tables l_…
std::vector<std::filesystem::path> FilesOfTexts() {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/config"))
        if (file.is_regular_file() && file.path().string().starts_with("content/config/l_")) files.push_back(file);
    return files;
}

// The keys of the texts published by the operators.
std::set<std::string> PublishedTexts() {
    std::set<std::string> keys;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/sandbox/published")) {
        std::istringstream lines(file.path().filename() == "texts.csv" ? TextOfFile(file.path()) : "");
        for (std::string line; std::getline(lines, line);) keys.insert(line.substr(0, line.find(',')));
    }
    return keys;
}

struct Game : testing::Test {
    Game() {
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        OpenGameDatabase();
        SystemConfig::Initialize();
        ForceInitTables(true);
    }
    ~Game() override { DestroySingletons(); }
};

TEST_F(Game, LoadsEveryTable) {
    int rows = 0;
    for (const RecordClass& record : AllRecordClasses()) rows += static_cast<int>(record.load());
    EXPECT_GT(rows, 2000);
    ForceInitTables(true);
    EXPECT_EQ(crews_info_raw::CrewSlotCount, SystemConfig::ShipCrewSlotMaxNum);
}

// Code that reads a table includes its class.
TEST_F(Game, TablesThatTheCodeReadsHaveRows) {
    std::set<std::string> tables;
    const std::regex included("#include \"config/(\\w+)_raw\\.h\"");
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.is_directory()) continue;
        const std::string text = TextOfFile(file.path());
        for (std::sregex_iterator match(text.begin(), text.end(), included), end; match != end; ++match)
            if (file.path().stem() != (*match)[1].str() + "_raw") tables.insert((*match)[1]);
    }
    tables.erase("ship_special_attributes");  // no ship has any yet
    EXPECT_GT(tables.size(), 50u);
    for (const std::string& table : tables)
        EXPECT_TRUE(std::filesystem::exists("content/config/" + table + ".csv") ||
                    std::filesystem::exists("content/config/" + table))
            << table;
    for (const auto& [table, load] : AllRecordClasses())
        if (tables.contains(table->name.substr(0, table->name.rfind("_raw")))) EXPECT_GT(load(), 0u) << table->name;
}

TEST_F(Game, HasShipsOfEveryNationTypeAndRarity) {
    std::set<int> nations, types, colors, rarities;
    for (ship_info_raw* row : ship_info_raw::GetDataList()) {
        const ShipItemData ship(row, true);
        SCOPED_TRACE(ship.LocalizationName());
        nations.insert(row->nation);
        types.insert(row->ship_type);
        colors.insert(row->color_type);
        rarities.insert(row->rarity);
        ASSERT_FALSE(ship.Skills().empty());
        // The ship uses this skill when no other is ready.
        const skill_info_raw& first = *ship.Skills()[0]->SkillRawData();
        EXPECT_TRUE(first.type == 0 && first.CD_turns == 0 && first.ascend_lv == 0);
        EXPECT_GT(ship.GetShipBaseAttribute(EnumShipInfoAttr::ATTACK), 3 * row->attack);
        EXPECT_GT(ship.GetSkillsPower(), 0);
        EXPECT_NE(ship.LocalizationDesc(), "");
    }
    EXPECT_EQ(nations, (std::set{0, 1, 2, 3}));
    EXPECT_EQ(types, (std::set{1, 2, 3, 4, 9}));  // ships of type 8 could only be used up for others
    EXPECT_EQ(colors, (std::set{1, 2, 3, 4}));
    EXPECT_EQ(rarities, (std::set{1, 2, 3, 4, 5, 6}));
}

TEST_F(Game, HasAFormationForEachWaveOfTheCampaign) {
    int levels = 0;
    for (campaign_level_raw* level : campaign_level_raw::GetDataList()) {
        SCOPED_TRACE(level->id);
        int rounds = 0;
        const auto* enemies = battle_npc_raw::GetNPCListByLevelId(level->id, protocol::BattleModeCampaign);
        ASSERT_TRUE(enemies);
        for (const battle_npc_raw* npc : *enemies) rounds = std::max(rounds, npc->round_index);
        EXPECT_EQ(rounds, level->rounds_count);
        EXPECT_GE(enemy_formation_raw::GetData(level->enemy_formation)->formation_prefab.size(),
                  static_cast<size_t>(rounds));
        ++levels;
    }
    EXPECT_EQ(levels, 48);
}

TEST_F(Game, EveryItemHasANameAndAnIcon) {
    for (item_raw* row : item_raw::GetDataList()) {
        const auto item = CommonItemData::CreateCommonItemData(row, 1);
        ASSERT_TRUE(item) << row->id;
        EXPECT_NE(item->LocalizationName(), "") << row->id;
        EXPECT_NE(item->IconPath(), "") << row->id;
    }
}

TEST_F(Game, PricesArePositiveAndConsistent) {
    for (const crews_info_raw* crew : crews_info_raw::GetDataList()) {
        EXPECT_GT(crew->GetSellPrice(), 0) << crew->id;
        EXPECT_LT(crew->GetSellPrice(), crew->GetBuyPrice()) << crew->id;
    }
    const ship_levelup_raw* before = nullptr;
    for (const ship_levelup_raw* level : ship_levelup_raw::GetDataList()) {
        if (before && before->rank == level->rank)
            EXPECT_GT(level->upgrade_need_item_num, before->upgrade_need_item_num) << level->id;
        before = level;
    }
    for (const shop_raw* offer : shop_raw::GetDataList())
        EXPECT_TRUE(offer->goods_item_amount > 0 && offer->price_item_amount > 0) << offer->id;
    for (const market_goods_info_raw* goods : market_goods_info_raw::GetDataList()) {
        ASSERT_FALSE(goods->purchase_price.empty()) << goods->id;
        EXPECT_GT(std::ranges::min(goods->purchase_price), 0) << goods->id;
    }
}

// Using up a ship has the same currency as removing its crews.
TEST_F(Game, ConsumingShipsAndRemovingCrewsUseTheSameCurrency) {
    std::set<int> kinds{SystemConfig::ShipLvUpXpItemId};
    for (const crews_info_raw* crew : crews_info_raw::GetDataList()) kinds.insert(crew->change_price_type);
    for (const ship_levelup_raw* level : ship_levelup_raw::GetDataList()) kinds.insert(level->upgrade_need_item);
    for (const ship_rank_info_raw* rank : ship_rank_info_raw::GetDataList()) kinds.insert(rank->rankup_item_consume);
    for (const fusion_info_raw* fusion : fusion_info_raw::GetDataList()) kinds.insert(fusion->price_item);
    EXPECT_EQ(kinds.size(), 1u);
}

// Texts that the code refers to by name. If the code appends a number, a text with this prefix is enough.
TEST_F(Game, HasAllTextsThatTheCodeNames) {
    std::set<std::string> keys = PublishedTexts();
    for (const auto& file : FilesOfTexts()) {
        std::istringstream lines(TextOfFile(file));
        for (std::string line; std::getline(lines, line);) keys.insert(line.substr(0, line.find(',')));
    }
    const std::regex named("\"(LOC_[A-Za-z0-9_]+)([^\"]?)");
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        std::istringstream code(TextOfFile(file.path()));
        for (std::string line; std::getline(code, line);) {
            std::smatch match;
            if (line.find("\"LOC_") == line.npos || line.find("//") == line.find_first_not_of(' '))
                continue;  // comments contain examples
            for (auto at = line.cbegin(); std::regex_search(at, line.cend(), match, named); at = match.suffix().first) {
                const std::string key = match[1];
                if (key == "LOC_LANGUAGE") continue;  // a setting
                const bool isStart = key.back() == '_' || match[2].length() > 0;
                const auto found = keys.lower_bound(key);
                EXPECT_TRUE(found != keys.end() && (isStart ? found->starts_with(key) : *found == key))
                    << file.path() << " shows " << key << ", which no table of texts in content/config has";
            }
        }
    }
}

TEST(Products, HaveNamesOnThePaymentSheet) {
    const std::set<std::string> keys = PublishedTexts();
    const std::regex product("recharge_info_raws \\{ id: (\\d+)");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/sandbox/published")) {
        if (file.path().filename() != "recharge_conf.textproto") continue;
        const std::string text = TextOfFile(file.path());
        for (std::sregex_iterator found(text.begin(), text.end(), product), end; found != end; ++found, ++count)
            EXPECT_TRUE(keys.contains("LOC_RECHARGE_ITEM_NAME_" + found->str(1))) << found->str(1);
    }
    EXPECT_GT(count, 0);
}

TEST_F(Game, SpeaksEnglishAndChinese) {
    const ship_info_raw& ship = *ship_info_raw::GetData(SystemConfig::TutorialBuildShipCfgId);
    const std::string english = ship.LocalizationName();
    auto& texts = LocalizationManager::Instance();
    texts.CurrentLanguage = E_LANGUAGE::CHS;
    texts.Clear();
    EXPECT_NE(ship.LocalizationName(), english);
    for (const auto& file : FilesOfTexts()) {
        EXPECT_EQ(TextOfFile(file).find(",\n"), std::string::npos) << file << " lacks a text";
    }
}

}  // namespace
