// Loads assets for one screen, ship or service. They stay loaded until the kit is destroyed or releases them:
//     mLoader.LoadAsync<Prefab>("Assets/InnerResources/Prefab/Port.prefab", Guard(this, &LobbyBuildings::OnLoaded));
#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>

#include "base/singleton.h"
#include "base/tracked.h"
#include "engine/draw/image.h"
#include "engine/scene/mono_singleton.h"
#include "engine/scene/prefab.h"
#include "framework/assets/bundled_asset.h"

class AssetLoadKit {
public:
    template <class T>
    T* Load(const std::string& path) {
        const auto loaded = LoadNow(path);
        return loaded ? loaded->template Get<T>() : nullptr;
    }

    // Calls back in a later frame, or immediately with null if there is no such asset.
    template <class T>
    void LoadAsync(const std::string& path, Callback<void(T*)> onLoaded) {
        Start(path, Unguarded([onLoaded](Asset* asset) { onLoaded(dynamic_cast<T*>(asset)); }));
    }

    // LoadPrefab, LoadTexture and LoadGameObject expect a path without the extension.
    void LoadPrefab(const std::string& path, Callback<void(Prefab*)> onLoaded);
    void LoadTexture(const std::string& path, Callback<void(Image*)> onLoaded);
    void LoadGameObject(const std::string& path, Callback<void(SceneObject*)> onMade, bool hidden = false);

    void Release(const std::string& path);
    void Release() { mAssets.clear(); }
    void ReleaseCompleted();  // keeps assets that are still loading
    void Dispose();           // also cancels all pending callbacks

private:
    std::shared_ptr<BundledAsset> LoadNow(const std::string& path);
    void Start(const std::string& path, Callback<void(Asset*)> onLoaded);

    std::unordered_map<std::string, std::shared_ptr<BundledAsset>> mAssets;
    std::unique_ptr<Tracked> mRequests = std::make_unique<Tracked>();
};

// The load kit of a scene. Instance() is null if the scene has none.
struct AssetLoaderSingleton : MonoSingleton<AssetLoaderSingleton> {
    AssetLoadKit Loader;
};

struct ResourcesManager : Singleton<ResourcesManager> {
    AssetLoadKit GlobalLoadKit;  // for assets that stay until the game closes
};
