/*
 * Compares the download folder with the manifests: one operation lists the bundles still to fetch,
 * the other deletes files that no manifest names. Both keep their position in members, so Update
 * can return once the Updater's time slice is used up and continue in the next frame.
 */
#include "framework/assets/download_folder.h"

#include "framework/assets/version_update.h"
#include "framework/assets/versions.h"

namespace {

std::shared_ptr<GetDownloadSize> Started(const std::vector<const Manifest*>& manifests,
                                         const GetDownloadSize::Paths& assetPaths, bool skipDownloaded = true) {
    const auto size = std::make_shared<GetDownloadSize>(
        Versions::Instance().GetBundlesWithAssets(manifests, assetPaths), skipDownloaded);
    size->Start();
    return size;
}

}  // namespace

// A split build examines only its built-in manifests here; the on-demand ones have a function of
// their own.
std::shared_ptr<GetDownloadSize> GetDownloadSize::GetDownloadSizeAsync(const Paths& assetPaths) {
    auto& versions = Versions::Instance();
    return Started(versions.IsSplitBuild() ? versions.BuiltinManifests() : versions.CompletedManifests(), assetPaths);
}

std::shared_ptr<GetDownloadSize> GetDownloadSize::GetDownloadSizeAsync(const UpdateVersions& update,
                                                                       const Paths& assetPaths) {
    return Started(update.Manifests(), assetPaths);
}

std::shared_ptr<GetDownloadSize> GetDownloadSize::GetOnDemandDownloadSizeAsync(bool skipDownloaded,
                                                                               const Paths& assetPaths) {
    auto& versions = Versions::Instance();
    return versions.IsSplitBuild() ? Started(versions.OnDemandManifests(), assetPaths, skipDownloaded) : nullptr;
}

void GetDownloadSize::Update() {
    for (; mNext < mBundles.size(); ++mNext) {
        if (Updater::Instance().IsBusy()) return;
        Examine(*mBundles[mNext]);
    }
    Finish();
}

void GetDownloadSize::Examine(const ManifestBundle& bundle) {
    const auto& versions = Versions::Instance();
    const std::string& name = bundle.nameWithAppendHash;
    // The insertion comes last, so a name enters mListed only if its bundle gets listed. If the
    // name is already there, the bundle is skipped, and its bytes count once.
    if (versions.OfflineMode || (mSkipDownloaded && versions.IsDownloaded(bundle, false)) ||
        !mListed.insert(name).second)
        return;
    const auto file = versions.GetDownloadDataPath(name);
    std::error_code missing;
    const auto length = std::filesystem::file_size(file, missing);
    // A partial file reduces the amount: with a size of 1000 and 400 bytes on disk, 600 are added.
    // At 1000 bytes nothing is added, but the entry is still listed, as completed.
    const int64_t toFetch = bundle.size - (missing ? 0 : static_cast<int64_t>(length));
    totalSize += toFetch;
    result.push_back({versions.GetDownloadURL(name), file, bundle.size, bundle.crc, toFetch == 0});
}

void ClearHistory::OnStart() {
    std::unordered_set<std::string> used;
    for (const auto& manifest : Versions::Instance().Manifests()) {
        // Without these names, a manifest kept in this folder would be deleted with its version
        // file.
        used.insert({manifest->name, GetVersionFile(manifest->name)});
        for (const auto& bundle : manifest->bundles) used.insert(bundle->nameWithAppendHash);
    }
    for (const auto& entry : std::filesystem::directory_iterator(Versions::Instance().GetDownloadDataPath("")))
        if (entry.is_regular_file() && !used.contains(entry.path().filename())) mFiles.push_back(entry.path());
    count = mFiles.size();
}

void ClearHistory::Update() {
    for (; !mFiles.empty(); mFiles.pop_back()) {
        if (Updater::Instance().IsBusy()) return;
        // count stays fixed while mFiles shrinks: 4 files give 0, 0.25, 0.5 and 0.75, then Finish
        // sets 1.
        progress = static_cast<float>(count - mFiles.size()) / static_cast<float>(count);
        std::error_code ignored;
        // A file that can't be deleted is dropped from the list all the same, so the loop ends.
        std::filesystem::remove(mFiles.back(), ignored);
    }
    Finish();
}
