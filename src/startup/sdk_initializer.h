// A component of the first scene: starts analytics, adverts and other external services, then removes itself.
#pragma once

#include "engine/scene/component.h"

class SDKInitializer : public Component {
    void Start() override;
};
