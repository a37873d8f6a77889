#include "spare/tools/gyro_base.h"

#include <algorithm>

#include "framework/time_manager.h"

namespace {

constexpr float kRestTimeBeforeReturn = 1;  // seconds
// Speeds at which the value starts and ends its return to the default, as fractions of the normal speed.
constexpr float kFirstBackSpeed = 0.8f, kLastBackSpeed = 0.3f;

}  // namespace

GyroBase::GyroBase(float maxValue, float defaultValue, float speed, bool isLandscape,
                   Callback<void(float)> valueChanged)
    : mMaxValue(maxValue),
      mDefaultValue(defaultValue),
      mSpeed(speed),
      mValueChanged(std::move(valueChanged)),
      mCurrentValue(defaultValue) {
    GyroManager& manager = GyroManager::Instance();
    GyroManager::Axis& axis = isLandscape ? manager.Landscape : manager.Portrait;
    axis.TransToDefault.Add(this, &GyroBase::TransToDefault);
    axis.TransToAdd.Add(this, &GyroBase::TransToAdd);
    axis.TransToReduce.Add(this, &GyroBase::TransToReduce);
    manager.SetGyroEnable(true);
}

GyroBase::~GyroBase() {
    EndLife();
    GyroManager& manager = GyroManager::Instance();
    if (!manager.Landscape.TransToDefault.HasListeners() && !manager.Portrait.TransToDefault.HasListeners())
        manager.SetGyroEnable(false);
}

void GyroBase::ResetLandscape() {
    mCurrentValue = mDefaultValue;
    GyroManager::Instance().ResetLandscape();
}

void GyroBase::ResetPortrait() {
    mCurrentValue = mDefaultValue;
    GyroManager::Instance().ResetPortrait();
}

void GyroBase::TransToDefault() {
    const auto seconds = static_cast<float>(TimeManager::DeltaTime());
    mRestTime += seconds;
    if (mRestTime <= kRestTimeBeforeReturn) return;
    mBackSpeed = std::max(mSpeed * kLastBackSpeed, mBackSpeed - mSpeed * seconds);
    const float step = mBackSpeed * seconds;
    mCurrentValue += std::clamp(mDefaultValue - mCurrentValue, -step, step);
    mValueChanged(mCurrentValue);
}

void GyroBase::Move(float strength) {
    mRestTime = 0;
    mBackSpeed = mSpeed * kFirstBackSpeed;
    const float moved = mCurrentValue + mSpeed * static_cast<float>(TimeManager::DeltaTime()) * strength;
    mCurrentValue = std::clamp(moved, mDefaultValue - mMaxValue, mDefaultValue + mMaxValue);
    mValueChanged(mCurrentValue);
}
