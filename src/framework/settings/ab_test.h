// A/B tests: switches that are on only for some players.
#pragma once

#include <cstdint>
#include <string_view>

#include "base/singleton.h"

enum class AB_TEST_SWITCH { DISABLE_1ST_STORY };

class ABTest : public Singleton<ABTest> {
public:
    // The key assigns the player to plan A, which changes nothing, or plan B, which skips the opening story.
    void Init(std::string_view abTestKey);

    // Returns 1 for plan B, and 0 for plan A or a blank key. Throws if the key has less than four bytes.
    static int PickABTesting(std::string_view abTestKey);

    void EnableSwitch(AB_TEST_SWITCH switchType) { mABTestMask |= Bit(switchType); }
    bool IsSwitchEnabled(AB_TEST_SWITCH switchType) const { return mABTestMask & Bit(switchType); }
    int Mask() const { return static_cast<int>(mABTestMask); }

private:
    static uint32_t Bit(AB_TEST_SWITCH switchType) { return uint32_t{1} << static_cast<int>(switchType); }

    uint32_t mABTestMask = 0;
};
