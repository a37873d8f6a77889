/*
 * Derives a player's switches from the start of a key. Init clears the mask first, so a second
 * call replaces the earlier result.
 */
#include "framework/settings/ab_test.h"

#include <stdexcept>

#include "base/bytes.h"
#include "base/trimmed.h"

void ABTest::Init(std::string_view abTestKey) {
    mABTestMask = 0;
    if (PickABTesting(abTestKey) == 1) EnableSwitch(AB_TEST_SWITCH::DISABLE_1ST_STORY);
}

int ABTest::PickABTesting(std::string_view abTestKey) {
    // This test comes first, so a blank key shorter than four bytes does not throw.
    if (IsBlank(abTestKey)) return 0;
    if (abTestKey.size() < 4) throw std::invalid_argument("the key of an A/B test has at least four bytes");
    return ReadFrom<int32_t>(abTestKey.data(), std::endian::little) % 2;
}
