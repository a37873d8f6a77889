// Tests the tool that checks the code against the map in docs/architecture.md.
#include "base/text.h"
#include "config/test_database.h"

namespace {

// Returns file and line of each error that it reports.
std::string Complaints(const std::map<std::string, std::string>& files) {
    const auto folder = std::filesystem::temp_directory_path() / ("check_map_" + std::to_string(getpid()));
    for (const auto& [name, text] : files) {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << text;
    }
    const int result =
        std::system(("tools/check_map " + folder.string() + " 2>" + folder.string() + "/errors").c_str());
    const std::string errors = TextOfFile(folder / "errors");
    std::filesystem::remove_all(folder);
    EXPECT_EQ(result != 0, !errors.empty());
    std::string places;
    for (const std::string_view line : Split(errors, '\n')) places += line.substr(0, line.find(' '));
    return places;
}

TEST(CheckMap, RefusesIncludesAgainstTheMap) {
    const std::tuple<std::string, std::string, bool> cases[] = {
        {"src/items/a.h", "config/b.h", true},
        {"src/config/a.cpp", "items/b.h", false},
        {"src/services/mail/a.cpp", "scenes/b.h", true},
        {"src/services/mail/a.h", "scenes/b.h", false},
        {"src/services/mail/a.cpp", "ui/b.h", false},
        {"sandbox/features/a.cpp", "items/b.h", true},
        {"sandbox/features/a.cpp", "services/b.h", false},
        {"src/battle/rules/a.cpp", "engine/math.h", true},
        {"src/battle/skills/a.cpp", "engine/render/b.h", false},
        {"src/client/a.cpp", "sandbox/b.h", true},
        {"src/ui/a.cpp", "sandbox/b.h", false},
    };
    for (const auto& [file, included, isAllowed] : cases)
        EXPECT_EQ(Complaints({{file, "\n#include \"" + included + "\"\n"}}), isAllowed ? "" : file + ":2:") << file;
    EXPECT_EQ(Complaints({{"src/unknown/a.h", ""}}), "src/unknown/a.h:");
}

TEST(CheckMap, RefusesEqualLocalNamesInOneFolder) {
    const auto local = [](const std::string& code) { return "namespace {\n" + code + "\n}  // namespace\n"; };
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"struct Row {};", "using Row = int;", false},
        {"constexpr int kMost = 3;", "const char* kMost[] = {};", false},
        {"std::map<int, int> rows;", "std::vector<int> rows{1};", false},
        {"int Sum(const Row& one) {", "float Sum(const Row& other) { return 0; }", false},
        {"int Sum(const Row& one) {", "int Sum(float one) {", true},
        {"void A() {\n    int count = 0;\n}", "void B() {\n    int count = 0;\n}", true},
        {"using std::string;", "using std::string;", true},
    };
    for (const auto& [one, other, isAllowed] : cases)
        EXPECT_EQ(
            Complaints(
                {{"src/ui/a.cpp", local(one)}, {"src/ui/b.cpp", local(other)}, {"src/ui/mail/c.cpp", local(one)}}),
            isAllowed ? "" : "src/ui/b.cpp:2:")
            << one;
}

}  // namespace
