// A number that the player changes by tilting the device. It returns to its default when the device rests.
#pragma once

#include "base/tracked.h"
#include "framework/device/gyro_manager.h"

class GyroBase : public Tracked {
public:
    // The value stays within maxValue of the default. `speed` is the change per second for the weakest tilt.
    GyroBase(float maxValue, float defaultValue, float speed, bool isLandscape, Callback<void(float)> valueChanged);
    ~GyroBase();

    void ResetLandscape();
    void ResetPortrait();

private:
    void TransToDefault();
    void TransToAdd(int difference) { Move(static_cast<float>(difference)); }
    void TransToReduce(int difference) { Move(static_cast<float>(-difference)); }
    void Move(float strength);

    const float mMaxValue, mDefaultValue, mSpeed;
    const Callback<void(float)> mValueChanged;
    float mCurrentValue;
    float mBackSpeed = 0;
    float mRestTime = 0;  // seconds
};
