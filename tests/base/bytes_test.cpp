/*
 * Checks that numbers are stored with the highest byte first unless little-endian is asked for,
 * and that hexadecimal text is parsed strictly.
 */
#include "base/bytes.h"

#include <gtest/gtest.h>

TEST(Bytes, NumbersInBothOrders) {
    std::string bytes(6, '\0');
    // Offset 2 shows that the first two bytes stay untouched.
    WriteTo(&bytes[2], 0x12345678u);
    EXPECT_EQ(ToHex(bytes), "000012345678");
    WriteTo(&bytes[2], 0x12345678, std::endian::little);
    EXPECT_EQ(ToHex(bytes), "000078563412");
    EXPECT_EQ(ReadFrom<uint32_t>("\xFF\xFF\xFF\xFE"), 4294967294u);
    EXPECT_EQ(ReadFrom<int32_t>("\xFF\xFF\xFF\xFE"), -2);
    EXPECT_EQ(ReadFrom<uint16_t>("\x9C\x40"), 40000);
    // Swapped, the bytes read 0x409C, which is 16540.
    EXPECT_EQ(ReadFrom<uint16_t>("\x9C\x40", std::endian::little), 16540);
}

TEST(Bytes, ReadsHexadecimalDigits) {
    EXPECT_EQ(FromHex("0a1B"), std::string("\x0A\x1B"));
    // An odd length, a letter beyond F, and a sign, which common number parsers would accept.
    for (const char* wrong : {"0a1", "0g", "-1"}) EXPECT_THROW(FromHex(wrong), std::invalid_argument) << wrong;
}
