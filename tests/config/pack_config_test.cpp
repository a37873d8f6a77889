// The packer of the configuration database, which converts content/config for the record classes.
#include "base/text.h"
#include "config/campaign_level_raw.h"
#include "config/item_raw.h"
#include "config/test_database.h"

namespace {

using Files = std::map<std::string, std::string>;

class PackConfig : public testing::Test {
protected:
    ~PackConfig() override { std::filesystem::remove_all(mFolder); }

    // Returns the packer's output, which is empty on success.
    std::string Pack(const Files& files) {
        std::filesystem::remove_all(mFolder);
        std::filesystem::create_directories(mFolder / "rows");
        for (const auto& [name, text] : files) {
            std::filesystem::create_directories((mFolder / "rows" / name).parent_path());
            std::ofstream(mFolder / "rows" / name) << text;
        }
        const std::string folder = mFolder;
        const int result = std::system(
            ("tools/pack_config src/config " + folder + "/rows " + folder + "/Local.bytes 2>" + folder + "/errors")
                .c_str());
        const std::string errors = TextOfFile(mFolder / "errors");
        EXPECT_EQ(result != 0, !errors.empty());
        EXPECT_EQ(std::filesystem::exists(mFolder / "Local.bytes"), errors.empty());
        return errors;
    }

    const std::filesystem::path mFolder =
        std::filesystem::temp_directory_path() / ("pack_config_" + std::to_string(getpid()));
};

TEST_F(PackConfig, WritesADatabaseThatTheRecordClassesRead) {
    ASSERT_EQ(Pack({{"item.csv",
                     "\xEF\xBB\xBFname,id,overflow,get_item\r\n# ships: 100 to 199\r\n\r\nsteel,101,true,1;2\r\n\"b, "
                     "\"\"c\"\"\nd\",100,0,\r\n"},
                    {"l_items.csv", "id,en,chs\nsteel,Steel,钢\n\"b, \"\"c\"\"\nd\",B,乙\n"},
                    {"references.txt", "# a comment\nitem\n  name: l_items\n  id: item item_package\n"}}),
              "");
    OpenConfigDatabase(mFolder / "Local.bytes");
    ASSERT_EQ(item_raw::GetDataList().size(), 2u);
    const item_raw& steel = *item_raw::GetDataList()[0];
    EXPECT_EQ(steel.id, 101);
    EXPECT_TRUE(steel.overflow);
    EXPECT_EQ(steel.get_item, (std::vector<int32_t>{1, 2}));
    EXPECT_EQ(item_raw::GetData(100)->name, "b, \"c\"\nd");
    EXPECT_TRUE(campaign_level_raw::GetDataList().empty());  // a table without a file still exists
}

TEST_F(PackConfig, JoinsTheFilesOfAFolderToOneTable) {
    Files files{{"item/shop.csv", "id,type\n1,7\n"},
                {"item/mail.csv", "name,id\nletter,2\n"},
                {"l_items/mail.csv", "id,en\nletter,Letter\n"},
                {"references.txt", "item\n  name: l_items\n"}};
    ASSERT_EQ(Pack(files), "");
    OpenConfigDatabase(mFolder / "Local.bytes");
    ASSERT_EQ(Ids(item_raw::GetDataList()), (std::vector{2, 1}));
    EXPECT_EQ(item_raw::GetData(1)->type, 7);
    EXPECT_EQ(item_raw::GetData(2)->name, "letter");

    files["item/tasks.csv"] = "id\n3\n2\n";
    files["itme/mail.csv"] = "id\n4\n";
    const std::string errors = Pack(files);
    EXPECT_NE(errors.find("item/tasks.csv:3: id: 2 is already used in line 2 of mail.csv"), errors.npos) << errors;
    EXPECT_NE(errors.find("itme/mail.csv: there is no table itme_raw"), errors.npos) << errors;
}

TEST_F(PackConfig, NamesFileLineAndColumnOfEveryMistake) {
    const std::string errors = Pack({
        {"item.csv",
         "id,type,overflow,get_item,name\n1,two,,,\n\n2,3000000000,2,1;x,\n3,,,1;2;,\n,3,,,\n4,,,,\"a\nb\"\n4,,,,\n5,"
         "6\n6,,,,l\n"},
        {"battle_npc.csv", "id,ship_scale\n1,1.5\n2,nan\n"},
        {"ship_info.csv", "id,Rarity\n1,2\n"},
        {"skill_info.csv", "id,name,name\n1,a,b\n"},
        {"buff_info.csv", "name\na\n"},
        {"l_items.csv", "id,en\nl,\xFF\n"},
        {"items.csv", "id\n1\n"},
        {"item_package.csv", "id,item1_id,item2_id\n1,0,5\n2,6,77\n"},
        {"references.txt", "item_package\n  item1_id item2_id: item\nitem\n  typ: item\n"},
    });
    const std::string expected = R"(battle_npc.csv:3: ship_scale: 'nan' is not a number
buff_info.csv:1: column id is missing
item.csv:2: type: 'two' is not a whole number
item.csv:4: type: 3000000000 has more than 32 bits
item.csv:4: overflow: '2' is neither 0 nor 1
item.csv:4: get_item: 'x' is not a whole number
item.csv:5: get_item: '1;2;' has an empty place
item.csv:6: id: is missing
item.csv:9: id: 4 is already used in line 7
item.csv:10: 2 cells under 5 columns
items.csv: there is no table items_raw
l_items.csv:2: is not UTF-8
ship_info.csv:1: there is no column 'Rarity'
skill_info.csv:1: column name stands twice
item_package.csv:2: item2_id: there is no item 5
item_package.csv:3: item2_id: there is no item 77
references.txt:4: there is no item.typ
)";
    std::string lines;
    for (const std::string_view line : Split(errors, '\n'))
        if (!line.empty()) lines += std::string(line.substr(line.find("/rows/") + 6)) + "\n";
    EXPECT_EQ(lines, expected);
}

}  // namespace
