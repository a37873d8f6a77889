#include "framework/assets/version_update.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <unordered_set>

#include "base/log.h"
#include "engine/files.h"
#include "engine/http.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

namespace {

constexpr size_t kLargestManifest = 256 << 20;

std::string Unzip(const std::string& compressed) {
    z_stream stream{};
    inflateInit2(&stream, 16 + MAX_WBITS);  // gzip
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = static_cast<uInt>(compressed.size());
    std::string text;
    std::array<char, 65536> buffer;
    int state = Z_OK;
    while (state == Z_OK && text.size() < kLargestManifest) {
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = buffer.size();
        state = inflate(&stream, Z_NO_FLUSH);
        text.append(buffer.data(), buffer.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (state != Z_STREAM_END) throw std::runtime_error("it is not packed as expected");
    return text;
}

// The copy that an update left, if it is whole.
std::optional<Manifest> DownloadedManifest(const std::string& name) {
    const auto& versions = Versions::Instance();
    const auto version = ManifestVersion::Load(versions.GetDownloadDataPath(GetVersionFile(name)));
    const auto text = ReadFile(versions.GetDownloadDataPath(name));
    if (!text || ComputeCRC32OfBytes(*text) != version.crc) return std::nullopt;
    std::optional<Manifest> manifest;
    RunAndLogErrors([&] { manifest = Manifest::Parse(name, *text); });
    return manifest;
}

Manifest NewerCopy(const std::string& name) {
    auto downloaded = DownloadedManifest(name);
    try {
        const auto text = ReadFile(Versions::Instance().GetPlayerDataPath(name));
        if (!text) throw std::runtime_error("it is missing");
        auto builtin = Manifest::Parse(name, *text);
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
    for (const std::string& name : settings.manifests) try {
        versions.Override(NewerCopy(name));
    } catch (const std::exception& error) {
        AddLine(errors, error.what());
    }
    if (!errors.empty()) throw std::runtime_error(errors);
}

Task<> ManifestAsset::Fetch() {
    const auto& versions = Versions::Instance();
    const std::string folder = versions.CurrentAppVersion == 0 ? "" : std::to_string(versions.CurrentAppVersion) + "/";
    const auto versionFile = versions.GetTemporaryPath(GetVersionFile(name));
    const auto file = versions.GetTemporaryPath(name);

    const HttpRequest askVersion{.url = versions.GetDownloadURL(folder + GetVersionFile(name)), .file = versionFile};
    const auto version = co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(askVersion, done); });
    if (!version.IsOk()) co_return Finish(version.error);
    assetVersion = ManifestVersion::Load(versionFile);

    const auto kept = ReadFile(file);
    if (kept && ComputeCRC32OfBytes(*kept) == assetVersion.crc) {
        mText = *kept;
        co_return Finish();
    }
    const HttpRequest askManifest{.url = versions.GetDownloadURL(folder.empty() ? name : folder + name + ".zip"), .timeout = 300};
    const auto manifest = co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(askManifest, done); });
    if (!manifest.IsOk()) co_return Finish(manifest.error);
    try {
        mText = FetchedText(manifest.body);
        WriteFile(file, mText);
        Finish();
    } catch (const std::exception& error) {
        Finish(fmt::format("manifest {}: {}", name, error.what()));
    }
}

std::string ManifestAsset::FetchedText(const std::string& compressed) const {
    std::string text = Unzip(compressed);
    if (ComputeCRC32OfBytes(text) != assetVersion.crc) throw std::runtime_error("its checksum is wrong");
    Manifest::Parse(name, text);
    return text;
}

bool ManifestAsset::IsChanged() const {
    const Manifest* installed = Versions::Instance().GetManifest(InstalledName());
    return IsOk() && (!installed || installed->version < assetVersion.version);
}

void ManifestAsset::Override() {
    if (!IsChanged()) return;
    auto& versions = Versions::Instance();
    const std::string target = InstalledName();
    Manifest manifest = Manifest::Parse(target, mText);
    const auto version = ReadFile(versions.GetTemporaryPath(GetVersionFile(name)));
    if (!version) throw std::runtime_error("the version file of " + name + " is gone");
    WriteFile(versions.GetDownloadDataPath(target), mText);
    WriteFile(versions.GetDownloadDataPath(GetVersionFile(target)), *version);
    versions.Override(std::move(manifest));
}

UpdateVersions::UpdateVersions(const std::vector<std::string>& manifests) {
    if (Versions::Instance().OfflineMode) return;
    for (const std::string& name : manifests) mAssets.push_back(std::make_shared<ManifestAsset>(name));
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
    for (const auto& asset : mAssets) asset->Override();
}

bool UpdateVersions::IsChanged() const { return std::ranges::any_of(mAssets, &ManifestAsset::IsChanged); }

std::string UpdateVersions::Version() const {
    std::string text;
    for (const auto& asset : mAssets) text += (text.empty() ? "" : ".") + std::to_string(asset->assetVersion.version);
    return text;
}

GetDownloadSize::GetDownloadSize(const std::vector<BundleInfo>& bundles, bool skipDownloaded) {
    const auto& versions = Versions::Instance();
    std::unordered_set<std::string> listed;
    for (const auto& bundle : bundles) {
        const std::string& name = bundle->nameWithAppendHash;
        if (versions.OfflineMode || (skipDownloaded && versions.IsDownloaded(*bundle, false)) || !listed.insert(name).second) continue;
        const auto file = versions.GetDownloadDataPath(name);
        std::error_code missing;
        const auto length = std::filesystem::file_size(file, missing);
        const int64_t toFetch = bundle->size - (missing ? 0 : static_cast<int64_t>(length));
        totalSize += toFetch;
        result.push_back({versions.GetDownloadURL(name), file, bundle->size, bundle->crc, toFetch == 0});
    }
}

void ClearHistory() {
    std::unordered_set<std::string> used;
    for (const auto& manifest : Versions::Instance().Manifests()) {
        used.insert({manifest->name, GetVersionFile(manifest->name)});
        for (const auto& bundle : manifest->bundles) used.insert(bundle->nameWithAppendHash);
    }
    std::error_code ignored;
    for (const auto& entry : std::filesystem::directory_iterator(Versions::Instance().GetDownloadDataPath("")))
        if (entry.is_regular_file() && !used.contains(entry.path().filename())) std::filesystem::remove(entry.path(), ignored);
}
