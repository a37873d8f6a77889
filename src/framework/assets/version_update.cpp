#include "framework/assets/version_update.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <array>

#include "base/log.h"
#include "engine/files.h"
#include "engine/http.h"
#include "framework/assets/bundled_asset.h"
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
    const auto version =
        co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(askVersion, done); });
    if (!version.IsOk()) co_return Finish(version.error);
    assetVersion = ManifestVersion::Load(versionFile);

    try {
        auto kept = ReadFile(file);
        if (!kept || ComputeCRC32OfBytes(*kept) != assetVersion.crc) {
            const HttpRequest askManifest{
                .url = versions.GetDownloadURL(folder.empty() ? name : folder + name + ".zip"), .timeout = 300};
            const auto answer =
                co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(askManifest, done); });
            if (!answer.IsOk()) co_return Finish(answer.error);
            kept = Unzip(answer.body);
            if (ComputeCRC32OfBytes(*kept) != assetVersion.crc) throw std::runtime_error("its checksum is wrong");
            WriteFile(file, *kept);
        }
        asset = Manifest::Parse(InstalledName(), *kept);
        mText = std::move(*kept);
        Finish();
    } catch (const std::exception& error) {
        Finish(fmt::format("manifest {}: {}", name, error.what()));
    }
}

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
    WriteFiles({{file, mText}, {GetVersionFile(file), *version}});
    versions.Override(*asset);
}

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
    std::string errors;
    for (const auto& asset : mAssets) try {
            asset->Override();
        } catch (const std::exception& error) {
            AddLine(errors, error.what());
        }
    BundledAsset::ForgetLoaded();
    if (!errors.empty()) throw std::runtime_error(errors);
}

bool UpdateVersions::IsChanged() const { return std::ranges::any_of(mAssets, &ManifestAsset::IsChanged); }

std::string UpdateVersions::Version() const {
    std::string text;
    for (const auto& asset : mAssets) text += (text.empty() ? "" : ".") + std::to_string(asset->assetVersion.version);
    return text;
}

std::vector<const Manifest*> UpdateVersions::Manifests() const {
    std::vector<const Manifest*> manifests;
    for (const auto& fetched : mAssets)
        if (fetched->asset) manifests.push_back(&*fetched->asset);
    return manifests;
}
