/*
 * Follows spreadsheet cells from text to typed values and through workbook files. A cell holds
 * text and is converted when a caller asks for a type; sheets of such cells are written to an
 * .xlsx file, a zip archive of XML parts, and read back. The last test assembles such an archive
 * by hand, so that reading is also checked apart from the writer.
 */
#include "spare/exports/spreadsheet.h"

#include <gtest/gtest.h>
#include <zip.h>

#include "engine/test_folder.h"
#include "spare/exports/excel_file.h"

namespace {

TEST(Spreadsheet, CellsAreConvertedToTheRequestedType) {
    // Blanks around a number are ignored, and an empty cell counts as zero instead of an error.
    EXPECT_EQ(ExcelDataValue(" 12 ").To<int>(), 12);
    EXPECT_EQ(ExcelDataValue("").To<float>(), 0);
    EXPECT_TRUE(ExcelDataValue("True").To<bool>());
    EXPECT_FALSE(ExcelDataValue("0").To<bool>());
    EXPECT_EQ(ExcelDataValue("+1.5, -2,3").To<Vector3>(), Vector3(1.5f, -2, 3));
    EXPECT_EQ(ExcelDataValue("1,2,3").ToList<int>(), (std::vector{1, 2, 3}));
    // Text elements keep their blanks, unlike numbers, so the second one is " b".
    EXPECT_EQ(ExcelDataValue("a, b").ToList<std::string>(), (std::vector<std::string>{"a", " b"}));
    // Text that doesn't fit the type throws instead of turning into a default; this includes
    // leftovers after a number and a surplus vector part.
    EXPECT_THROW(ExcelDataValue("yes").To<bool>(), std::invalid_argument);
    EXPECT_THROW(ExcelDataValue("12x").To<int>(), std::invalid_argument);
    EXPECT_THROW(ExcelDataValue("1,2,3").To<Vector2>(), std::invalid_argument);
}

TEST(Spreadsheet, FindsCellsByColumn) {
    ExcelDataSheet sheet;
    sheet.Headers = {{.Name = "id"}, {.Name = "speed"}};
    sheet.Records = {{.LineIndex = 5, .Values = {ExcelDataValue("7"), ExcelDataValue("30")}}};
    // The position of the name among the headers selects the value: "speed" is header 1, so
    // Values[1] is returned.
    EXPECT_EQ(sheet.Value(sheet.Records[0], "speed").To<int>(), 30);
    EXPECT_THROW(sheet.Value(sheet.Records[0], "range"), std::invalid_argument);
}

TEST(Spreadsheet, IsWrittenAndReadAsAWorkbook) {
    const TestFolder folder;
    const auto file = folder.path / "ships.xlsx";
    EXPECT_THROW(ReadExcelFile(file), std::runtime_error);
    // The ampersand and quotes here, like the angle brackets in the comment below, have to be
    // escaped in XML and restored on reading.
    ExcelDataSheet ships{.Name = "Ships & \"crews\""}, empty{.Index = 1, .Name = "empty"};
    // Thirty columns go past Z, the 26th, so that two-letter names are covered: index 28 is column
    // AC and 29 is AD.
    ships.Headers.resize(30);
    ships.Headers[28] = {"speed", "float", ARRAY_TYPE::COUNT, "in <knots>", "12"};
    // The first record has nothing but empty cells. It must still come back as a record, or the
    // second would move up to its place.
    ships.Records = {{5, std::vector<ExcelDataValue>(30)}, {6, std::vector<ExcelDataValue>(30)}};
    ships.Records[1].Values[28] = ExcelDataValue("30.5");
    ships.Records[1].Values[29] = ExcelDataValue("金刚");
    WriteExcelFile(file, {ships, empty});

    const auto sheets = ReadExcelFile(file);
    ASSERT_EQ(sheets.size(), 2);
    EXPECT_EQ(sheets[0].Name, ships.Name);
    EXPECT_EQ(sheets[0].Headers[28].ArrayType, ARRAY_TYPE::COUNT);
    EXPECT_EQ(sheets[0].Headers[28].Comment, "in <knots>");
    ASSERT_EQ(sheets[0].Records.size(), 2);
    EXPECT_EQ(sheets[0].Records[1].LineIndex, 6);
    EXPECT_EQ(sheets[0].Value(sheets[0].Records[1], "speed").To<float>(), 30.5f);
    EXPECT_EQ(sheets[0].Records[1].Values[29].ToString(), "金刚");
    EXPECT_TRUE(sheets[1].Records.empty());
}

// Written as by other programs: a separate list of texts, some with several formats, plain numbers, and no empty cells.
TEST(Spreadsheet, FilesOfOtherProgramsCanBeRead) {
    const TestFolder folder;
    const auto file = folder.path / "ships.xlsx";
    // The sheet is found in two steps: its r:id names a relationship, whose target is the path of
    // the part, here with a leading slash.
    const std::vector<std::pair<const char*, std::string>> parts = {
        {"xl/workbook.xml", R"(<workbook><sheets><sheet name="S" sheetId="4" r:id="rId9"/></sheets></workbook>)"},
        {"xl/_rels/workbook.xml.rels",
         R"(<Relationships><Relationship Id="rId9" Target="/xl/worksheets/s.xml"/></Relationships>)"},
        {"xl/sharedStrings.xml", R"(<sst><si><t>id</t></si><si><r><t>sp</t></r><r><t>eed</t></r></si></sst>)"},
        {"xl/worksheets/s.xml",
         R"(<worksheet><sheetData><row r="1"><c r="A1" t="s"><v>0</v></c><c r="C1" t="s"><v>1</v></c></row>
            <row r="7"><c r="C7"><v>30</v></c></row></sheetData></worksheet>)"}};
    zip* archive = zip_open(file.c_str(), ZIP_CREATE, nullptr);
    // The buffers aren't copied and are read in zip_close, so the texts in parts have to live
    // until then. The last 0 of zip_source_buffer leaves their ownership here.
    for (const auto& [name, text] : parts)
        zip_file_add(archive, name, zip_source_buffer(archive, text.data(), text.size(), 0), 0);
    zip_close(archive);

    const ExcelDataSheet sheet = ReadExcelFile(file).at(0);
    // Below the names the file has just row 7, yet that is the second record: the missing row 6
    // counts as an empty one.
    ASSERT_EQ(sheet.Records.size(), 2);
    // Column B is absent, so the place of a cell must come from its reference, C7, and not from
    // its order in the row.
    EXPECT_EQ(sheet.Value(sheet.Records[1], "speed").To<int>(), 30);
    EXPECT_TRUE(sheet.Value(sheet.Records[1], "id").IsEmpty());
}

}  // namespace
