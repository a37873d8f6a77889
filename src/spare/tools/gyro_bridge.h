// A GyroBase that can be stopped before its owner is destroyed.
#pragma once

#include <optional>

#include "spare/tools/gyro_base.h"

class GyroBridge {
public:
    GyroBridge(float maxValue, float defaultValue, float speed, bool isLandscape, Callback<void(float)> action) {
        mGyroBase.emplace(maxValue, defaultValue, speed, isLandscape, std::move(action));
    }

    void Clear() { mGyroBase.reset(); }
    void ResetLandscape() {
        if (mGyroBase) mGyroBase->ResetLandscape();
    }
    void ResetPortrait() {
        if (mGyroBase) mGyroBase->ResetPortrait();
    }

private:
    std::optional<GyroBase> mGyroBase;
};
