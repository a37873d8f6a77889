// The component of the very first scene: installs the manifests and loads the scene in which the launcher stands.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "base/task.h"
#include "engine/scene/component.h"

ENUM(LoadMode, LoadByName, LoadByNameWithoutExtension)

class Startup : public Component {
public:
    std::string downloadURL, imagesURL;  // of the data host, unless the account server gave others
    bool autoUpdate = false;             // fetch newer manifests before going on
    std::vector<std::string> loadKeys = {"Scenes", "Prefabs"};  // assets below such a folder have a short name
    LoadMode loadMode = LoadMode::LoadByNameWithoutExtension;
    std::string nextScene = "Splash";
    bool loggable = false;  // whether the log tells where assets come from
    FIELDS(downloadURL, imagesURL, autoUpdate, loadKeys, loadMode, nextScene, loggable)

private:
    void Start() override { Run(); }
    Task<> Run();
    Task<> UpdateManifests();
    Task<bool> LoadNextScene();
};
