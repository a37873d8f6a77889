// Marks an object and everything below it as static.
#pragma once

#include "engine/scene/scene_object.h"

class StaticBatchHelper : public Component {
public:
    void Awake() override { Mark(Owner()); }

private:
    static void Mark(SceneObject& object) {
        object.isStatic = true;
        for (const auto& child : object.Children()) Mark(*child);
    }
};
