/*
 * Loads assets along with their bundles and shares them by path. LoadAsync resolves the alias and
 * starts an operation, Update waits for the bundles, and Take fetches the asset from Assets. The
 * map keeps a reference to each asset, and a sweep every second drops those that nobody else
 * holds.
 */
#include "framework/assets/bundled_asset.h"

#include <unordered_map>

#include "base/clock.h"
#include "base/log.h"

namespace {

struct LoadedAssets : Singleton<LoadedAssets>, Tracked {
    LoadedAssets() { LetGoLater(); }

    void LetGoLater() {
        Clock::Instance().real.After(1, Guard(this, [this] {
                                         BundledAsset::UnloadUnused();
                                         LetGoLater();
                                     }));
    }

    std::unordered_map<std::string, std::shared_ptr<BundledAsset>> byPath;
};

}  // namespace

std::vector<std::shared_ptr<Bundle>> LoadBundles(const std::string& assetPath) {
    std::vector<std::shared_ptr<Bundle>> bundles;
    for (const auto& info : Versions::Instance().GetBundles(assetPath))
        bundles.push_back(Bundles::Instance().Load(info));
    return bundles;
}

bool AreLoaded(const std::vector<std::shared_ptr<Bundle>>& bundles, float& progress) {
    float sum = 0;
    bool all = true;
    for (const auto& bundle : bundles) {
        sum += bundle->progress;
        all = all && bundle->IsDone();
        // A single failure ends the wait at once, even while other bundles are loading.
        if (bundle->IsDone() && !bundle->IsOk()) throw std::runtime_error(bundle->error);
    }
    // Bundles are the first half of the progress: two at 1 and 0.5 give 0.375.
    progress = sum / static_cast<float>(bundles.size()) / 2;
    return all;
}

std::shared_ptr<BundledAsset> BundledAsset::LoadAsync(const std::string& alias) {
    const std::string path = Versions::Instance().GetActualPath(alias);
    if (!Versions::Instance().Contains(path)) {
        LogError("FileNotFoundException {}", path);
        return nullptr;
    }
    auto& known = LoadedAssets::Instance().byPath[path];
    // A failed asset isn't kept: the next request creates it anew.
    if (!known || (known->IsDone() && !known->IsOk())) {
        known = Versions::Instance().FuncCreateAsset(path);
        known->Start();
    }
    return known;
}

std::shared_ptr<BundledAsset> BundledAsset::Load(const std::string& path) {
    const auto loading = LoadAsync(path);
    if (loading) loading->CompleteNow();
    return loading;
}

void BundledAsset::UnloadUnused() {
    std::erase_if(LoadedAssets::Instance().byPath,
                  [](const auto& entry) { return entry.second.use_count() == 1 && entry.second->IsDone(); });
    // Has to come second, because the assets erased above held their bundles, and a bundle in use
    // isn't closed.
    Bundles::Instance().CloseUnused();
}

void BundledAsset::ForgetLoaded() {
    // Assets still in use elsewhere live on with their holders.
    LoadedAssets::Instance().byPath.clear();
    Assets::Instance().Forget();
}

void BundledAsset::OnStart() { mBundles = LoadBundles(path); }

void BundledAsset::Update() {
    if (AreLoaded(mBundles, progress)) Take();
}

void BundledAsset::CompleteNow() {
    if (IsDone()) return;
    for (const auto& bundle : mBundles) bundle->CompleteNow();
    // Catches what AreLoaded throws, so that Take still runs and ends the operation.
    RunAndLogErrors([this] { AreLoaded(mBundles, progress); });
    Take();
}

void BundledAsset::Take() {
    asset = Assets::Instance().LoadAny(path);
    Finish(asset ? "" : path + " could not be loaded");
}
