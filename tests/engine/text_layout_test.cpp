/*
 * Checks how styled text is broken into lines, aligned and turned into glyphs. Most tests call
 * LayOutText() and look at the places, lines, links and quads of its result; the button test also
 * draws it and looks at the pixels. Offsets count UTF-8 bytes and not characters, which explains
 * the expected numbers: a Cyrillic letter takes 2 bytes, a Chinese or Japanese character 3.
 */
#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include "base/singleton.h"
#include "engine/draw/graphics_device.h"
#include "engine/text/fonts.h"

namespace {

class TextLayoutTest : public testing::Test {
protected:
    // Drops the fonts that a test has set, so that the next one starts with the defaults.
    ~TextLayoutTest() override { DestroySingletons(); }
};

TextRun Plain(const std::string& text, float size = 20) { return {text, {.size = size}, {}, {}}; }

TEST_F(TextLayoutTest, BreaksLinesByTheRulesOfEachWritingSystem) {
    const struct {
        const char* text;
        std::vector<size_t> lineStarts;
    } cases[] = {
        {"one two", {0}},
        {"one two three four", {0, 8}},
        {"one\ntwo\n", {0, 4}},
        {"", {}},
        {"Непотопляемый", {0, 16}},  // a word longer than the line
        {"海戦の準備を始める。", {0, 15}},
        {"海戦の準備。", {0, 12}},                // a full stop must not start a line
        {"训练船员即可提升等级吧", {0, 15, 27}},  // the last character must not be alone
    };
    for (const auto& item : cases) {
        // At size 20, five Chinese or Japanese characters take 100 of the 105 units, so a line
        // normally breaks after 15 bytes. Before a full stop it breaks after 12, to take a
        // character along. In the last case, the second line gives up its fifth character, so that
        // two are left for the third.
        const TextLayout layout = LayOutText({Plain(item.text)}, {.width = 105});
        std::vector<size_t> starts;
        // No line has the number -1, so the first character always counts as a line start. Empty
        // text has no characters and therefore no starts, but it still has a line.
        int line = -1;
        for (const TextPlace& place : layout.places)
            if (place.line != std::exchange(line, place.line)) starts.push_back(place.offset);
        EXPECT_EQ(starts, item.lineStarts) << item.text;
        EXPECT_GE(layout.lines.size(), 1u);
        EXPECT_LE(layout.size.x, 105);
    }
}

// Returns the first and last row with bright pixels.
std::pair<int, int> InkRows(const Image& image) {
    // Without any ink, the result is the height and -1, which fails the minimum height check of
    // the caller.
    int top = image.Height(), bottom = -1;
    for (int y = 0; y < image.Height(); ++y)
        for (int x = 0; x < image.Width(); ++x)
            if (image.At(x, y).r > 100) top = std::min(top, y), bottom = y;
    return {top, bottom};
}

TEST_F(TextLayoutTest, LooksCentredInAButton) {
    const auto device = GraphicsDevice::WithoutDisplay(120, 48);
    for (const char* text : {"HELP", "БОРТ", "確認", "확인"})
        for (const float scale : {1.0f, 1.5f}) {
            // Box and font size are divided by the scale and the transform multiplies them again.
            // The text thus covers the same pixels at both scales, and the same limits apply.
            const TextBox box{.width = 120 / scale,
                              .height = 48 / scale,
                              .align = TextAlign::Center,
                              .verticalAlign = TextAlign::Center,
                              .pixelsPerUnit = scale};
            DrawList list;
            list.state.transform = glm::mat3x2(scale, 0, 0, scale, 0, 0);
            DrawText(list, LayOutText({Plain(text, 24 / scale)}, box));
            device->BeginFrame();
            device->Draw(list);
            const auto [top, bottom] = InkRows(*device->ReadFrame());
            EXPECT_GE(bottom - top, 15) << text;
            // Compares the empty rows above the ink with those below it, in an image of 48 rows.
            // The ink counts and not the line height, because that is what the eye sees.
            EXPECT_NEAR(top, 47 - bottom, 2) << text;
            // All glyphs of a text must go into a single draw call.
            EXPECT_EQ(device->Counters().drawCalls, 1);
        }
}

TEST_F(TextLayoutTest, IgnoresTheEmptyHalfOfAFinalPunctuationMark) {
    const auto begin = [](const char* text) {
        return LayOutText({Plain(text)}, {.width = 100, .align = TextAlign::Center}).lines[0].x;
    };
    // Two characters of 20 leave (100 - 40) / 2 = 30 on the left. A final mark counts for half its
    // width, (100 - 50) / 2 = 25, but a leading one counts in full, (100 - 60) / 2 = 20.
    EXPECT_FLOAT_EQ(begin("胜利"), 30);
    EXPECT_FLOAT_EQ(begin("胜利！"), 25);
    EXPECT_FLOAT_EQ(begin("！胜利"), 20);
}

TEST_F(TextLayoutTest, MixesStylesPicturesAndLinks) {
    const auto coin = std::make_shared<Image>(8, 8);
    const std::vector<TextRun> runs = {
        Plain("Pay "),
        {"", {}, coin, {30, 30}},
        {"100 now", {.size = 20, .underline = true, .outline = 2, .link = "pay"}, {}, {}},
    };
    const TextLayout wide = LayOutText(runs, {});
    // 4 characters, 1 picture and 7 characters. The picture has a place of its own but no bytes,
    // so the character after it has the same offset, 4.
    ASSERT_EQ(wide.places.size(), 12u);
    EXPECT_EQ(wide.places[4].place.width, 30);
    EXPECT_EQ(wide.places[4].offset, 4u);
    EXPECT_EQ(wide.places[5].offset, 4u);
    EXPECT_GE(wide.size.y, 30);
    ASSERT_EQ(wide.links.size(), 1u);
    EXPECT_FLOAT_EQ(wide.links[0].place.Right(), wide.size.x);
    const auto isCoin = [&](const TextQuad& quad) { return quad.image == coin; };
    EXPECT_EQ(std::count_if(wide.quads.begin(), wide.quads.end(), isCoin), 1);

    // Slightly too narrow for one line, so the text breaks at the space inside the link.
    const TextLayout narrow = LayOutText(runs, {.width = wide.size.x - 5});
    EXPECT_EQ(narrow.lines.size(), 2u);
    EXPECT_EQ(narrow.links.size(), 2u);  // one part on each line
}

TEST_F(TextLayoutTest, WritesHebrewFromTheRight) {
    const std::string noto = "/usr/share/fonts/truetype/noto/NotoSans";
    // Needs the Noto fonts installed at this path. The first file lacks Hebrew letters, which come
    // from the second.
    Fonts::Instance().Set("names", {{noto + "-Regular.ttf", noto + "Hebrew-Regular.ttf"}, {}});
    std::vector<size_t> order;
    for (const TextPlace& character : LayOutText({{"a אב ג z", {.font = "names"}, {}, {}}}, {}).places)
        order.push_back(character.offset);
    // The places run from left to right on the screen. The Hebrew part, bytes 2 to 8, appears
    // reversed as a whole, including its inner space at 6, while the Latin letters around it keep
    // their order.
    EXPECT_EQ(order, (std::vector<size_t>{0, 1, 7, 6, 4, 2, 9, 10}));
}

// Names from players and servers can contain anything.
TEST_F(TextLayoutTest, KeepsUnusualCharactersWithinTheirLines) {
    const auto often = [](const std::string& text) {
        std::string all;
        for (int i = 0; i < 200; ++i) all += text;
        return all;
    };
    const std::string texts[] = {
        "Ahoy \U0001F1E9\U0001F1EA",  // a flag
        "\U0001F1E9",                 // half a flag
        often("\U0001F1EB\U0001F1F7"),
        "a\uFFFF\uFFFE\U0010FFFFz",
        "a" + often("\u0301"),  // accents above
        "Ahoy, g" + often("\u0323\u0331") + "reat ones",
        "\u6211" + often("\u0302\u0316"),
        often("\u0301"),
        often("\u202E\u200D\uFE0F"),
    };
    // Accents may stick out of the text by this much, but a pile of 200 must not grow over the
    // neighbouring lines.
    constexpr float kSize = 20, kBeyond = 0.3f * kSize;
    for (const std::string& text : texts) {
        const TextLayout layout = LayOutText({Plain(text, kSize)}, {.width = 300});
        EXPECT_LE(layout.size.x, 300) << text;
        for (const TextQuad& quad : layout.quads) {
            EXPECT_GE(quad.place.y, -kBeyond) << text;
            EXPECT_LE(quad.place.Bottom(), layout.size.y + kBeyond) << text;
        }
    }
    // Without wrapping, line breaks in the text do not start new lines either.
    EXPECT_EQ(LayOutText({Plain("A\n\nname\n")}, {.wrap = false}).lines.size(), 1u);
    // Some languages need two accents on a letter.
    const auto glyphs = [](const char* text) { return LayOutText({Plain(text)}, {}).quads.size(); };
    // Each letter gives three quads, itself and two accents, and the space gives none.
    EXPECT_EQ(glyphs("x\u0302\u0301 X\u0302\u0301"), 6u);
}

TEST_F(TextLayoutTest, SurvivesBrokenTextAndUnknownFonts) {
    // The byte ff never occurs in UTF-8, and e6 starts a sequence that z does not continue. Each
    // bad byte must still get a place, and the z must not be swallowed.
    const TextLayout layout = LayOutText({{"a\xff\xe6z", {.font = "nowhere"}, {}, {}}}, {});
    EXPECT_GE(layout.places.size(), 3u);
    EXPECT_GT(layout.size.x, 0);
    // There is no result to compare here. Layout only has to return for a size of zero and for
    // very large glyphs and outlines.
    for (const float size : {0.0f, 900.0f, 3000.0f}) LayOutText({{"W", {.size = size, .outline = size}, {}, {}}}, {});
}

}  // namespace
