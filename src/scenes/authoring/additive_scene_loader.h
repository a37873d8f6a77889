// Loads a list of scenes on top of its own.
#pragma once

#include "base/task.h"
#include "engine/scene/component.h"

class AdditiveSceneLoader : public Component {
public:
    std::vector<std::string> sceneArray;
    FIELDS(sceneArray)

    // Calls back every frame with the number of loaded scenes plus the progress of the others.
    Task<> LoadAllScene(Callback<void(float)> callback);
    void LoadAllScene(std::vector<std::string> paths, Callback<void(float)> callback);
};
