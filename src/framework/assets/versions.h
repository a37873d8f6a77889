// Locations of all assets: the installed manifests, the folders and the URLs of the data host.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/log.h"
#include "base/singleton.h"
#include "framework/assets/manifest.h"

class BundledAsset;
class BundledScene;
class ManifestAsset;
enum class LoadSceneMode;

struct AssetLocation {
    std::string name;
    uint64_t offset = 0;  // offset in data.bin
};

// The build's settings, from PlayerSettings.json in its resources.
struct PlayerSettings {
    static PlayerSettings Load();  // empty if the file is missing

    std::vector<AssetLocation> assets;  // built-in bundles
    std::vector<std::string> manifests;
    bool offlineMode = false;
    bool binaryMode = false;
};

class Versions : public Singleton<Versions> {
public:
    Versions();
    void Initialize(const PlayerSettings& settings);

    void Override(Manifest manifest);
    void RemoveManifests() { mManifests.clear(); }

    // --- Assets
    bool Contains(const std::string& assetPath) const { return GetBundle(assetPath) != nullptr; }
    BundleInfo GetBundle(const std::string& assetPath) const;  // from the first manifest that contains it, or null
    std::vector<BundleInfo> GetBundles(const std::string& assetPath) const;  // its bundle first, then the dependencies
    // An empty list of paths means all assets.
    std::vector<BundleInfo> GetBundlesWithAssets(const std::vector<const Manifest*>& manifests,
                                                 const std::vector<std::string>& assetPaths) const;
    std::string GetActualPath(const std::string& path) const;  // resolves an alias

    // --- Manifests
    const std::vector<std::unique_ptr<Manifest>>& Manifests() const { return mManifests; }
    const Manifest* GetManifest(const std::string& name) const;  // null if not installed
    std::vector<const Manifest*> CompletedManifests() const { return Named({"Data", "Scripts", "Res"}); }
    std::vector<const Manifest*> BuiltinManifests() const { return Named({"Data", "Scripts", "BuiltinRes"}); }
    std::vector<const Manifest*> OnDemandManifests() const { return Named({"OnDemandRes"}); }
    std::string ManifestsVersion() const;

    // Returns the index of the build's configuration, which is 2 for a build without the on-demand resources.
    int BuildPlayerConfigIndex();
    bool IsSplitBuild() { return BuildPlayerConfigIndex() == 2; }

    // --- Files
    std::filesystem::path GetPlayerDataPath(const std::string& file) const;
    std::filesystem::path GetDownloadDataPath(const std::string& file) const;
    std::filesystem::path GetTemporaryPath(const std::string& file) const;
    std::string GetDownloadURL(const std::string& file) const;
    std::string GetOnDemandResDownloadURL(const std::string& file) const {
        return OnDemandResURL + PlatformName + "/" + file;
    }
    bool IsDownloaded(const ManifestBundle& bundle, bool checkCRC) const;  // also true for built-in bundles

    struct Location {
        std::string pathOrURL;
        uint64_t offset = 0;
        bool IsURL() const { return pathOrURL.find("://") != pathOrURL.npos; }
    };
    Location GetBundlePathOrURL(const ManifestBundle& bundle);
    // Returns the built-in bundle of this name, as a fallback for a newer one, or null.
    BundleInfo GetBuiltinBundle(const std::string& name) const;
    void AddBuiltinBundles(const Manifest& manifest);

    void SetBundlePathOrURl(const std::string& bundleFile, const std::string& path) { mLocations[bundleFile] = {path}; }

    // Returns a short alias for an asset, or an empty string for none. Set this before manifests are installed.
    std::function<std::string(const std::string& assetPath)> customLoadPath;

    // Returns a different URL for a file of the data host, or an empty string for the default.
    std::function<std::string(const std::string& file)> CustomDownloadURL;

    // Tools may replace these functions.
    std::function<std::shared_ptr<BundledAsset>(const std::string& path)> FuncCreateAsset;
    std::function<std::shared_ptr<BundledScene>(const std::string& path, LoadSceneMode mode)> FuncCreateScene;
    std::function<std::shared_ptr<ManifestAsset>(const std::string& name)> FuncCreateManifest;

    std::string DownloadURL;     // folder of the bundles on the data host, ending with a /
    std::string ImagesURL;       // folder of the remote images
    std::string OnDemandResURL;  // folder of the on-demand archives
    std::string PlatformName = "Linux";
    uint32_t CurrentAppVersion = 0;  // program version whose manifests are requested; 0 for none
    bool EnableFullDownload = false;
    bool OfflineMode = false;
    bool Loggable = false;

private:
    std::vector<const Manifest*> Named(const std::vector<std::string>& names) const;
    void AddAlias(const std::string& assetPath);

    std::vector<std::unique_ptr<Manifest>> mManifests;
    std::unordered_map<std::string, uint64_t> mBuiltinAssets;     // offset by file name
    std::unordered_map<std::string, BundleInfo> mBuiltinBundles;  // by name
    std::unordered_map<std::string, Location> mLocations;         // by file name
    std::unordered_map<std::string, std::string> mAliases;
    int mBuildPlayerConfigIndex = -1;
    bool mBinaryMode = false;
};

template <class... Args>
void LogAssets(fmt::format_string<Args...> pattern, Args&&... args) {
    if (Versions::Instance().Loggable) LogInfo(pattern, std::forward<Args>(args)...);
}
