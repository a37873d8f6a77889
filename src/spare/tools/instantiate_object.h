// Creates an object from a prefab, which stays loaded until the object is destroyed.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/scene_object.h"
#include "framework/assets/bundled_asset.h"

class InstantiateObject : public Operation {
public:
    static std::shared_ptr<InstantiateObject> InstantiateAsync(const std::string& assetPath);

    explicit InstantiateObject(std::string path) : path(std::move(path)) {}

    void Destroy();  // destroys the object, or cancels the load

    const std::string path;
    Ref<SceneObject> result;

private:
    void OnStart() override;
    void Update() override;

    std::shared_ptr<BundledAsset> mAsset;
};
