/*
 * Checks both alphabets of Base64, with and without padding, and that malformed text gives an
 * empty result instead of an exception.
 */
#include "base/base64.h"

#include <gtest/gtest.h>

TEST(Base64, EncodesAndDecodes) {
    EXPECT_EQ(ToBase64("ab"), "YWI=");
    for (const std::string& bytes : {std::string(), std::string("\0\xFF\xFE", 3), std::string("abcd")})
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    // The three bytes split into 62, 63, 60 and 63, so both characters that differ between the
    // alphabets occur.
    EXPECT_EQ(ToBase64Url("\xFB\xFF?"), "-_8_");
    EXPECT_EQ(ToBase64Url("a"), "YQ");
    EXPECT_FALSE(FromBase64("YWI"));
    EXPECT_FALSE(FromBase64("!!!!"));
}
