// A scene, with the bundles that it needs. One of no bundle is taken from what comes with the program.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "engine/scene/scenes.h"
#include "framework/assets/bundle.h"
#include "framework/assets/operation.h"

class BundledScene : public Operation {
public:
    // Single takes the place of all scenes before it.
    static std::shared_ptr<BundledScene> LoadAsync(const std::string& path, LoadSceneMode mode = LoadSceneMode::Single);

    BundledScene(std::string path, LoadSceneMode mode) : path(std::move(path)), mode(mode) {}

    void Unload();  // an additive one; one that is still loading, when it is there

    // While this is off it is done when the scene is ready to be entered, which then happens when this is switched on.
    void AllowActivation(bool allow);

    const std::string path;
    const LoadSceneMode mode;
    Event<> updated;  // every frame while it loads

    Scene* LoadedScene() const { return mLoad ? mLoad->scene : nullptr; }  // null until it is entered

private:
    void OnStart() override;
    void Update() override;
    void Load(const std::string& scenePath);

    bool mAllowActivation = true;
    std::vector<std::shared_ptr<Bundle>> mBundles;
    std::shared_ptr<SceneLoad> mLoad;
};
