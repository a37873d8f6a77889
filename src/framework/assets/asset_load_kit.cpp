/*
 * Loads assets and keeps them in mAssets, keyed by path with forward slashes, so that both
 * spellings of a path share one entry. LoadPrefab and LoadTexture add an extension and go through
 * LoadAsync to Start, and LoadGameObject builds on LoadPrefab. Callbacks waiting for a load are
 * tied to mRequests.
 */
#include "framework/assets/asset_load_kit.h"

#include <algorithm>

#include "base/gathered.h"
#include "base/log.h"
#include "engine/scene/prefab.h"

namespace {

std::string WithSlashes(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

}  // namespace

std::shared_ptr<BundledAsset> AssetLoadKit::LoadNow(const std::string& givenPath) {
    const std::string path = WithSlashes(givenPath);
    const auto loaded = BundledAsset::Load(path);
    // Only a successful load is stored, so a failed one leaves an existing entry as it was.
    if (loaded) mAssets[path] = loaded;
    else LogError("File at {} not found!!!", path);
    return loaded;
}

void AssetLoadKit::Start(const std::string& givenPath, Callback<void(Asset*)> onLoaded) {
    const std::string path = WithSlashes(givenPath);
    const auto loading = BundledAsset::LoadAsync(path);
    if (!loading) {
        LogError("File at {} not found!!!", path);
        return onLoaded(nullptr);
    }
    // Storing the load before waiting makes the kit share ownership of it while it is in progress.
    mAssets[path] = loading;
    loading->WhenDone(Guard(mRequests.get(), [asset = loading.get(), onLoaded] { onLoaded(asset->asset.get()); }));
}

void AssetLoadKit::LoadPrefab(const std::string& path, Callback<void(Prefab*)> onLoaded) {
    if (path.empty()) return onLoaded(nullptr);
    LoadAsync<Prefab>(path + ".prefab", std::move(onLoaded));
}

void AssetLoadKit::LoadTexture(const std::string& path, Callback<void(Image*)> onLoaded) {
    if (path.empty()) return onLoaded(nullptr);
    LoadAsync<Image>(path + ".png", std::move(onLoaded));
}

void AssetLoadKit::LoadGameObject(const std::string& path, Callback<void(SceneObject*)> onMade, bool hidden) {
    // A missing prefab is passed on as null. A hidden object is deactivated before onMade receives
    // it.
    LoadPrefab(path, Unguarded([onMade, hidden](Prefab* prefab) {
                   if (!prefab) return onMade(nullptr);
                   SceneObject& made = SceneObject::Instantiate(*prefab->root);
                   if (hidden) made.SetActive(false);
                   onMade(&made);
               }));
}

void AssetLoadKit::Release(const std::string& path) { mAssets.erase(WithSlashes(path)); }

void AssetLoadKit::ReleaseCompleted() {
    std::erase_if(mAssets, [](const auto& entry) { return entry.second->IsDone(); });
}

void AssetLoadKit::Dispose() {
    // Destroying the old object cancels the callbacks guarded by it. The new one lets the kit take
    // further requests.
    mRequests = std::make_unique<Tracked>();
    Release();
}

GATHERED(TextTypes& types) { types.AddComponent<AssetLoaderSingleton>("AssetLoaderSingleton"); }
