/*
 * Opens bundles from the device, after a download if their location is a URL, and lets the asset
 * loader read from them. Bundles keeps one shared Bundle for each file name. In a Bundle, OnStart
 * finds the location, Update follows the download, and Open turns the outcome into a BundleFile or
 * an error. Source connects the open bundles to Assets.
 */
#include "framework/assets/bundle.h"

#include "framework/assets/web_bundle.h"

void Bundle::OnStart() {
    mLocation = Versions::Instance().GetBundlePathOrURL(*mInfo);
    if (!mLocation.IsURL()) return;
    const auto file = Versions::Instance().GetDownloadDataPath(mInfo->nameWithAppendHash);
    mDownload = Download::DownloadAsync({mLocation.pathOrURL, file, mInfo->size, mInfo->crc});
}

void Bundle::Update() {
    // The download is the first half of the progress: 0.8 of it shows as 0.4.
    if (mDownload && !mDownload->IsDone()) progress = mDownload->progress / 2;
    else Open();
}

void Bundle::Open() {
    int64_t size = mInfo->size;
    if (mDownload && mDownload->IsOk()) {
        mLocation = {mDownload->info.savePath};
        // Remembers the saved file, so that the next request for its location needn't get the URL.
        Versions::Instance().SetBundlePathOrURl(mInfo->nameWithAppendHash, mLocation.pathOrURL);
    } else if (mDownload) {
        // After a failed download, a builtin bundle of the same name will do. Its location and
        // size must be used together, as they describe another file.
        const auto older = Versions::Instance().GetBuiltinBundle(mInfo->name);
        if (!older) return Finish(mDownload->error);
        LogWarning("{} cannot be had: {} takes its place", mInfo->nameWithAppendHash, older->nameWithAppendHash);
        mLocation = Versions::Instance().GetBundlePathOrURL(*older);
        size = older->size;
    }
    mDownload.reset();
    LogAssets("LocalBundle OnLoad: {} {} {} {} {} {} {}\n{}", mInfo->nameWithAppendHash, mInfo->name, mLocation.offset,
              size, mInfo->crc, mInfo->id, mInfo->binOffset, mLocation.pathOrURL);
    try {
        mFile = std::make_unique<BundleFile>(mLocation.pathOrURL, mLocation.offset, size);
        Finish();
    } catch (const std::exception& error) {
        Finish(error.what());
    }
}

void Bundle::CompleteNow() {
    if (IsDone()) return;
    if (mDownload) mDownload->CompleteNow();
    Open();
}

class Bundles::Source : public AssetSource {
public:
    explicit Source(const Bundles& bundles) : mBundles(bundles) {}

    std::optional<std::string> Read(const std::string& path) const override {
        const auto info = Versions::Instance().GetBundle(path);
        // The bundle that the manifest names goes first, so a current asset wins over an old one
        // with the same path.
        const auto found = info ? mBundles.mBundles.find(info->nameWithAppendHash) : mBundles.mBundles.end();
        if (found != mBundles.mBundles.end())
            if (auto content = found->second->Read(path)) return content;
        // Search all open bundles, because after an update the manifests no longer list the old ones.
        for (const auto& [file, bundle] : mBundles.mBundles)
            if (auto content = bundle->Read(path)) return content;
        return std::nullopt;
    }

private:
    const Bundles& mBundles;
};

Bundles::Bundles() : mSource(std::make_shared<Source>(*this)) { Assets::Instance().Open(mSource); }
// Source refers to this object and must not be asked once the map is gone.
Bundles::~Bundles() { Assets::Instance().Close(*mSource); }

std::shared_ptr<Bundle> Bundles::Load(const BundleInfo& info) {
    auto& bundle = mBundles[info->nameWithAppendHash];
    // A failed bundle is replaced, so a later request tries again.
    if (!bundle || (bundle->IsDone() && !bundle->IsOk())) {
        if (Versions::Instance().PlatformName == "WebGL") bundle = std::make_shared<WebBundle>(info);
        else bundle = customBundleCreator ? customBundleCreator(info) : nullptr;
        if (!bundle) bundle = std::make_shared<Bundle>(info);
        bundle->Start();
    }
    return bundle;
}

void Bundles::CloseUnused() {
    // A count of 1 means that only this map still holds the bundle.
    std::erase_if(mBundles, [](const auto& entry) { return entry.second.use_count() == 1 && entry.second->IsDone(); });
}
