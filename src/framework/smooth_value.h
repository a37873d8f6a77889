// A number that moves to its target at a steady speed, in game time.
#pragma once

#include <algorithm>
#include <cmath>

#include "base/clock.h"

class SmoothValue {
public:
    SmoothValue(float value, float speed) : Speed(speed) { SetValue(value, value); }

    float Speed;  // in a second

    float TargetValue() const { return mTargetValue; }
    void SetTargetValue(float target) { SetValue(target, Value()); }
    void SetValue(float target, float value) {
        mTargetValue = target;
        mStartValue = value;
        mStartTime = Clock::Instance().game.Now();
    }

    float Value() const {
        const float way = std::abs(Speed) * static_cast<float>(Clock::Instance().game.Now() - mStartTime);
        return mStartValue + std::clamp(mTargetValue - mStartValue, -way, way);
    }

private:
    float mStartValue = 0, mTargetValue = 0;
    double mStartTime = 0;
};
