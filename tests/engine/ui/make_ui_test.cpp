// Checks that tools/make_ui rejects mistakes that would otherwise only be seen on the screen, with their position.
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdio>

#include "engine/files.h"
#include "engine/test_folder.h"

namespace {

// Holds the markup of one component and the complaint expected for it, which begins with the line
// number inside that markup. The complaint stays empty where a test looks at the whole output
// itself.
struct Mistake {
    const char* component;
    const char* complaint;
};

// Returns the errors reported for a package Main with these components, a component B and a package Other.
std::string Complaints(const std::vector<Mistake>& mistakes) {
    const TestFolder folder;
    const auto ui = folder.path / "ui";
    WriteFile(ui / "theme.xml", "<theme><color name='sea' value='#000000'/><text name='body'/></theme>");
    // The quoted English text of LOC_SEA runs over a line break, so LOC_WAVES is a part of that
    // text and not a key. A reader that split the table at every line break would accept
    // LOC_WAVES, which a test below expects to be reported.
    WriteFile(folder.path / "texts.csv", "id,en\n# LOC_COMMENT,\nLOC_SEA,\"Sea,\nLOC_WAVES\"\n");
    WriteFile(folder.path / "texts/mail.csv", "id,en\nLOC_MAIL,Mail\n");
    // The frame's graph takes its name from the attribute veil of the component that extends it.
    // With veil='Mask' a fade can therefore refer to a child named Mask.
    WriteFile(ui / "frames/Box.xml",
              "<component><graph name='Bg' named-by='veil'/><content/><transition name='FadeIn'/></component>");
    WriteFile(ui / "Main/package.xml", "<package/>");
    WriteFile(ui / "Main/B.xml", "<component><controller name='c1' pages='on off'/></component>");
    WriteFile(ui / "Other/package.xml", "<package/>");
    WriteFile(ui / "Other/D.xml", "<component/>");
    // The position in the vector becomes the file name, M0, M1 and so on. Components that refer to
    // each other by these names depend on their order.
    for (size_t i = 0; i < mistakes.size(); ++i) WriteFile(ui / fmt::format("Main/M{}.xml", i), mistakes[i].component);

    // The tool's path is relative, so the test must run in the folder that contains tools. Its
    // error output is joined to the normal output, because popen only reads the latter.
    const std::string command =
        fmt::format("tools/make_ui {0}/ui {0}/texts {0}/code {0}/packed 2>&1", folder.path.string());
    std::string said;
    FILE* output = popen(command.c_str(), "r");
    // The variable is an int so that EOF stays distinct from every byte value.
    for (int c = std::fgetc(output); c != EOF; c = std::fgetc(output)) said += static_cast<char>(c);
    // The tool must fail exactly when it says something: a silent failure is as wrong as a
    // complaint with exit code 0.
    EXPECT_EQ(pclose(output) != 0, !said.empty()) << said;
    return said;
}

// Runs the tool once for all components and looks for each complaint in the joined output, so
// their order does not matter. The line break at the end makes sure that a message does not go on
// after the expected words.
void ExpectComplaints(const std::vector<Mistake>& mistakes) {
    const std::string said = Complaints(mistakes);
    for (size_t i = 0; i < mistakes.size(); ++i) {
        const std::string complaint = fmt::format("M{}.xml:{}\n", i, mistakes[i].complaint);
        EXPECT_NE(said.find(complaint), said.npos) << complaint << said;
    }
}

}  // namespace

TEST(MakeUi, ReportsMistakesInLayouts) {
    // Correct layouts must give no output at all. The last two show that a component can be used
    // by its name attribute, Raid, although its file is called M3.
    EXPECT_EQ(Complaints({{"<component><graph name='a' color='sea'/><use type='B'/></component>", ""},
                          {"<component><text text='LOC_SEA'/><input prompt='LOC_MAIL'/></component>", ""},
                          {"<component extends='Box' veil='Mask'><graph name='Bg'/><transition name='FadeIn'><fade "
                           "of='Mask'/></transition></component>",
                           ""},
                          {"<component name='Raid'/>", ""},
                          {"<component><use type='Raid'/></component>", ""}}),
              "");
    ExpectComplaints({
        {"<component>\n<use type='Gone'/></component>", "2: <use> there is no component Gone"},
        {"<component><use type='Other/D'/></component>", "1: <use> Main/package.xml does not say that it needs Other"},
        {"<component><use type='B' c1='maybe'/></component>", "1: <use> there is no page maybe among: on off"},
        {"<component><text style='huge'/></component>", "1: <text> the theme has no text style huge"},
        {"<component><graph color='see'/></component>", "1: <graph> the theme has no colour see"},
        {"<component><image src='gone'/></component>", "1: <image> there is no picture gone"},
        {"<component><text text='LOC_SEE'/></component>", "1: <text> there is no text LOC_SEE"},
        {"<component><input prompt='LOC_WAVES'/></component>", "1: <input> there is no text LOC_WAVES"},
        {"<component><rich text='At [loc]LOC_SEE[/loc]'/></component>", "1: <rich> there is no text LOC_SEE"},
        {"<component><controller name='c' pages='a'/><text><on c='a' text='LOC_SEE'/></text></component>",
         "1: <on> there is no text LOC_SEE"},
        {"<component><controller name='c' pages='a' selected='b'/></component>",
         "1: <controller> there is no page b among: a"},
        {"<component><text widht='5'/></component>", "1: <text> has no widht"},
        {"<component><graph size='5'/></component>", "1: <graph> size=\"5\" should be two numbers"},
        {"<component><graph color='sea'><on/></graph></component>", "1: <on> has no controller"},
        {"<component><transition name='t'><fade of='x'/></transition></component>", "1: <fade> there is no child x"},
    });
    ExpectComplaints({
        {"<component><text name='a'/><row><graph name='a'/></row></component>",
         "1: <graph> has the name a, as line 1 has"},
        {"<component extends='Boks'/>", "1: <component> there is no frame Boks among: Box"},
        {"<component><graph></component>", "1: mismatched tag"},
    });
    // These need a call of their own, since they name each other as M0 and M1 and so must be the
    // first two. Each file reports the circle starting from itself.
    ExpectComplaints({{"<component><use type='M1'/></component>", "1: <component> contains itself: M0 > M1 > M0"},
                      {"<component><use type='M0'/></component>", "1: <component> contains itself: M1 > M0 > M1"}});
    // Only the beginning of the message is compared. The second file with the same id is the one
    // that gets the complaint.
    EXPECT_NE(Complaints({{"<component id='x'/>", ""}, {"<component id='x'/>", ""}})
                  .find("M1.xml:1: <component> has the id of"),
              std::string::npos);
    EXPECT_NE(Complaints({{"<component name='B'/>", ""}}).find("M0.xml:1: <component> has the name of"),
              std::string::npos);
}
