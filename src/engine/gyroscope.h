// The orientation of the device.
#pragma once

#include "base/singleton.h"
#include "engine/math.h"

struct Gyroscope : Singleton<Gyroscope> {
    bool isEnabled = false;
    Vector3 gravity{0};  // relative to the device: x to the right of its screen, y up, z out of it
};
