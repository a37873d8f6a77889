/*
 * Checks how numbers, byte counts, ship attributes, colours and pictures become text. The unit
 * letters and attribute names come from a small test database, which must be open before the first
 * conversion.
 */
#include "framework/text/number_text.h"

#include <gtest/gtest.h>

#include "base/singleton.h"
#include "config/attribute_text.h"
#include "config/localization_manager.h"
#include "config/localized_units.h"
#include "config/test_database.h"
#include "framework/text/markup_text.h"

namespace {

TEST(NumberText, ShortFormsInThePlayersLanguage) {
    OpenTestDatabase(R"(
        insert into l_common_raw (id, en) values ('LOC_KILO', 'K'), ('LOC_MILLION', 'M');
        insert into l_ships_raw (id, en) values ('LOC_ATTR_CRIT_DMG', 'Critical damage');)");
    using namespace HotfixUtils;
    // The second argument is the value from which thousands are shortened, the third the one for
    // millions.
    EXPECT_EQ(ToKiloOrMillion(99999, 100000, 1000000), "99,999");
    EXPECT_EQ(ToKiloOrMillion(100000, 100000, 1000000), "100K");
    EXPECT_EQ(ToKiloOrMillion(1000000, 100000, 1000000), "1M");
    // The value itself is compared, not its magnitude: -1500 lies below 1000 and only gets its
    // separator.
    EXPECT_EQ(ToKiloOrMillion(-1500, 1000, 1000000), "-1,500");
    EXPECT_EQ(ToKilo(2500), "2K");  // halves are rounded to the even number
    // 999.999 rounds up to 1,000 and keeps the K, since ToKilo knows no millions.
    EXPECT_EQ(ToKilo(999999), "1,000K");
    EXPECT_EQ(Utils::ToThousand(INT64_MAX), "9,223,372,036,854,775,807");
    EXPECT_EQ(Utils::ToThousand(1234.9f), "1,234");
    // The fraction is cut off, and no minus sign may remain in front of the zero.
    EXPECT_EQ(Utils::ToThousand(-0.5f), "0");
    EXPECT_EQ(Utils::FormatBytes(1536) + " " + Utils::FormatBytes(1 << 20) + " " + Utils::FormatBytes(1023) + " " +
                  Utils::FormatBytes(-5),
              "1.5 KB 1 MB 1023 B 0 B");

    EXPECT_EQ(GetAttrLocName(EnumShipInfoAttr::CRIT_DMG), "Critical damage");
    EXPECT_EQ(GetAttrValueText(1234.5f, 0, true), "1,234");
    EXPECT_EQ(GetAttrValueText(0.165f, 1, true), "17%");  // the float is slightly above 0.165
    EXPECT_EQ(GetAttrValueText(0.165f, 1, false), "16");  // but its product with 100 isn't above 16.5
    DestroySingletons();

    EXPECT_EQ(Utils::GetRoundToIntFloatValue(2.5f, false), 2);
    // With true, two decimals are kept: 12.5 hundredths round to the even 12.
    EXPECT_NEAR(Utils::GetRoundToIntFloatValue(0.125f, true), 0.12f, 1e-6);
}

TEST(MarkupText, ColoursAndPictures) {
    // Half of 255 rounds up to 128, which is 80 in hexadecimal; -1 is clamped to 00, and the
    // fourth component is left out.
    EXPECT_EQ(Utils::WrapColor("hot", {1, 0.5f, -1, 0}), "[color=#FF8000]hot[/color]");
    EXPECT_EQ(Utils::GetImageText("ui://Common/coin", 26, 24), "<img src='ui://Common/coin' width='26' height='24'/>");
    EXPECT_EQ(Utils::GetImageText("ui://Common/coin", 20), "<img src='ui://Common/coin' width='26' height='26'/>");
}

}  // namespace
