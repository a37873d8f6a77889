/*
 * Finds the bundle that contains an asset, the bundles it depends on and the place to read them
 * from. Initialize() records the built-in files and the modes, and Override() then installs the
 * manifests. Lookups go through the manifests in the order of their installation, so that order
 * decides which one wins. The place of a bundle file is determined once and then remembered.
 */
#include "framework/assets/versions.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <unordered_set>

#include "base/json.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/checksum.h"
#include "framework/assets/version_update.h"

PlayerSettings PlayerSettings::Load() {
    const auto text = ReadFile(Folders::Instance().readOnly / "Resources/PlayerSettings.json");
    if (!text) return {};
    const auto content = ParseJson(*text);
    PlayerSettings settings;
    // A missing key isn't an error: each setting then keeps its default, such as an empty list or
    // false.
    for (const auto& asset : content.value("assets", nlohmann::json::array()))
        settings.assets.push_back({asset.value("name", ""), asset.value("offset", uint64_t{0})});
    settings.manifests = content.value("manifests", settings.manifests);
    settings.offlineMode = content.value("offlineMode", false);
    settings.binaryMode = content.value("binaryMode", false);
    return settings;
}

// The default factories. UpdateVersions creates its manifests through FuncCreateManifest, so a
// replacement must be set before an update is constructed.
Versions::Versions()
    : FuncCreateAsset([](const auto& path) { return std::make_shared<BundledAsset>(path); }),
      FuncCreateScene([](const auto& path, auto mode) { return std::make_shared<BundledScene>(path, mode); }),
      FuncCreateManifest([](const auto& name) { return std::make_shared<ManifestAsset>(name); }) {}

void Versions::Initialize(const PlayerSettings& settings) {
    // Adds to the files already known, so a second call, as when falling back to the built-in
    // versions, does no harm.
    for (const auto& [name, offset] : settings.assets) mBuiltinAssets[name] = offset;
    OfflineMode = settings.offlineMode;
    mBinaryMode = settings.binaryMode;
    std::error_code failure;  // not fatal: without the download folder, the game uses its built-in files
    std::filesystem::create_directories(GetDownloadDataPath(""), failure);
    if (failure) LogError("{}: {}", GetDownloadDataPath("").string(), failure.message());
}

void Versions::Override(Manifest manifest) {
    // The aliases are read before the manifest is moved away below.
    for (const auto& bundle : manifest.bundles)
        for (const std::string& path : bundle->assets) AddAlias(path);
    const auto installed = std::ranges::find(mManifests, manifest.name, [](const auto& each) { return each->name; });
    const bool isNew = installed == mManifests.end();
    LogAssets("[AssetsLoadingService] Versions.Override {} {}", manifest.name, isNew ? "Add!" : "Exists!");
    // An installed manifest is overwritten in place. It keeps its position in the search order,
    // and pointers from GetManifest() stay valid but show the new content.
    if (isNew) mManifests.push_back(std::make_unique<Manifest>(std::move(manifest)));
    else **installed = std::move(manifest);
}

void Versions::AddAlias(const std::string& assetPath) {
    const std::string alias = customLoadPath ? customLoadPath(assetPath) : "";
    if (alias.empty()) return;
    // emplace() keeps an existing entry, so the first path keeps the alias. If "a/icon" and
    // "b/icon" both get the alias "icon", it still leads to "a/icon" and a warning is logged.
    // Installing the same path again is silent.
    const auto& [name, path] = *mAliases.emplace(alias, assetPath).first;
    if (path != assetPath) LogWarning("{} already exist {}", name, path);
}

// A path that isn't an alias is returned unchanged, so callers may pass either kind.
std::string Versions::GetActualPath(const std::string& path) const {
    const auto found = mAliases.find(path);
    return found == mAliases.end() ? path : found->second;
}

BundleInfo Versions::GetBundle(const std::string& assetPath) const {
    for (const auto& manifest : mManifests)
        if (auto bundle = manifest->GetBundle(assetPath)) return bundle;
    return nullptr;
}

namespace {

// Adds a bundle and then, depth first, all it depends on. If A needs B and C, and B needs C too,
// the result is A, B, C. The set of files prevents duplicates and also ends the recursion if
// bundles depend on each other in a circle.
void Collect(const Manifest& manifest, const BundleInfo& bundle, std::vector<BundleInfo>& bundles,
             std::unordered_set<std::string>& files) {
    if (!files.insert(bundle->nameWithAppendHash).second) return;
    bundles.push_back(bundle);
    for (const auto& needed : manifest.GetDependencies(*bundle)) Collect(manifest, needed, bundles, files);
}

}  // namespace

std::vector<BundleInfo> Versions::GetBundles(const std::string& assetPath) const {
    std::vector<BundleInfo> bundles;
    std::unordered_set<std::string> files;
    for (const auto& manifest : mManifests)
        if (const auto bundle = manifest->GetBundle(assetPath)) {
            // Dependencies are looked up in the manifest that contains the asset, not in the
            // others.
            Collect(*manifest, bundle, bundles, files);
            break;
        }
    return bundles;
}

// Lists the bundles for a download. Offline mode gives an empty list, as nothing is fetched then.
std::vector<BundleInfo> Versions::GetBundlesWithAssets(const std::vector<const Manifest*>& manifests,
                                                       const std::vector<std::string>& assetPaths) const {
    std::vector<BundleInfo> bundles;
    if (OfflineMode) return bundles;
    // Shared by all manifests, so that a file needed by two of them is listed once.
    std::unordered_set<std::string> files;
    for (const Manifest* manifest : manifests) {
        if (assetPaths.empty()) {
            LogAssets("[AssetsLoadingService] GetBundlesWithAssets {}/{}", manifest->name, manifest->bundles.size());
            bundles.insert(bundles.end(), manifest->bundles.begin(), manifest->bundles.end());
        }
        for (const std::string& path : assetPaths)
            if (const auto bundle = manifest->GetBundle(path)) Collect(*manifest, bundle, bundles, files);
    }
    // Built-in files are dropped only from a selection by path. The list for all assets still
    // contains them, and IsDownloaded() reports them as present.
    if (!assetPaths.empty())
        std::erase_if(bundles, [&](const auto& bundle) { return mBuiltinAssets.contains(bundle->nameWithAppendHash); });
    LogAssets("[AssetsLoadingService] GetBundlesWithAssets BundlesCount: {}", bundles.size());
    return bundles;
}

const Manifest* Versions::GetManifest(const std::string& name) const {
    const auto named = Named({name});
    return named.empty() ? nullptr : named[0];
}

// The result has the order of installation, not that of the names. Names that aren't installed are
// skipped.
std::vector<const Manifest*> Versions::Named(const std::vector<std::string>& names) const {
    std::vector<const Manifest*> named;
    for (const auto& manifest : mManifests)
        if (std::ranges::find(names, manifest->name) != names.end()) named.push_back(manifest.get());
    return named;
}

std::string Versions::ManifestsVersion() const {
    std::string text;
    for (const auto& manifest : mManifests) text += (text.empty() ? "" : ".") + std::to_string(manifest->version);
    return text;
}

int Versions::BuildPlayerConfigIndex() {
    // A negative index means that the file hasn't been read. A missing file, a text that isn't a
    // number and a negative number all give 0, so the file is read only once.
    if (mBuildPlayerConfigIndex < 0) {
        const auto text = ReadFile(Folders::Instance().readOnly / "Resources/BuildPlayerGroupsIndex.txt");
        mBuildPlayerConfigIndex = std::max(0, ToInt(text.value_or("")).value_or(0));
    }
    return mBuildPlayerConfigIndex;
}

// The custom URL wins unless it is empty. Otherwise "12/Res.zip" becomes DownloadURL followed by
// "Linux/12/Res.zip" on the default platform.
std::string Versions::GetDownloadURL(const std::string& file) const {
    const std::string custom = CustomDownloadURL ? CustomDownloadURL(file) : "";
    return custom.empty() ? DownloadURL + PlatformName + "/" + file : custom;
}

std::filesystem::path Versions::GetPlayerDataPath(const std::string& file) const {
    return Folders::Instance().readOnly / "Bundles" / file;
}
std::filesystem::path Versions::GetDownloadDataPath(const std::string& file) const {
    return Folders::Instance().writable / "Bundles" / file;
}
std::filesystem::path Versions::GetTemporaryPath(const std::string& file) const {
    return Folders::Instance().temporary / file;
}

// The size is compared first because it needs no reading: a file with 900 of 1000 bytes is refused
// at once. The checksum reads the whole file, so it is computed only on request.
bool Versions::IsDownloaded(const ManifestBundle& bundle, bool checkCRC) const {
    if (OfflineMode || mBuiltinAssets.contains(bundle.nameWithAppendHash)) return true;
    const auto file = GetDownloadDataPath(bundle.nameWithAppendHash);
    std::error_code missing;
    const auto size = std::filesystem::file_size(file, missing);
    if (missing || static_cast<int64_t>(size) != bundle.size) return false;
    return !checkCRC || ComputeCRC32(file) == bundle.crc;
}

BundleInfo Versions::GetBuiltinBundle(const std::string& name) const {
    const auto found = mBuiltinBundles.find(name);
    return found == mBuiltinBundles.end() ? nullptr : found->second;
}

// The key is the plain name rather than nameWithAppendHash, so that a newer bundle with another
// hash still finds its built-in predecessor.
void Versions::AddBuiltinBundles(const Manifest& manifest) {
    for (const auto& bundle : manifest.bundles) mBuiltinBundles[bundle->name] = bundle;
}

// Prefers built-in files, then intact downloads, then the data host. The answer is remembered:
// once it is a URL, it remains one after the file has been downloaded, until SetBundlePathOrURl()
// replaces it.
Versions::Location Versions::GetBundlePathOrURL(const ManifestBundle& bundle) {
    const std::string& file = bundle.nameWithAppendHash;
    if (const auto known = mLocations.find(file); known != mLocations.end()) return known->second;
    Location location;
    const auto builtin = mBuiltinAssets.find(file);
    // In binary mode the built-in bundles are read from data.bin, each at its own offset.
    // Otherwise each is a separate file with offset 0.
    if (mBinaryMode && builtin != mBuiltinAssets.end()) location = {GetPlayerDataPath("data.bin"), builtin->second};
    else if (OfflineMode || builtin != mBuiltinAssets.end()) location = {GetPlayerDataPath(file)};
    else if (IsDownloaded(bundle, true)) location = {GetDownloadDataPath(file)};
    else location = {GetDownloadURL(file)};
    return mLocations[file] = location;
}
