/*
 * Checks that nesting is limited to 64 levels, where ParseJson throws and TryParseJson returns
 * null.
 */
#include "base/json.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

TEST(Json, TooDeeplyNestedTextIsRefused) {
    const auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    EXPECT_EQ(ParseJson(nested(64)).dump(), nested(64));
    EXPECT_THROW(ParseJson(nested(65)), std::runtime_error);
    // The key ends in an escaped backslash, so the quote after it closes the text and the brackets
    // count.
    EXPECT_TRUE(TryParseJson(R"({"a\\": )" + nested(200'000) + "}").is_null());
    EXPECT_TRUE(TryParseJson("{").is_null());

    const std::string brackets(100, '[');  // brackets within a text are not nesting
    // Here the quote itself is escaped, so the text goes on and its 100 brackets must not count.
    EXPECT_EQ(ParseJson(R"(["\")" + brackets + R"("])")[0], '"' + brackets);
}
