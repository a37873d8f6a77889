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
    std::string downloadURL, imagesURL;  // default URLs, until the account server provides others
    bool autoUpdate = false;             // downloads newer manifests before the game starts
    std::vector<std::string> loadKeys = {"Scenes", "Prefabs"};  // assets in these folders can be loaded by file name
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
