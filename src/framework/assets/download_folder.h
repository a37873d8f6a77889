// The folder of the downloaded bundles: what is still missing in it, and what nobody needs any more.
#pragma once

#include <filesystem>
#include <string>
#include <unordered_set>
#include <vector>

#include "framework/assets/download.h"
#include "framework/assets/manifest.h"
#include "framework/assets/operation.h"

class UpdateVersions;

// Lists the files to fetch.
class GetDownloadSize : public Operation {
public:
    using Paths = std::vector<std::string>;

    // Of the bundles that these assets need, or of all when no asset is named. The manifests are those of this build,
    // those that an update has fetched, or those of what is fetched on demand: there the answer is null in a build that
    // came with everything.
    static std::shared_ptr<GetDownloadSize> GetDownloadSizeAsync(const Paths& assetPaths = {});
    static std::shared_ptr<GetDownloadSize> GetDownloadSizeAsync(const UpdateVersions& update,
                                                                 const Paths& assetPaths = {});
    static std::shared_ptr<GetDownloadSize> GetOnDemandDownloadSizeAsync(bool skipDownloaded,
                                                                         const Paths& assetPaths = {});

    explicit GetDownloadSize(std::vector<BundleInfo> bundles, bool skipDownloaded = true)
        : mBundles(std::move(bundles)), mSkipDownloaded(skipDownloaded) {}

    std::vector<DownloadInfo> result;
    int64_t totalSize = 0;  // of what is missing

private:
    void Update() override;
    void Examine(const ManifestBundle& bundle);

    const std::vector<BundleInfo> mBundles;
    const bool mSkipDownloaded;
    size_t mNext = 0;
    std::unordered_set<std::string> mListed;
};

// Deletes what no installed manifest names: bundles of earlier versions.
class ClearHistory : public Operation {
public:
    size_t count = 0;  // of the files to delete

private:
    void OnStart() override;
    void Update() override;

    std::vector<std::filesystem::path> mFiles;
};
