// Loads a list of scenes on top of its own.
#pragma once

#include "base/task.h"
#include "engine/scene/component.h"

class AdditiveSceneLoader : public Component {
public:
    std::vector<std::string> sceneArray;  // paths of the scenes
    FIELDS(sceneArray)

    // Reports the progress every frame: the number of loaded scenes, plus a fraction for each scene that is still
    // loading. Reports 1 if there are no scenes.
    Task<> LoadAllScene(Callback<void(float)> callback);
    void LoadAllScene(std::vector<std::string> paths, Callback<void(float)> callback);
};
