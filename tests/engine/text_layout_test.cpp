#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include "base/singleton.h"
#include "engine/draw/graphics_device.h"

namespace {

TextRun Plain(const std::string& text, float size = 20) { return {text, {.size = size}, {}, {}}; }

TEST(TextLayout, BreaksLinesWhereTheScriptAllows) {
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
    };
    for (const auto& item : cases) {
        const TextLayout layout = LayOutText({Plain(item.text)}, {.width = 105});
        std::vector<size_t> starts;
        int line = -1;
        for (const TextPlace& place : layout.places)
            if (place.line != std::exchange(line, place.line)) starts.push_back(place.offset);
        EXPECT_EQ(starts, item.lineStarts) << item.text;
    }
    DestroySingletons();
}

}  // namespace
