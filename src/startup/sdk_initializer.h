// Starts this device's external services with the first scene, then removes itself.
#pragma once

#include "engine/scene/component.h"

class SDKInitializer : public Component {
    void Start() override;
};
