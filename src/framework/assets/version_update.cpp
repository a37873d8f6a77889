/*
 * Chooses the manifests that the game runs with and replaces them with newer ones from the data
 * host. At the start, the built-in copy of each manifest competes with the one saved by an earlier
 * update. An update has two phases: fetching only fills the temporary folder and the operations,
 * and Override() then saves the result and installs it in Versions. A saved manifest counts only
 * together with its version file, which holds its checksum. Checksums of rejected manifests are
 * shared by loading, updating and falling back.
 */
#include "framework/assets/version_update.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "base/log.h"
#include "engine/files.h"
#include "engine/http.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/checksum.h"
#include "framework/assets/version_manager.h"
#include "framework/assets/versions.h"
#include "framework/storage/gzip.h"

namespace {

// 65536 bytes. Only the request for a version file passes this limit.
constexpr size_t kLargestVersionFile = 64 << 10;

// Kept in memory only, so a rejection ends with the run. The checksum identifies the content, so a
// later release with different content isn't blocked.
struct RejectedManifests : Singleton<RejectedManifests> {
    std::set<uint32_t> crcs;
};

bool IsRejected(uint32_t crc) { return RejectedManifests::Instance().crcs.contains(crc); }

// With an empty DownloadURL, the default URL would be just "Linux/Res", which has no scheme and
// can't be sent.
bool CanBeRequested(const std::string& url) { return url.find("://") != url.npos; }

// Returns nothing if the downloaded file is empty. Throws the request's error.
Task<std::optional<std::string>> FetchIntoFile(HttpRequest request) {
    std::error_code ignored;
    // Removed first, so that the content read below can't be left over from an earlier request.
    std::filesystem::remove(request.file, ignored);
    const auto answer = co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(request, done); });
    if (!answer.IsOk()) throw std::runtime_error(answer.error);
    auto content = ReadFile(request.file);
    if (content && content->empty()) content.reset();
    co_return content;
}

// Returns the manifest saved by the last update, if it is intact.
std::optional<Manifest> DownloadedManifest(const std::string& name) {
    const auto& versions = Versions::Instance();
    const auto version = ManifestVersion::Load(versions.GetDownloadDataPath(GetVersionFile(name)));
    const auto text = ReadFile(versions.GetDownloadDataPath(name));
    // A manifest that doesn't match the checksum in its version file is ignored, and the caller
    // goes on with the built-in one.
    if (!text || ComputeCRC32OfBytes(*text) != version.crc || IsRejected(version.crc)) return std::nullopt;
    std::optional<Manifest> manifest;
    // A parse error is only logged. The result stays empty, as if nothing had been saved.
    RunAndLogErrors([&] { manifest = Manifest::Parse(name, *text); });
    return manifest;
}

// On equal versions the built-in copy wins: with 7 built in, a saved 7 is ignored and a saved 8 is
// used. If the built-in copy can't be read, the saved one replaces it whatever its version, and
// without either this throws.
Manifest NewerCopy(const std::string& name) {
    auto downloaded = DownloadedManifest(name);
    try {
        const auto text = ReadFile(Versions::Instance().GetPlayerDataPath(name));
        if (!text) throw std::runtime_error("it is missing");
        auto builtin = Manifest::Parse(name, *text);
        // Done before the versions are compared, so that GetBuiltinBundle() finds these bundles
        // even if the saved manifest wins.
        Versions::Instance().AddBuiltinBundles(builtin);
        if (!downloaded || downloaded->version <= builtin.version) return builtin;
    } catch (const std::exception& error) {
        if (!downloaded) throw std::runtime_error(fmt::format("manifest {}: {}", name, error.what()));
        LogError("manifest {}: {}", name, error.what());
    }
    return std::move(*downloaded);
}

void AddLine(std::string& errors, const std::string& error) {
    if (!error.empty()) errors += (errors.empty() ? "" : "\n") + error;
}

}  // namespace

void InitializeVersions() {
    auto& versions = Versions::Instance();
    const PlayerSettings settings = PlayerSettings::Load();
    versions.Initialize(settings);
    std::string errors;
    // Each manifest has its own try block, so one failure doesn't keep the others from being
    // installed. The errors are thrown together at the end.
    for (const std::string& name : settings.manifests) try {
            versions.Override(NewerCopy(name));
        } catch (const std::exception& error) {
            AddLine(errors, error.what());
        }
    if (!errors.empty()) throw std::runtime_error(errors);
}

bool FallBackToBuiltInVersions() {
    auto& versions = Versions::Instance();
    bool hadUpdate = false;
    for (const auto& manifest : versions.Manifests()) {
        const auto file = versions.GetDownloadDataPath(manifest->name);
        std::error_code ignored;
        if (!std::filesystem::exists(file, ignored)) continue;
        hadUpdate = true;
        // The checksum must be taken before the file is removed, as it is computed from the file.
        RejectedManifests::Instance().crcs.insert(ComputeCRC32(file));
        std::filesystem::remove(file, ignored);
        std::filesystem::remove(GetVersionFile(file), ignored);
    }
    if (!hadUpdate) return false;
    // Logged before RemoveManifests(), because the version text is built from the installed
    // manifests.
    LogWarning("The game cannot start with version {}: it goes back to its own", versions.ManifestsVersion());
    VersionManager::Instance().Clear();  // so that the client requests updates again
    versions.RemoveManifests();
    BundledAsset::ForgetLoaded();
    RunAndLogErrors(InitializeVersions);
    return true;
}

// Gets the small version file first, since its checksum decides whether the manifest itself has to
// be downloaded. Errors don't leave this method: they become the error of the operation.
Task<> ManifestAsset::Fetch() {
    const auto& versions = Versions::Instance();
    // For program version 12, "Res" is requested as "12/Res.zip"; for version 0, as "Res".
    const std::string folder = versions.CurrentAppVersion == 0 ? "" : std::to_string(versions.CurrentAppVersion) + "/";
    try {
        const HttpRequest request{.url = versions.GetDownloadURL(folder + GetVersionFile(name)),
                                  .file = versions.GetTemporaryPath(GetVersionFile(name)),
                                  .largestBody = kLargestVersionFile};
        if (!CanBeRequested(request.url)) throw std::runtime_error("request == null with CheckVersion");
        const auto version = co_await FetchIntoFile(request);
        if (!version) throw std::runtime_error("version not exist. " + name);
        assetVersion = ManifestVersion::Load(request.file);

        // FetchManifest() leaves the unpacked text here, so a repeated check for the same release
        // needs no second download.
        auto text = ReadFile(versions.GetTemporaryPath(name));
        if (!text || ComputeCRC32OfBytes(*text) != assetVersion.crc) {
            const std::string url = versions.GetDownloadURL(folder.empty() ? name : folder + name + ".zip");
            text = co_await FetchManifest(url);
        }
        if (ComputeCRC32OfBytes(*text) != assetVersion.crc)
            throw std::runtime_error("the checksum of the manifest is wrong. " + name);
        // Parsed under the installed name, so that "Res_hd" replaces "Res" in Versions instead of
        // being added beside it.
        asset = Manifest::Parse(InstalledName(), *text);
        // Override() saves this exact text, because the checksum in the version file applies to
        // it.
        mText = std::move(*text);
        Finish();
    } catch (const std::exception& error) {
        Finish(error.what());
    }
}

// The manifest is compressed if it is downloaded over HTTP.
Task<std::string> ManifestAsset::FetchManifest(std::string url) {
    if (!CanBeRequested(url)) throw std::runtime_error("request == nul with Downloading");
    const auto file = Versions::Instance().GetTemporaryPath(name);
    const bool isPacked = url.starts_with("http");
    // The packed file gets its own name, because the plain name is where Fetch() looks for the
    // unpacked text.
    const HttpRequest request{.url = url, .file = file.string() + (isPacked ? ".zip" : ""), .timeout = 300};
    const auto content = co_await FetchIntoFile(request);
    if (!isPacked) co_return content.value_or("");
    if (!content) throw std::runtime_error("manifest zipFile not exist. " + name);
    const std::string text = GZipDecompress(*content);
    WriteFile(file, text);
    co_return text;
}

// Only a strictly newer version counts: if 5 is installed, a fetched 5 is no change. A manifest
// that isn't installed yet counts as changed, and a failed fetch doesn't.
bool ManifestAsset::IsChanged() const {
    const Manifest* installed = Versions::Instance().GetManifest(InstalledName());
    return IsOk() && (!installed || installed->version < assetVersion.version);
}

void ManifestAsset::Override() {
    if (!IsChanged()) return;
    auto& versions = Versions::Instance();
    const auto version = ReadFile(versions.GetTemporaryPath(GetVersionFile(name)));
    if (!version) throw std::runtime_error("the version file of " + name + " is gone");
    const auto file = versions.GetDownloadDataPath(InstalledName());
    // Saved before it is installed, so that an error here leaves the old manifest in use. The next
    // start needs both files, as it compares one with the other.
    WriteFiles({{file, mText}, {GetVersionFile(file), *version}});
    versions.Override(*asset);
}

// In offline mode the list stays empty, so the operation finishes at its first Update() and
// reports no change.
UpdateVersions::UpdateVersions(const std::vector<std::string>& manifests) {
    const auto& versions = Versions::Instance();
    if (versions.OfflineMode) return;
    for (const std::string& name : manifests) mAssets.push_back(versions.FuncCreateManifest(name));
}

void UpdateVersions::OnStart() {
    for (const auto& asset : mAssets) asset->Start();
}

void UpdateVersions::Update() {
    if (!std::ranges::all_of(mAssets, &ManifestAsset::IsDone)) return;
    std::string errors;
    for (const auto& asset : mAssets) AddLine(errors, asset->error);
    Finish(errors);
}

void UpdateVersions::Override() {
    if (!IsChanged()) return;
    std::string errors;
    for (const auto& asset : mAssets) try {
            asset->Override();
        } catch (const std::exception& error) {
            AddLine(errors, error.what());
        }
    // Also needed after an error, because other manifests may have been replaced.
    BundledAsset::ForgetLoaded();
    if (!errors.empty()) throw std::runtime_error(errors);
}

bool UpdateVersions::IsChanged() const {
    return std::ranges::any_of(
        mAssets, [](const auto& asset) { return asset->IsChanged() && !IsRejected(asset->assetVersion.crc); });
}

// Joins the fetched versions in the order of the requested names: 3, 5 and 1 give "3.5.1".
std::string UpdateVersions::Version() const {
    std::string text;
    for (const auto& asset : mAssets) text += (text.empty() ? "" : ".") + std::to_string(asset->assetVersion.version);
    return text;
}

// The pointers lead into this operation's assets, so they mustn't outlive them. Manifests that
// weren't fetched are left out.
std::vector<const Manifest*> UpdateVersions::Manifests() const {
    std::vector<const Manifest*> manifests;
    for (const auto& fetched : mAssets)
        if (fetched->asset) manifests.push_back(&*fetched->asset);
    return manifests;
}
