// The component of the first scene: installs the manifests and loads the launcher's scene.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "base/task.h"
#include "engine/scene/component.h"

ENUM(LoadMode, LoadByName, LoadByNameWithoutExtension)

class Startup : public Component {
public:
    std::string downloadURL, imagesURL;  // of the data host, unless the account server has provided others
    bool autoUpdate = false;             // downloads newer manifests first
    std::vector<std::string> loadKeys = {"Scenes", "Prefabs"};  // assets in these folders get a short name
    LoadMode loadMode = LoadMode::LoadByNameWithoutExtension;
    std::string nextScene = "Splash";
    bool loggable = false;  // logs where assets come from
    FIELDS(downloadURL, imagesURL, autoUpdate, loadKeys, loadMode, nextScene, loggable)

private:
    void Start() override { Run(); }
    Task<> Run();
    Task<> UpdateManifests();
    Task<bool> LoadNextScene();
};
