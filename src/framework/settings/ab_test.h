// Switches that are on for some players only, to see how a change of the game does.
#pragma once

#include <cstdint>
#include <string_view>

#include "base/singleton.h"

enum class AB_TEST_SWITCH { DISABLE_1ST_STORY };

class ABTest : public Singleton<ABTest> {
public:
    // The key puts the player into plan A, which changes nothing, or into plan B, which leaves out the opening story.
    void Init(std::string_view abTestKey);

    // 1 for plan B. Throws for a key of less than four bytes; a blank one is plan A.
    static int PickABTesting(std::string_view abTestKey);

    void EnableSwitch(AB_TEST_SWITCH switchType) { mABTestMask |= Bit(switchType); }
    bool IsSwitchEnabled(AB_TEST_SWITCH switchType) const { return mABTestMask & Bit(switchType); }
    int Mask() const { return static_cast<int>(mABTestMask); }

private:
    static uint32_t Bit(AB_TEST_SWITCH switchType) { return uint32_t{1} << static_cast<int>(switchType); }

    uint32_t mABTestMask = 0;
};
