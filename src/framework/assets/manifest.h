// A manifest lists the bundles of one group of assets. Beside it lies a small version file, which tells cheaply whether
// a copy is current.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct ManifestBundle {
    int32_t id = 0;
    std::string name;
    std::vector<std::string> assets;  // the paths of what is in it
    int64_t size = 0;
    uint32_t crc = 0;
    std::string nameWithAppendHash;  // its file
    std::vector<int32_t> dependencies;
    int64_t binOffset = 0;  // where it begins in the archive of its group that is fetched on demand
};

// Shared, as an update may replace a manifest while its bundles are in use.
using BundleInfo = std::shared_ptr<const ManifestBundle>;

struct Manifest {
    // Throws when the text is no manifest, or one whose files would lie outside of the asset folders.
    static Manifest Parse(std::string name, std::string_view text);

    bool Contains(const std::string& assetPath) const { return nameWithBundles.contains(assetPath); }
    BundleInfo GetBundle(const std::string& assetPath) const;  // null when it is not in here
    std::vector<BundleInfo> GetDependencies(const ManifestBundle& bundle) const;

    std::string name;
    int32_t version = 0;
    std::string appVersion;
    uint32_t binCrc = 0;  // of the archive that is fetched on demand
    std::vector<BundleInfo> bundles;

private:
    std::unordered_map<std::string, BundleInfo> nameWithBundles;  // by asset path and by bundle name
    std::unordered_map<int32_t, BundleInfo> idWithBundles;
};

struct ManifestVersion {
    // A file that is missing or damaged counts as version 0; a damaged one is deleted.
    static ManifestVersion Load(const std::filesystem::path& file);

    uint32_t crc = 0;  // of the manifest
    int32_t version = 0;
    int64_t size = 0;
    std::string appVersion;
};

// For the makers of a release: what a manifest's file holds, and assets that belong together.
struct ManifestRes {
    std::vector<ManifestBundle> bundles;
    int32_t version = 0;
    std::string appVersion;
    uint32_t binCrc = 0;
};

struct AssetGroup {
    std::string notes;
    std::vector<std::string> assets;
};

inline std::string GetVersionFile(const std::string& manifest) { return manifest + ".version"; }
