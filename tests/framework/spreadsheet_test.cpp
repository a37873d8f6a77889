/*
 * Checks the conversion of cell texts to typed values and the lookup of cells by column name.
 */
#include "framework/spreadsheet.h"

#include <gtest/gtest.h>

namespace {

TEST(Spreadsheet, CellsBecomeWhatTheyAreAskedFor) {
    EXPECT_EQ(ExcelDataValue(" 12 ").To<int>(), 12);
    // An empty cell counts as zero, while malformed text throws, as shown below.
    EXPECT_EQ(ExcelDataValue("").To<float>(), 0);
    EXPECT_TRUE(ExcelDataValue("True").To<bool>());
    EXPECT_FALSE(ExcelDataValue("0").To<bool>());
    EXPECT_EQ(ExcelDataValue("1.5,-2,3").To<Vector3>(), Vector3(1.5f, -2, 3));
    EXPECT_EQ(ExcelDataValue("1,2,3").ToList<int>(), (std::vector{1, 2, 3}));
    // Texts in a list keep their spaces, unlike the single number above.
    EXPECT_EQ(ExcelDataValue("a, b").ToList<std::string>(), (std::vector<std::string>{"a", " b"}));
    EXPECT_THROW(ExcelDataValue("yes").To<bool>(), std::invalid_argument);
    EXPECT_THROW(ExcelDataValue("12x").To<int>(), std::invalid_argument);
    // The number of parts has to fit the vector; extra ones aren't dropped.
    EXPECT_THROW(ExcelDataValue("1,2,3").To<Vector2>(), std::invalid_argument);
}

TEST(Spreadsheet, FindsCellsByColumn) {
    ExcelDataSheet sheet;
    sheet.Headers = {{.Name = "id"}, {.Name = "speed"}};
    sheet.Records = {{.LineIndex = 5, .Values = {ExcelDataValue("7"), ExcelDataValue("30")}}};
    // The position of the name in Headers selects the value: "speed" is second, so 30.
    EXPECT_EQ(sheet.Value(sheet.Records[0], "speed").To<int>(), 30);
    EXPECT_THROW(sheet.Value(sheet.Records[0], "range"), std::invalid_argument);
}

}  // namespace
