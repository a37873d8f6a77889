// Components that show or hide an object when the active scene changes.
#pragma once

#include "engine/scene/scene_object.h"

class SceneSwitchedObject : public Component {
public:
    std::vector<std::string> Scenes;
    std::vector<std::string> ScenePrefixs;  // beginnings of scene names, case-insensitive
    Ref<SceneObject> Go;                    // object to show or hide; if null, the one that owns this component
    FIELDS(Scenes, ScenePrefixs, Go)

    void Start() override;

protected:
    virtual void OnActiveSceneChanged(bool isListed) = 0;
};

// Shows the object only in the listed scenes.
class SceneGameObjectActive : public SceneSwitchedObject {
public:
    bool DisableActiveSceneChanged = false;

private:
    void OnActiveSceneChanged(bool isListed) override {
        if (!DisableActiveSceneChanged && Go) Go->SetActive(isListed);
    }
};

// Hides the object only in the listed scenes.
class SceneGameObjectDisable : public SceneSwitchedObject {
    void OnActiveSceneChanged(bool isListed) override {
        if (Go) Go->SetActive(!isListed);
    }
};
