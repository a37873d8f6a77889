// Starts the outside services that this device has, with the first scene, and then removes itself.
#pragma once

#include "engine/scene/component.h"

class SDKInitializer : public Component {
    void Start() override;
};
