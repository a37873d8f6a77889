// Detects when and how strongly the player tilts the device. The listener must call Update every frame.
#pragma once

#include "base/event.h"
#include "engine/math.h"
#include "framework/manager_base.h"

class GyroManager : public ManagerBase<GyroManager> {
public:
    enum class EDeviceType { Default, PortraitUp, PortraitDown, LandscapeLeft, LandscapeRight };
    enum class EGyroType { NoRotate, ToUp, ToDown, ToLeft, ToRight };

    // Raises one of these events every frame. The argument is the strength of the tilt.
    struct Axis {
        Event<> TransToDefault;    // the device is not being tilted
        Event<int> TransToAdd;     // tilted to the right or up
        Event<int> TransToReduce;  // tilted to the left or down

        EDeviceType deviceType = EDeviceType::Default;
        EGyroType gyroType = EGyroType::NoRotate;
        int difference = 0;
        Vector2 last{0};  // last measured gravity along this axis and along the device's z axis
    };
    Axis Landscape, Portrait;

    void SetGyroEnable(bool isEnable);
    void ResetLandscape();
    void ResetPortrait();
    void Update() override;

private:
    static Vector2 ReadLandscape();
    static Vector2 ReadPortrait();

    bool mIsEnable = false;
};
