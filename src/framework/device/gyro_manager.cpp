#include "framework/device/gyro_manager.h"

#include "engine/gyroscope.h"

namespace {

using EGyroType = GyroManager::EGyroType;
using EDeviceType = GyroManager::EDeviceType;

constexpr float kPrecision = 0.015f;          // a tilt continues if gravity changes this much in a frame
constexpr float kToRotatePrecision = 0.025f;  // a tilt starts if gravity changes this much in a frame
constexpr float kStrength = 60;

// The vectors contain the gravity along the device's x and z axes. The direction of the tilt follows from the change
// along x, or from the sign of x if the screen has just turned over.
EGyroType LandscapeDirection(const Vector2& now, const Vector2& last) {
    bool toLeft;
    if (now.y < 0 && last.y < 0) toLeft = now.x < last.x;
    else if (now.y > 0 && last.y > 0) toLeft = now.x >= last.x;
    else if (now.y < last.y) toLeft = now.x > 0;
    else toLeft = now.x < 0;
    return toLeft ? EGyroType::ToLeft : EGyroType::ToRight;
}

EGyroType PortraitDirection(const Vector2& now, const Vector2& last) {
    bool toUp;
    if (now.y < 0 && last.y < 0) toUp = now.x >= last.x;
    else if (now.y > 0 && last.y > 0) toUp = now.x < last.x;
    else toUp = now.y < last.y;
    return toUp ? EGyroType::ToUp : EGyroType::ToDown;
}

template <class Direction>
void Classify(GyroManager::Axis& axis, const Vector2& now, Direction direction) {
    const float change = std::abs(now.x - axis.last.x);
    const bool isAtRest = change < (axis.gyroType == EGyroType::NoRotate ? kToRotatePrecision : kPrecision);
    axis.gyroType = isAtRest ? EGyroType::NoRotate : direction(now, axis.last);
    axis.difference = isAtRest ? 0 : static_cast<int>(change * kStrength);
    axis.last = now;
}

void Raise(const GyroManager::Axis& axis, EGyroType add) {
    if (axis.gyroType == EGyroType::NoRotate) axis.TransToDefault.Raise();
    else (axis.gyroType == add ? axis.TransToAdd : axis.TransToReduce).Raise(axis.difference);
}

EDeviceType BySign(float gravity, EDeviceType below, EDeviceType above) {
    return gravity < 0 ? below : gravity > 0 ? above : EDeviceType::Default;
}

}  // namespace

Vector2 GyroManager::ReadLandscape() {
    const Vector3& gravity = Gyroscope::Instance().gravity;
    return {gravity.x, gravity.z};
}

Vector2 GyroManager::ReadPortrait() {
    const Vector3& gravity = Gyroscope::Instance().gravity;
    return {gravity.y, gravity.z};
}

void GyroManager::SetGyroEnable(bool isEnable) {
    if (isEnable == mIsEnable) return;
    mIsEnable = isEnable;
    ResetLandscape();
    ResetPortrait();
    Gyroscope::Instance().isEnabled = isEnable;
}

void GyroManager::ResetLandscape() {
    Landscape.deviceType = EDeviceType::Default;
    Landscape.gyroType = EGyroType::NoRotate;
    Landscape.difference = 0;
    Landscape.last = ReadLandscape();
}

void GyroManager::ResetPortrait() {
    Portrait.deviceType = EDeviceType::Default;
    Portrait.gyroType = EGyroType::NoRotate;
    Portrait.difference = 0;
    Portrait.last = Vector2(0);  // as if the device had been lying flat, so that a device held upright counts as tilted
}

void GyroManager::Update() {
    if (!mIsEnable) return;
    const Vector2 landscape = ReadLandscape(), portrait = ReadPortrait();
    Landscape.deviceType = BySign(landscape.x, EDeviceType::LandscapeLeft, EDeviceType::LandscapeRight);
    Portrait.deviceType = BySign(portrait.x, EDeviceType::PortraitDown, EDeviceType::PortraitUp);
    Classify(Landscape, landscape, LandscapeDirection);
    Classify(Portrait, portrait, PortraitDirection);
    Raise(Landscape, EGyroType::ToRight);
    Raise(Portrait, EGyroType::ToUp);
}
