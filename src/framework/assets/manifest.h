// A manifest lists the bundles of one group of assets. A small version file next to it tells whether a copy is current.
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
    std::vector<std::string> assets;
    int64_t size = 0;
    uint32_t crc = 0;
    std::string nameWithAppendHash;
    std::vector<int32_t> dependencies;
    int64_t binOffset = 0;  // position in the archive of the on-demand resources
};

// Shared, because an update may replace a manifest while its bundles are in use.
using BundleInfo = std::shared_ptr<const ManifestBundle>;

struct Manifest {
    // Throws if the text is no manifest, or if a file would lie outside the asset folders.
    static Manifest Parse(std::string name, std::string_view text);

    bool Contains(const std::string& assetPath) const { return nameWithBundles.contains(assetPath); }
    BundleInfo GetBundle(const std::string& assetPath) const;  // null if the manifest doesn't contain the asset
    std::vector<BundleInfo> GetDependencies(const ManifestBundle& bundle) const;

    std::string name;
    int32_t version = 0;
    std::string appVersion;
    uint32_t binCrc = 0;  // checksum of the archive of the on-demand resources
    std::vector<BundleInfo> bundles;

private:
    std::unordered_map<std::string, BundleInfo> nameWithBundles;  // by asset path and by bundle name
    std::unordered_map<int32_t, BundleInfo> idWithBundles;
};

struct ManifestVersion {
    // A missing or damaged file counts as version 0; a damaged file is deleted.
    static ManifestVersion Load(const std::filesystem::path& file);

    uint32_t crc = 0;  // checksum of the manifest
    int32_t version = 0;
    int64_t size = 0;
    std::string appVersion;
};

// Content of a manifest file, for release tools.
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
