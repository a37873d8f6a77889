// What assets there are, and where: the installed manifests, the folders and the addresses of the data host.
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
    std::string name;     // of a bundle's file
    uint64_t offset = 0;  // where it begins in data.bin
};

// What the build says of itself, in PlayerSettings.json among its built-in resources.
struct PlayerSettings {
    static PlayerSettings Load();  // empty when there is none

    std::vector<AssetLocation> assets;  // the bundles that come with the program
    std::vector<std::string> manifests;
    bool offlineMode = false;
    bool binaryMode = false;
};

class Versions : public Singleton<Versions> {
public:
    Versions();
    void Initialize(const PlayerSettings& settings);

    // Takes the place of an installed manifest of the same name.
    void Override(Manifest manifest);
    void RemoveManifests() { mManifests.clear(); }

    // Assets
    bool Contains(const std::string& assetPath) const { return GetBundle(assetPath) != nullptr; }
    BundleInfo GetBundle(const std::string& assetPath) const;  // of the first manifest that has it; null when none has
    std::vector<BundleInfo> GetBundles(const std::string& assetPath) const;  // its bundle first, then all that it needs
    std::vector<BundleInfo> GetBundlesWithAssets(const std::vector<const Manifest*>& manifests,
                                                 const std::vector<std::string>& assetPaths) const;  // no paths: all
    std::string GetActualPath(const std::string& path) const;                                        // of an alias

    // Manifests
    const std::vector<std::unique_ptr<Manifest>>& Manifests() const { return mManifests; }
    const Manifest* GetManifest(const std::string& name) const;  // null when it is not installed
    std::vector<const Manifest*> CompletedManifests() const { return Named({"Data", "Scripts", "Res"}); }
    std::vector<const Manifest*> BuiltinManifests() const { return Named({"Data", "Scripts", "BuiltinRes"}); }
    std::vector<const Manifest*> OnDemandManifests() const { return Named({"OnDemandRes"}); }
    std::string ManifestsVersion() const;

    // 2 in a build that comes without the resources that are fetched on demand
    int BuildPlayerConfigIndex();
    bool IsSplitBuild() { return BuildPlayerConfigIndex() == 2; }

    // Files
    std::filesystem::path GetPlayerDataPath(const std::string& file) const;
    std::filesystem::path GetDownloadDataPath(const std::string& file) const;
    std::filesystem::path GetTemporaryPath(const std::string& file) const;
    std::string GetDownloadURL(const std::string& file) const;
    std::string GetOnDemandResDownloadURL(const std::string& file) const {
        return OnDemandResURL + PlatformName + "/" + file;
    }
    bool IsDownloaded(const ManifestBundle& bundle, bool checkCRC) const;  // or came with the program

    struct Location {
        std::string pathOrURL;
        uint64_t offset = 0;
        bool IsURL() const { return pathOrURL.find("://") != pathOrURL.npos; }
    };
    Location GetBundlePathOrURL(const ManifestBundle& bundle);
    // The bundle of this name that came with the program, for when a newer one cannot be had. Null when there is none.
    BundleInfo GetBuiltinBundle(const std::string& name) const;
    void AddBuiltinBundles(const Manifest& manifest);

    void SetBundlePathOrURl(const std::string& bundleFile, const std::string& path) { mLocations[bundleFile] = {path}; }

    // The short name under which an asset can be asked for as well; empty for none. Set before manifests are installed.
    std::function<std::string(const std::string& assetPath)> customLoadPath;

    // Another address for a file of the data host; empty for the usual one.
    std::function<std::string(const std::string& file)> CustomDownloadURL;

    // Who makes the handles of what is loaded. A tool may put its own kinds in their place.
    std::function<std::shared_ptr<BundledAsset>(const std::string& path)> FuncCreateAsset;
    std::function<std::shared_ptr<BundledScene>(const std::string& path, LoadSceneMode mode)> FuncCreateScene;
    std::function<std::shared_ptr<ManifestAsset>(const std::string& name)> FuncCreateManifest;

    std::string DownloadURL;     // folder of the bundles on the data host, with a / at its end
    std::string ImagesURL;       // the same for remote pictures
    std::string OnDemandResURL;  // and for the archives that are fetched on demand
    std::string PlatformName = "Linux";
    uint32_t CurrentAppVersion = 0;  // the program's version, whose manifests are asked for; 0 for none
    bool EnableFullDownload = false;
    bool OfflineMode = false;
    bool Loggable = false;  // see LogAssets

private:
    std::vector<const Manifest*> Named(const std::vector<std::string>& names) const;
    void AddAlias(const std::string& assetPath);

    std::vector<std::unique_ptr<Manifest>> mManifests;            // in the order of their installation
    std::unordered_map<std::string, uint64_t> mBuiltinAssets;     // offset by file name
    std::unordered_map<std::string, BundleInfo> mBuiltinBundles;  // by name
    std::unordered_map<std::string, Location> mLocations;         // by file name
    std::unordered_map<std::string, std::string> mAliases;
    int mBuildPlayerConfigIndex = -1;
    bool mBinaryMode = false;
};

// For whoever looks into where assets come from: the first scene turns these lines on.
template <class... Args>
void LogAssets(fmt::format_string<Args...> pattern, Args&&... args) {
    if (Versions::Instance().Loggable) LogInfo(pattern, std::forward<Args>(args)...);
}
