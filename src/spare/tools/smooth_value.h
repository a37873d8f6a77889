// A number that moves to its target at constant speed, in game time.
#pragma once

#include <algorithm>
#include <cmath>

#include "base/clock.h"

// Stores only the start, the target and the time of the last setter call. Value() derives the rest
// on demand, so no update per frame is needed.
class SmoothValue {
public:
    SmoothValue(float value, float speed) : Speed(speed) { SetValue(value, value); }

    // The sign is ignored. Value() applies the speed to the whole time since the last setter call,
    // not just from the moment of a change.
    float Speed;  // per second

    float TargetValue() const { return mTargetValue; }
    // Value() is evaluated before SetValue() overwrites the start, so the movement goes on from
    // where it is.
    void SetTargetValue(float target) { SetValue(target, Value()); }
    void SetValue(float target, float value) {
        mTargetValue = target;
        mStartValue = value;
        mStartTime = Clock::Instance().game.Now();
    }

    float Value() const {
        // From 0 to 10 at speed 4, way is 4 after one second, which gives 4; after three it is 12,
        // and the clamp stops at 10. std::abs keeps the lower bound of the clamp below the upper.
        const float way = std::abs(Speed) * static_cast<float>(Clock::Instance().game.Now() - mStartTime);
        return mStartValue + std::clamp(mTargetValue - mStartValue, -way, way);
    }

    // The operators only combine the targets. The current value and the speed of the result are 0.
    friend SmoothValue operator+(const SmoothValue& a, float b) { return WithTarget(a.mTargetValue + b); }
    friend SmoothValue operator-(const SmoothValue& a, float b) { return WithTarget(a.mTargetValue - b); }
    friend SmoothValue operator*(const SmoothValue& a, float b) { return WithTarget(a.mTargetValue * b); }
    friend SmoothValue operator/(const SmoothValue& a, float b) { return WithTarget(a.mTargetValue / b); }
    friend SmoothValue operator+(const SmoothValue& a, const SmoothValue& b) { return a + b.mTargetValue; }
    friend SmoothValue operator-(const SmoothValue& a, const SmoothValue& b) { return a - b.mTargetValue; }
    friend SmoothValue operator*(const SmoothValue& a, const SmoothValue& b) { return a * b.mTargetValue; }
    friend SmoothValue operator/(const SmoothValue& a, const SmoothValue& b) { return a / b.mTargetValue; }

private:
    static SmoothValue WithTarget(float target) {
        SmoothValue result(0, 0);
        result.SetTargetValue(target);
        return result;
    }

    float mStartValue = 0, mTargetValue = 0;
    double mStartTime = 0;
};
