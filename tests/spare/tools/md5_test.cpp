/*
 * Checks MD5 hashes, which are written in upper-case hexadecimal.
 */
#include "spare/tools/md5.h"

#include <gtest/gtest.h>

TEST(Md5, HashesTextsAsAscii) {
    EXPECT_EQ(Utils::CalculateMD5Hash(""), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(Utils::CalculateMD5Hash("abc"), "900150983CD24FB0D6963F7D28E17F72");
    // Each character outside ASCII counts as one question mark, however many bytes it has.
    EXPECT_EQ(Utils::CalculateMD5Hash("é海⚓"), Utils::CalculateMD5Hash("???"));
}
