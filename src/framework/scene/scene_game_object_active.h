// Components that show or hide an object whenever another scene becomes the active one.
#pragma once

#include "engine/scene/scene_object.h"

class SceneSwitchedObject : public Component {
public:
    std::vector<std::string> Scenes;        // names
    std::vector<std::string> ScenePrefixs;  // starts of names, in whatever case
    Ref<SceneObject> Go;                    // none: its own object
    FIELDS(Scenes, ScenePrefixs, Go)

    void Start() override;

protected:
    virtual void OnActiveSceneChanged(bool isListed) = 0;
};

// Shown in the listed scenes only.
class SceneGameObjectActive : public SceneSwitchedObject {
public:
    bool DisableActiveSceneChanged = false;  // stays as it is

private:
    void OnActiveSceneChanged(bool isListed) override {
        if (!DisableActiveSceneChanged && Go) Go->SetActive(isListed);
    }
};

// Hidden in the listed scenes only.
class SceneGameObjectDisable : public SceneSwitchedObject {
    void OnActiveSceneChanged(bool isListed) override {
        if (Go) Go->SetActive(!isListed);
    }
};
