// Counts the objects in all loaded scenes, to detect leftovers.
#pragma once

#include "engine/scene/scenes.h"

inline int CountObjects(const SceneObject& object) {
    int count = 1;
    for (const auto& child : object.Children()) count += CountObjects(*child);
    return count;
}

inline int CountObjects() {
    int count = 0;
    for (const auto& scene : Scenes::Instance().All())
        for (const auto& root : scene->Roots()) count += CountObjects(*root);
    return count;
}
