/*
 * Reads curves from text and checks their values at the keys, between them and beyond both ends,
 * where the nearest key's value holds.
 */
#include "engine/curve.h"

#include <gtest/gtest.h>

namespace {

Curve Read(const std::string& keys) {
    const auto blocks = ParseTextFile("Test { keys = " + keys + " }", "test");
    Curve curve;
    curve.ReadText(*blocks[0].Find("keys"), FieldReader("test", nullptr));
    return curve;
}

TEST(Curve, RunsThroughItsKeys) {
    const Curve line = Read("[ (0, 0, 1), (1, 1, 1) ]");
    for (const float time : {0.0f, 0.25f, 0.5f, 1.0f}) EXPECT_FLOAT_EQ(line.At(time), time);
    EXPECT_EQ(line.At(-1), 0);
    EXPECT_EQ(line.At(2), 1);

    // The keys are unsorted, so reading has to order them. Between flat keys 0 and 10, the middle
    // is 5.
    const Curve wave = Read("[ (2, 10), (0, 0), (4, 0, -5, 0) ]");  // flat at the first two keys, steep at the end
    EXPECT_FLOAT_EQ(wave.At(1), 5);
    EXPECT_FLOAT_EQ(wave.At(2), 10);
    EXPECT_NEAR((wave.At(4) - wave.At(3.99f)) / 0.01f, -5, 0.1);
    EXPECT_EQ(Curve().At(1), 0);
    EXPECT_THROW(Read("[ (0, 0), 5 ]"), std::runtime_error);
}

}  // namespace
