/*
 * Keeps the version numbers of the installed content and decides which manifests need an update.
 * Init starts from the numbers of the build and raises them to the stored ones. After an update,
 * UpdateAndSave takes the numbers from the manifests, stores them and then notifies listeners.
 */
#include "framework/assets/version_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/json.h"
#include "base/log.h"
#include "engine/preferences.h"
#include "framework/assets/versions.h"

namespace {

constexpr const char* kSaveKey = "VERSION_INFO";

// Never returns less than builtIn if the manifest exists. Without a manifest, the result is
// otherwise, unchanged.
uint32_t VersionOf(const char* manifestName, uint32_t builtIn, uint32_t otherwise) {
    const Manifest* manifest = Versions::Instance().GetManifest(manifestName);
    return manifest ? std::max(static_cast<uint32_t>(manifest->version), builtIn) : otherwise;
}

}  // namespace

void VersionManager::Init() {
    mVersion = GameSettingAsset::Instance().HotFixVersionInfo;
    // Load comes last because it raises the numbers of the build set above; the other way round
    // they would overwrite its result.
    Versions::Instance().CurrentAppVersion = CurrentPlatformAppVersion();
    Load();
}

// Accepts stored versions only up to those of the installed manifests: a damaged, too high number would block all later
// updates.
void VersionManager::Load() {
    const std::string text = Preferences::Instance().GetString(kSaveKey);
    if (text.empty()) return;
    try {
        const auto stored = ParseJson(text);
        const auto raise = [&](const char* name, const char* manifest, uint32_t& version) {
            const uint32_t known = stored.value(name, 0u);
            // With 5 in the build, 9 stored and a manifest at 7, the result is 7. Without a
            // manifest the stored 9 is accepted, and a stored 3 leaves the 5 in place.
            version = std::max(version, std::min(known, VersionOf(manifest, version, known)));
        };
        raise("ScriptVersion", "Scripts", mVersion.ScriptVersion);
        raise("ResVersion", "Res", mVersion.ResVersion);
        raise("DataVersion", "Data", mVersion.DataVersion);
    } catch (const std::exception& error) {
        // Numbers raised before the error keep their new value; the others stay at those of the
        // build.
        LogError("Load hotfix version error! {}", error.what());
    }
}

std::string VersionManager::GetCodeVersionStr() const {
    return fmt::format("{}.{}", CurrentPlatformAppVersion(), mVersion.ScriptVersion);
}

std::string VersionManager::GetResVersionStr() const {
    return fmt::format("{}.{}", mVersion.DataVersion, mVersion.ResVersion);
}

std::string VersionManager::GetAppVersionStr() const {
    return fmt::format("{}.{}.{}", mVersion.BigVersion, mVersion.SubVersion, CurrentPlatformAppVersion());
}

std::string VersionManager::GetClientVersionDesc() const {
    return fmt::format("App v{} | Res v{}", GetCodeVersionStr(), GetResVersionStr());
}

bool VersionManager::NeedToDownloadNewClient(const ChannelVersionConfig& version) const {
    return CurrentPlatformAppVersion() < version.AppMinVersion;
}

std::vector<std::string> VersionManager::GetNeedUpdateManifests(const ChannelVersionConfig& version) const {
    const bool isSplitBuild = Versions::Instance().IsSplitBuild();
    std::vector<std::string> manifests;
    if (mVersion.ScriptVersion < version.ScriptVersion) manifests.push_back("Scripts");
    if (mVersion.DataVersion < version.DataVersion) manifests.push_back("Data");
    if (mVersion.ResVersion < version.ResVersion) {
        manifests.push_back("Res");
        if (isSplitBuild) manifests.push_back("BuiltinRes");
    }
    // On-demand resources have their own number but are compared with the same announced
    // ResVersion. With Res at 8, on-demand at 6 and 8 announced, a split build updates only
    // OnDemandRes.
    if (mVersion.OnDemandResVersion < version.ResVersion && isSplitBuild) manifests.push_back("OnDemandRes");
    return manifests;
}

void VersionManager::UpdateAndSave(const ChannelVersionConfig& version) {
    const ClientHotFixVersionInfo& builtIn = GameSettingAsset::Instance().HotFixVersionInfo;
    // The announced version counts only if there is no manifest. With 9 announced but a manifest
    // at 7, 7 is stored, so the next check still asks for the update.
    mVersion.ResVersion = VersionOf("Res", builtIn.ResVersion, version.ResVersion);
    mVersion.ScriptVersion = VersionOf("Scripts", builtIn.ScriptVersion, version.ScriptVersion);
    mVersion.DataVersion = VersionOf("Data", builtIn.DataVersion, version.DataVersion);
    mVersion.OnDemandResVersion = mVersion.ResVersion;

    nlohmann::ordered_json stored;
    // The field names become the keys that Load looks up, so renaming a field loses its stored
    // value.
    ForEachField(mVersion, [&](const std::string& name, uint32_t value) { stored[name] = value; });
    Preferences::Instance().SetString(kSaveKey, stored.dump());
    Preferences::Instance().Save();
    OnVersionUpdated.Raise();
}

void VersionManager::Clear() {
    Preferences::Instance().DeleteKey(kSaveKey);
    Preferences::Instance().Save();
    // Sets all numbers to 0, not to those of the build, which return only with the next Init.
    mVersion = {};
}
