#include "spare/tools/instantiate_object.h"

#include "engine/scene/prefab.h"

namespace {

struct KeepsPrefabLoaded : Component {
    std::shared_ptr<BundledAsset> prefab;
};

}  // namespace

std::shared_ptr<InstantiateObject> InstantiateObject::InstantiateAsync(const std::string& assetPath) {
    const auto operation = std::make_shared<InstantiateObject>(assetPath);
    operation->Start();
    return operation;
}

void InstantiateObject::OnStart() {
    mAsset = BundledAsset::LoadAsync(path);
    if (!mAsset) Finish("asset == null");
}

void InstantiateObject::Update() {
    progress = mAsset->progress;
    if (!mAsset->IsDone()) return;
    const auto* prefab = mAsset->Get<Prefab>();
    if (!prefab) return Finish(mAsset->IsOk() ? "asset == null" : mAsset->error);
    result = &SceneObject::Instantiate(*prefab->root);
    result->AddComponent<KeepsPrefabLoaded>().prefab = std::move(mAsset);
    Finish();
}

void InstantiateObject::Destroy() {
    if (!IsDone()) Finish("User Cancelled");
    else if (result) result->Destroy();
    mAsset.reset();
}
