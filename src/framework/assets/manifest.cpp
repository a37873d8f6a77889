/*
 * Turns the JSON text of manifests and version files into structures. Parse builds each bundle
 * once and shares it between the ordered list and two indexes, which the lookups then use. Parse
 * passes errors on to its caller, whereas ManifestVersion::Load handles them itself and falls back
 * to version 0.
 */
#include "framework/assets/manifest.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "base/json.h"
#include "base/log.h"
#include "engine/files.h"

namespace {

using nlohmann::json;

// Rejects names that contain a path, because the path could lead out of the download folder.
void CheckFileName(const std::string& name) {
    // Both kinds of slash are refused on every platform. A zero character is refused too, because
    // system calls would end the name there and use a different file than the one checked.
    const bool plain = !name.empty() && name.find_first_of("/\\") == name.npos && name != "." && name != ".." &&
                       name.find('\0') == name.npos;
    if (!plain) throw std::runtime_error(fmt::format("a bundle may not be stored as \"{}\"", name));
}

BundleInfo ParseBundle(const json& from) {
    auto bundle = std::make_shared<ManifestBundle>();
    bundle->id = from.value("id", 0);
    bundle->name = from.value("name", "");
    bundle->assets = from.value("assets", std::vector<std::string>());
    bundle->size = from.value("size", int64_t{0});
    bundle->crc = from.value("crc", 0u);
    bundle->nameWithAppendHash = from.value("nameWithAppendHash", "");
    bundle->dependencies = from.value("dependencies", std::vector<int32_t>());
    bundle->binOffset = from.value("binOffset", int64_t{0});
    // A missing field gets its default, but a missing file name becomes empty and fails here. One
    // such bundle makes Parse reject the whole manifest.
    CheckFileName(bundle->nameWithAppendHash);
    return bundle;
}

}  // namespace

Manifest Manifest::Parse(std::string name, std::string_view text) {
    const json content = ParseJson(text);
    Manifest manifest;
    manifest.name = std::move(name);
    manifest.version = content.value("version", 0);
    manifest.appVersion = content.value("appVersion", "");
    manifest.binCrc = content.value("binCrc", 0u);
    for (const json& entry : content.value("bundles", json::array())) {
        const BundleInfo& bundle = manifest.bundles.emplace_back(ParseBundle(entry));
        // Bundle names and asset paths share this index, so GetBundle accepts either. If a key
        // occurs twice, the later entry replaces the earlier one.
        manifest.nameWithBundles[bundle->name] = bundle;
        manifest.idWithBundles[bundle->id] = bundle;
        for (const std::string& path : bundle->assets) manifest.nameWithBundles[path] = bundle;
    }
    return manifest;
}

BundleInfo Manifest::GetBundle(const std::string& assetPath) const {
    const auto found = nameWithBundles.find(assetPath);
    return found == nameWithBundles.end() ? nullptr : found->second;
}

std::vector<BundleInfo> Manifest::GetDependencies(const ManifestBundle& bundle) const {
    std::vector<BundleInfo> needed;
    // Gives only the direct dependencies, in the order listed. Ids that the manifest doesn't
    // contain are left out without an error.
    for (const int32_t id : bundle.dependencies)
        if (const auto found = idWithBundles.find(id); found != idWithBundles.end()) needed.push_back(found->second);
    return needed;
}

ManifestVersion ManifestVersion::Load(const std::filesystem::path& file) {
    const auto text = ReadFile(file);
    if (!text) return {};
    try {
        const json content = ParseJson(*text);
        return {content.value("crc", 0u), content.value("version", 0), content.value("size", int64_t{0}),
                content.value("appVersion", "")};
    } catch (const std::exception& error) {
        LogError("{}: {}", file.string(), error.what());
        // The error code keeps a failed deletion from throwing out of this handler.
        std::error_code ignored;
        std::filesystem::remove(file, ignored);
        return {};
    }
}
