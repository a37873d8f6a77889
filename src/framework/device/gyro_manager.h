// Tells when the player tilts the device, and how strongly. It works while somebody listens: whoever does also calls
// Update every frame.
#pragma once

#include "base/event.h"
#include "engine/math.h"
#include "framework/manager_base.h"

class GyroManager : public ManagerBase<GyroManager> {
public:
    enum class EDeviceType { Default, PortraitUp, PortraitDown, LandscapeLeft, LandscapeRight };
    enum class EGyroType { NoRotate, ToUp, ToDown, ToLeft, ToRight };

    // One of the two ways to tilt it. One of the events is raised every frame; the number is the strength.
    struct Axis {
        Event<> TransToDefault;    // at rest
        Event<int> TransToAdd;     // to the right, or up
        Event<int> TransToReduce;  // to the left, or down

        EDeviceType deviceType = EDeviceType::Default;
        EGyroType gyroType = EGyroType::NoRotate;
        int difference = 0;
        Vector2 last{0};  // gravity along the axis, and z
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
