// A scene with the bundles that it needs, or from the program's resources if it has none.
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
    // The mode Single replaces all loaded scenes.
    static std::shared_ptr<BundledScene> LoadAsync(const std::string& path, LoadSceneMode mode = LoadSceneMode::Single);

    BundledScene(std::string path, LoadSceneMode mode) : path(std::move(path)), mode(mode) {}

    void Unload();  // only for additive scenes; a scene that is still loading is unloaded when it is ready

    // After AllowActivation(false), the operation ends when the scene is ready, and AllowActivation(true) enters it.
    void AllowActivation(bool allow);

    const std::string path;
    const LoadSceneMode mode;
    Event<> updated;

    Scene* LoadedScene() const { return mLoad ? mLoad->scene : nullptr; }  // null until entered

private:
    void OnStart() override;
    void Update() override;
    void Load(const std::string& scenePath);

    bool mAllowActivation = true;
    std::vector<std::shared_ptr<Bundle>> mBundles;
    std::shared_ptr<SceneLoad> mLoad;
};
