// Tests tools/check_addresses, which stops the build if an address in the UI is invalid.
#include <gtest/gtest.h>

#include <cstdlib>
#include <tuple>

#include "engine/files.h"
#include "engine/test_folder.h"

TEST(CheckAddresses, FindsUiAddressesWithoutATarget) {
    const TestFolder folder;
    WriteFile(
        folder.path / "packed/Port/Port.xml",
        "<package name='Port' id='abcdefgh'><component name='Quay_Main' id='k1'/><image name='rank_3'/></package>");
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"a.cpp", "Open(\"ui://Port/Quay_Main\");", true},
        {"a.csv", "1,ui://abcdefghk1,2", true},
        {"a.cpp", "Format(\"ui://Port/rank_{}\", rank);", true},
        {"a.h", "\"ui://Port/\" + name", true},
        {"a.cpp", "// In a bulletin: ui://shop?page=2", true},
        {"a.csv", "1,ui://abcdefghk2,2", false},
        {"a.xml", "<use name='ui://Port/Quay'/>", false},
        {"a.asset", "Url = \"ui://Port/Quay_Main_2\"", false},
        {"a.cpp", "Format(\"ui://Port/level_{}\", rank);", false},
        {"a.cpp", "\"ui://Harbour/\" + name", false},
    };
    for (const auto& [name, text, leadsSomewhere] : cases) {
        WriteFile(folder.path / name, "\n" + std::string(text));
        const std::string place = (folder.path / name).string(), said = (folder.path / "said").string();
        const int result = std::system(
            ("tools/check_addresses " + (folder.path / "packed").string() + " " + place + " 2>" + said).c_str());
        EXPECT_EQ(result == 0, leadsSomewhere) << text;
        EXPECT_EQ(ReadFile(said)->starts_with(place + ":2: "), !leadsSomewhere) << text;
    }
}
