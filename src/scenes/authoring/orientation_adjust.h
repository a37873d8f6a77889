// Rotates the screen with the device, if the scene allows it. The first instance exists until the program ends.
#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/screen.h"

class OrientationAdjust : public Component {
public:
    std::vector<ScreenOrientation> _supportedOrientations;
    FIELDS(_supportedOrientations)

    void Awake() override;
    void Update() override;

private:
    static inline Ref<OrientationAdjust> sInstance;
};
