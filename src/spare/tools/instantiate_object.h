// Loads a prefab and puts an object made of it into the scene. The prefab stays loaded for as long as that object is
// there, whoever destroys it.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/scene_object.h"
#include "framework/assets/bundled_asset.h"

class InstantiateObject : public Operation {
public:
    static std::shared_ptr<InstantiateObject> InstantiateAsync(const std::string& assetPath);

    explicit InstantiateObject(std::string path) : path(std::move(path)) {}

    void Destroy();  // the object; or the load, when it is still under way

    const std::string path;
    Ref<SceneObject> result;

private:
    void OnStart() override;
    void Update() override;

    std::shared_ptr<BundledAsset> mAsset;
};
