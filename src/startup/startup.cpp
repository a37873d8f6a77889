/*
 * Prepares the asset system and the platform, then loads the next scene. The order matters:
 * versions are initialised before their manifests are updated, and the scene is loaded only after
 * the platform has answered Ok. A failed scene load is repeated once if the fallback to the
 * built-in versions succeeds.
 */
#include "startup/startup.h"

#include <algorithm>
#include <filesystem>

#include "base/gathered.h"
#include "base/log.h"
#include "engine/preferences.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/version_update.h"
#include "framework/assets/versions.h"
#include "platform/platform_manager.h"
#include "ui/common/ui_assets_loading.h"

Task<> Startup::Run() {
    auto& versions = Versions::Instance();
    versions.Loggable = loggable;
    // Gives assets a short name if their path contains one of the keys. With the default settings
    // "Assets/Prefabs/Hero.prefab" becomes "Hero", and with LoadByName "Hero.prefab"; a path
    // without a key gives an empty string. The lambda owns copies of the settings, so it does not
    // depend on this component.
    versions.customLoadPath = [keys = loadKeys, mode = loadMode](const std::string& assetPath) -> std::string {
        const std::filesystem::path file(assetPath);
        if (std::ranges::none_of(keys, [&](const auto& key) { return assetPath.find(key) != assetPath.npos; }))
            return "";
        return mode == LoadMode::LoadByName ? file.filename() : file.stem();
    };
    Owner().KeepOnLoad();
    RunAndLogErrors(InitializeVersions);  // after an error, the installed assets may still work

    const auto& preferences = Preferences::Instance();
    // An address saved by an earlier version check takes precedence over the component's own
    // default.
    versions.DownloadURL = preferences.GetString("ASSET_UPDATE_URL", downloadURL);
    versions.ImagesURL = preferences.GetString("IMAGES_URL", imagesURL);
    if (autoUpdate && !versions.OfflineMode) co_await UpdateManifests();
    const auto platform = co_await WaitFor<PlatformCode>([](auto done) { PlatformManager::Instance().Init(done); });
    if (platform != PlatformCode::Ok) {
        LogError("The platform answers with {}: the game cannot start", static_cast<int>(platform));
        co_return;
    }
    bool isLoaded = co_await LoadNextScene();
    if (!isLoaded && FallBackToBuiltInVersions()) isLoaded = co_await LoadNextScene();
    if (!isLoaded) UIAssetsLoading::ShowFailure();
}

Task<bool> Startup::LoadNextScene() {
    const auto next = BundledScene::LoadAsync(nextScene);
    co_await Done(next);
    co_return next->IsOk();
}

Task<> Startup::UpdateManifests() {
    std::vector<std::string> names;
    for (const auto& manifest : Versions::Instance().Manifests()) names.push_back(manifest->name);
    const auto update = std::make_shared<UpdateVersions>(names);
    update->Start();
    co_await Done(update);
    // A failed update is not activated, and the start goes on with the manifests already
    // installed.
    if (update->IsOk()) RunAndLogErrors([&] { update->Override(); });
}

GATHERED(TextTypes& types) { types.AddComponent<Startup>("Startup"); }
