/*
 * Compresses a long text and an empty one and expects both back unchanged, while truncated or
 * foreign input must throw.
 */
#include "framework/storage/gzip.h"

#include <gtest/gtest.h>

TEST(GZip, PacksAndUnpacks) {
    std::string text;
    // The remainders repeat after 1000 rounds, which makes the text compressible.
    for (int i = 0; i < 100'000; ++i) text += std::to_string(i * 7919 % 1000);
    const std::string packed = GZipCompress(text);
    EXPECT_LT(packed.size(), text.size() / 2);
    EXPECT_EQ(GZipDecompress(packed), text);
    EXPECT_EQ(GZipDecompress(GZipCompress("")), "");
    EXPECT_THROW(GZipDecompress(std::string_view(packed).substr(0, packed.size() / 2)), std::runtime_error);
    EXPECT_THROW(GZipDecompress("no gzip at all"), std::runtime_error);
}
