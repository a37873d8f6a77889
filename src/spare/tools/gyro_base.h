// A number that the player moves by tilting the device, and that goes back when the device rests.
#pragma once

#include "base/tracked.h"
#include "framework/device/gyro_manager.h"

class GyroBase : public Tracked {
public:
    // It stays within maxValue of the default. Speed is what a second of the weakest tilt adds.
    GyroBase(float maxValue, float defaultValue, float speed, bool isLandscape, Callback<void(float)> valueChanged);
    ~GyroBase();

    // To the default, from which the axis starts anew.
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
