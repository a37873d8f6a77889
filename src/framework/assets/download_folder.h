// The folder of downloaded bundles: finds missing files and deletes unused ones.
#pragma once

#include <filesystem>
#include <string>
#include <unordered_set>
#include <vector>

#include "framework/assets/download.h"
#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"

class UpdateVersions;

class GetDownloadSize : public Operation {
public:
    using Paths = std::vector<std::string>;

    // Finds the missing bundles of these assets, or of all assets if the list is empty.
    static std::shared_ptr<GetDownloadSize> GetDownloadSizeAsync(const Paths& assetPaths = {});
    static std::shared_ptr<GetDownloadSize> GetDownloadSizeAsync(const UpdateVersions& update,
                                                                 const Paths& assetPaths = {});
    // Returns null if the build contains everything.
    static std::shared_ptr<GetDownloadSize> GetOnDemandDownloadSizeAsync(bool skipDownloaded,
                                                                         const Paths& assetPaths = {});

    explicit GetDownloadSize(std::vector<BundleInfo> bundles, bool skipDownloaded = true)
        : mBundles(std::move(bundles)), mSkipDownloaded(skipDownloaded) {}

    std::vector<DownloadInfo> result;
    int64_t totalSize = 0;  // bytes still missing

private:
    void Update() override;
    void Examine(const ManifestBundle& bundle);

    const std::vector<BundleInfo> mBundles;
    const bool mSkipDownloaded;
    size_t mNext = 0;
    std::unordered_set<std::string> mListed;
};

// Deletes bundles of earlier versions: files that no installed manifest lists.
class ClearHistory : public Operation {
public:
    size_t count = 0;

private:
    void OnStart() override;
    void Update() override;

    std::vector<std::filesystem::path> mFiles;
};
