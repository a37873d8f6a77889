/*
 * Provides one asset's bundle as a file of its own. Starting finishes at once if the bundle is
 * unknown or a copy with the right checksum exists; otherwise it begins a download or a background
 * copy, depending on where the bundle lies. Update() polls whichever was started and finishes with
 * its result.
 */
#include "spare/tools/raw_asset.h"

#include <fstream>

#include "engine/files.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

namespace {

// Copies a single bundle out of a file that may contain several.
void Copy(const Versions::Location& from, const ManifestBundle& bundle, const std::filesystem::path& to) {
    std::ifstream file(from.pathOrURL, std::ios::binary);
    std::string content(static_cast<size_t>(bundle.size), '\0');
    file.seekg(static_cast<std::streamoff>(from.offset));
    // A source that can't be opened fails here too, as a short read. The checksum is tested before
    // writing, so damaged content never reaches the target.
    if (!file.read(content.data(), bundle.size) || ComputeCRC32OfBytes(content) != bundle.crc)
        throw std::runtime_error(from.pathOrURL + " is damaged");
    WriteFile(to, content);
}

}  // namespace

std::shared_ptr<RawAsset> RawAsset::LoadAsync(const std::string& assetPath) {
    const auto asset = std::make_shared<RawAsset>(assetPath);
    asset->Start();
    return asset;
}

void RawAsset::OnStart() {
    auto& versions = Versions::Instance();
    const auto info = versions.GetBundle(name);
    if (!info) return Finish("File not found.");
    savePath = versions.GetDownloadDataPath(info->nameWithAppendHash);
    if (std::filesystem::exists(savePath) && ComputeCRC32(savePath) == info->crc) return Finish();
    const auto location = versions.GetBundlePathOrURL(*info);
    // The path is captured as a copy, so the thread never touches this object.
    if (location.IsURL()) mDownload = Download::DownloadAsync({location.pathOrURL, savePath, info->size, info->crc});
    else mCopy = std::async(std::launch::async, [=, to = savePath] { Copy(location, *info, to); });
}

void RawAsset::Update() {
    if (mDownload) {
        progress = mDownload->progress;
        if (mDownload->IsDone()) Finish(mDownload->error);
    } else if (mCopy.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        // Rethrows here what Copy() threw on its thread.
        mCopy.get();
        Finish();
    }
}
