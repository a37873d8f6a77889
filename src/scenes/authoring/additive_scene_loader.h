// Loads some scenes on top of its own.
#pragma once

#include "base/task.h"
#include "engine/scene/component.h"

class AdditiveSceneLoader : public Component {
public:
    std::vector<std::string> sceneArray;  // their paths
    FIELDS(sceneArray)

    // The callback hears in every frame how many have come, with the shares of those on their way. Without any: 1.
    Task<> LoadAllScene(Callback<void(float)> callback);
    void LoadAllScene(std::vector<std::string> paths, Callback<void(float)> callback);
};
