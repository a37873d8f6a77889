/*
 * Fetches the asset bundles that a split build lacks, by asking for byte ranges of one archive and
 * appending each piece to the file of its bundle. FindMissing fills mBundles from the manifest and
 * the files on disk; then a background loop, or an on-demand loop for certain ships, repeats
 * NextStep until nothing is missing. A step goes through ChooseRanges, an HTTP request, Take and
 * Append. Both loops share the Bundle objects and mStep, so one must be stopped before the other
 * starts. Progress survives a restart, since the size of a partial file tells where to go on.
 */
#include "services/assets_loading/assets_loading_service.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>

#include "base/guid.h"
#include "base/json.h"
#include "config/ship_info_raw.h"
#include "engine/files.h"
#include "engine/http.h"
#include "engine/preferences.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"
#include "framework/time_manager.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/player/login.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"

namespace {

constexpr const char* kForceHighSpeedKey = "AssetsLoadingService_ForceHighSpeed";
// 16 MiB. Limits a single range, and in fast mode is also the amount after which no more ranges
// are added.
constexpr int64_t kLargestStep = 16 << 20;
constexpr float kPauseAfterFailure = 0.5f;  // seconds
constexpr float kPauseWithoutRoom = 10;     // seconds in which the player can free space
constexpr int kMostDoublings = 9;           // how often the pause after a damaged bundle can double
constexpr int kEnoughTries = 3;             // number of damaged downloads after which a bundle is skipped

int64_t SizeOf(const std::filesystem::path& file) {
    // The overload with an error code does not throw, so a missing file simply counts as 0 bytes.
    std::error_code missing;
    const auto size = std::filesystem::file_size(file, missing);
    return missing ? 0 : static_cast<int64_t>(size);
}

// Returns how many bytes of the bundle are already downloaded.
int64_t Revise(const std::filesystem::path& file, const ManifestBundle& bundle) {
    if (std::filesystem::is_directory(file)) RunAndLogErrors([&] { SetAside(file); });
    const int64_t size = SizeOf(file);
    // A file that is not too long counts by its length alone: 300 bytes of a 1000-byte bundle
    // leave 700 to fetch. Append compares the checksum when the last byte arrives.
    if (size <= bundle.size) return size;
    // A longer file may still begin with the whole bundle, so the surplus is cut off and the
    // checksum decides whether to keep the rest.
    std::filesystem::resize_file(file, static_cast<uintmax_t>(bundle.size));
    if (ComputeCRC32(file) == bundle.crc) return bundle.size;
    LogWarning("{} is damaged and comes again", file.string());
    std::filesystem::remove(file);
    return 0;
}

bool IsStrongDevice() {
    const CustomQualitySaveData* saved = SystemConfigManager::Instance().QualitySetting();
    return saved && saved->QualityType > QualityTypeEnum::High;
}

}  // namespace

void AssetsLoadingService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&AssetsLoadingService::OnTakeAssetsLoadingRewardAckMsg);
}

void AssetsLoadingService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mHasClaimedReward = answer.player_assets().activity_infos().has_taked_assets_loading_reward();
    // Must precede StartDownload, which works on the bundles and the completion flag set here.
    FindMissing();
    StartDownload();
}

void AssetsLoadingService::ClearOnLogout() {
    // The tasks are stopped before the list and the flags they work with are reset.
    StopDownloads();
    mBackground.reset();
    mOnDemand.reset();
    mBundles.clear();
    mShipDependencies.reset();
    mNeedOnDemandDownloading = mIsCompleted = mHasClaimedReward = false;
}

// Also stops the current download step, which would otherwise continue writing files.
void AssetsLoadingService::StopDownloads() {
    for (auto* task : {&mBackground, &mOnDemand})
        if (*task) (*task)->Stop();
    if (mStep) mStep->Stop();
}

void AssetsLoadingService::FindMissing() {
    auto& versions = Versions::Instance();
    const auto manifests = versions.OnDemandManifests();
    mNeedOnDemandDownloading = versions.IsSplitBuild() && !manifests.empty();
    if (!mNeedOnDemandDownloading) return;
    const Manifest& manifest = *manifests[0];
    mDownloadUrl = versions.GetOnDemandResDownloadURL(fmt::format("{}_{}.bin", manifest.name, manifest.binCrc));
    for (const auto& bundle : manifest.bundles) {
        const std::string& file = bundle->nameWithAppendHash;
        // Keeps one entry per file, because two entries would each count and append to the same
        // file.
        if (std::ranges::any_of(mBundles, [&](const auto& other) { return other->file == file; })) continue;
        const auto path = versions.GetDownloadDataPath(file);
        std::filesystem::create_directories(path.parent_path());
        mBundles.push_back(std::make_shared<Bundle>(
            Bundle{file, bundle->crc, bundle->size, bundle->binOffset, path, Revise(path, *bundle)}));
    }
    // Also true for a manifest without bundles, as all_of accepts an empty list.
    mIsCompleted = std::ranges::all_of(mBundles, [](const auto& bundle) { return bundle->Missing() == 0; });
}

AssetsLoadingService::Progress AssetsLoadingService::ProgressOf(const Bundles& bundles) {
    Progress progress;
    for (const auto& bundle : bundles) {
        progress.downloadedBytes += bundle->downloaded;
        progress.totalBytes += bundle->size;
        progress.downloadedCount += bundle->Missing() == 0;
        ++progress.totalCount;
    }
    return progress;
}

void AssetsLoadingService::StartDownload() {
    if (Versions::Instance().EnableFullDownload) mBackground = DownloadAll();
}

// Reads the speed setting anew before each step, so a change by the player takes effect with the
// next request. A failed step also returns true from NextStep, so the loop tries again until the
// bundles are complete.
Task<> AssetsLoadingService::DownloadAll() {
    if (mIsCompleted) co_return OnDownloadCompleted.Raise();  // all bundles are already downloaded
    const Callback<void()> tell = Guard(this, [this] { OnDownloadUpdated.Raise(DownloadProgress()); });
    while (co_await NextStep(mBundles, SavedForceHighSpeed() || IsStrongDevice(), tell)) tell();
    mIsCompleted = true;
    OnDownloadUpdated.Raise(DownloadProgress());
    co_await Seconds(0.1f);
    OnDownloadCompleted.Raise();
    TrackAnalysisManager::Instance().TrackFullDownloadComplete();
}

Task<bool> AssetsLoadingService::NextStep(Bundles bundles, bool fast, Callback<void()> onProgress) {
    // Keeping the step in mStep lets StopDownloads reach it. There is one slot for both loops.
    mStep = DownloadStep(std::move(bundles), fast, std::move(onProgress));
    return *mStep;
}

// Returns false if the bundles were already complete, and true after a download, even if it has failed.
Task<bool> AssetsLoadingService::DownloadStep(Bundles bundles, bool fast, Callback<void()> onProgress) {
    Step step;
    step.ranges = ChooseRanges(bundles, fast);
    if (step.ranges.empty()) co_return false;
    // Measured after ChooseRanges, which may correct the downloaded sizes from the files.
    // Otherwise such a correction would look like progress or loss of this step.
    const int64_t before = ProgressOf(bundles).downloadedBytes;
    // Both ends of an HTTP range are inclusive, hence the -1. Ranges at 100 with length 50 and at
    // 400 with length 10 give "bytes=100-149,400-409".
    std::string header = "bytes=";
    for (const Range& range : step.ranges)
        header +=
            fmt::format("{}{}-{}", &range == &step.ranges[0] ? "" : ",", range.begin, range.begin + range.length - 1);
    HttpRequest request{.url = mDownloadUrl, .headers = {{"Range", header}}, .timeout = 300};
    request.onMore = Guard(&step, [&, leastBytes = fast ? 1024 : 2048](const HttpAnswer& soFar) {
        if (!Take(step, soFar, leastBytes)) return false;
        onProgress();
        return true;
    });
    const HttpAnswer answer =
        co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(request, done); });
    // Take runs before IsOk is asked, so the bytes of a partial answer that broke off are still
    // stored and need not be fetched again.
    if (!Take(step, answer, 0) || !answer.IsOk()) {
        LogWarning("Bundles did not come: {} {}", answer.status, answer.error);
        co_await RealSeconds(step.hasNoRoom ? kPauseWithoutRoom : kPauseAfterFailure);
    } else if (ProgressOf(bundles).downloadedBytes <= before) {
        // The step gained nothing, for example because a finished bundle was damaged and deleted.
        // The pause is 0.5 s doubled once per damage: 1 s after the first, 4 s after the third, at
        // most 256 s. The first range belongs to the least damaged bundle chosen, so a bad bundle
        // does not slow down requests that still include good ones.
        const int times = std::min(step.ranges[0].bundle->timesDamaged, kMostDoublings);
        co_await RealSeconds(std::ldexp(kPauseAfterFailure, times));
    }
    co_return true;
}

// Chooses previously damaged bundles last.
std::vector<AssetsLoadingService::Range> AssetsLoadingService::ChooseRanges(Bundles bundles, bool fast) {
    const size_t mostRanges = fast ? 32 : 4;
    // A threshold, not a cap: it is compared after a range is added. In slow mode, missing sizes
    // of 1000, 2000 and 5000 bytes are all taken, since the sum passes 4096 only with the third. A
    // single large bundle can thus still give a range of 16 MiB.
    const int64_t enoughBytes = fast ? kLargestStep : 4096;
    std::vector<Range> ranges;
    int64_t bytes = 0;
    // Sorts the function's own copy, so mBundles keeps its order. Being stable, the sort leaves
    // equally damaged bundles in the order given.
    std::ranges::stable_sort(bundles, {}, [](const auto& bundle) { return bundle->timesDamaged; });
    for (const auto& bundle : bundles) {
        if (bundle->Missing() == 0) continue;
        // Check the file's size again, because another download may have written to it.
        bundle->downloaded = std::min(SizeOf(bundle->path), bundle->size);
        if (bundle->Missing() == 0) continue;
        // With offset 5000, size 1000 and 300 bytes on disk, the range starts at 5300 and has
        // length 700. A bundle of 40 MiB needs three steps, of 16, 16 and 8 MiB.
        const int64_t length = std::min(bundle->Missing(), kLargestStep);
        ranges.push_back({bundle, bundle->offset + bundle->downloaded, length});
        bytes += length;
        if (bytes > enoughBytes || ranges.size() == mostRanges) break;
    }
    return ranges;
}

bool AssetsLoadingService::Take(Step& step, const HttpAnswer& soFar, size_t leastBytes) {
    constexpr int kPartialContent = 206;
    // Status 200 would mean that the server ignored the ranges and sends the whole archive.
    if (soFar.status != kPartialContent) return false;
    step.answer.Read(soFar, leastBytes, [&](int64_t place, std::string_view bytes) {
        // One block may cover neighbouring ranges, so it is cut up among them. With ranges 100-149
        // and 150-169, a block of 70 bytes at 100 gives 50 bytes to the first and 20 bytes at 150
        // to the second. Bytes outside the ranges are dropped.
        for (const Range& range : step.ranges) {
            if (place < range.begin || place >= range.begin + range.length) continue;
            const auto own = bytes.substr(0, static_cast<size_t>(range.begin + range.length - place));
            // After one failed write nothing more of this step is written, and the flag selects
            // the longer pause in DownloadStep.
            if (!step.hasNoRoom) step.hasNoRoom = !Append(*range.bundle, place, own);
            place += static_cast<int64_t>(own.size());
            bytes.remove_prefix(own.size());
            if (bytes.empty()) return;
        }
    });
    return !step.hasNoRoom;
}

// Returns false if writing fails.
bool AssetsLoadingService::Append(Bundle& bundle, int64_t place, std::string_view bytes) {
    // Accepts only the byte that comes next in the file. Repeated bytes, or bytes after a gap, are
    // ignored without counting as a failure, so the file has no holes.
    if (place != bundle.offset + bundle.downloaded) return true;
    if (SizeOf(bundle.path) != bundle.downloaded) return true;     // another download has changed the file
    std::ofstream(bundle.path, std::ios::binary | std::ios::app);  // creates the file if it is missing
    // Opening for both reading and writing keeps the existing content, but requires that the file
    // exists.
    std::fstream file(bundle.path, std::ios::binary | std::ios::in | std::ios::out);
    file.seekp(bundle.downloaded);
    // The flush brings out write errors here, and puts the bytes in the file before the checksum
    // reads it.
    if (!file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush()) {
        LogError("Cannot write {}", bundle.path.string());
        // Part of the bytes may have been written, so the file itself tells where the next range
        // must start.
        bundle.downloaded = SizeOf(bundle.path);
        return false;
    }
    bundle.downloaded += static_cast<int64_t>(bytes.size());
    if (bundle.Missing() > 0 || ComputeCRC32(bundle.path) == bundle.crc) return true;
    LogWarning("{} is damaged and comes again", bundle.path.string());
    std::filesystem::remove(bundle.path);
    // The whole bundle is requested again. The raised count moves it to the end of the order and
    // lengthens the pause.
    bundle.downloaded = 0;
    ++bundle.timesDamaged;
    return true;
}

// Returns true if a download was started. Otherwise onCompleted has already run by the time this
// returns, so the caller must be ready for it at once.
bool AssetsLoadingService::TryOnDemandDownload(const std::vector<int>& shipCfgIds, Callback<void()> onCompleted,
                                               Callback<void(const Progress&)> onNeedDownload) {
    Bundles missing;
    if (mNeedOnDemandDownloading && !mIsCompleted && !shipCfgIds.empty()) {
        auto& versions = Versions::Instance();
        const auto assets = AssetsOfShips(shipCfgIds);
        if (!assets.empty())
            for (const auto& needed : versions.GetBundlesWithAssets(versions.OnDemandManifests(), assets))
                for (const auto& bundle : mBundles)
                    if (bundle->file == needed->nameWithAppendHash && bundle->Missing() > 0) missing.push_back(bundle);
    }
    if (missing.empty()) {
        onCompleted();
        return false;
    }
    // Frees mStep and the bundle files for the new task. DownloadOnDemand restarts the background
    // download at its end.
    StopDownloads();
    mOnDemand = DownloadOnDemand(std::move(missing), std::move(onCompleted), std::move(onNeedDownload));
    return true;
}

Task<> AssetsLoadingService::DownloadOnDemand(Bundles bundles, Callback<void()> onCompleted,
                                              Callback<void(const Progress&)> onNeedDownload) {
    // Lets TryOnDemandDownload return to its caller before onNeedDownload is called.
    co_await NextFrame();
    const Progress before = ProgressOf(bundles);
    onNeedDownload(before);
    const std::string session = NewGuid();
    const int64_t start = TimeManager::CurrentSystemMilliseconds();
    TrackAnalysisManager::Instance().TrackPartialDownloadStart(session, before.totalBytes - before.downloadedBytes);
    // The lambda copies the list before bundles are dropped from it, so its totals stay constant,
    // while the shared pointers still show the current progress.
    const Callback<void()> tell =
        Guard(this, [this, bundles] { OnOnDemandDownloadUpdated.Raise(ProgressOf(bundles)); });
    const auto isHopeless = [](const auto& bundle) { return bundle->timesDamaged >= kEnoughTries; };
    // Without this, a bundle that is damaged every time would keep the loop running forever. The
    // counts last until logout, so later requests skip the bundle too. onCompleted therefore does
    // not prove that every bundle has arrived.
    std::erase_if(bundles, isHopeless);  // skips bundles that were damaged too often
    while (co_await NextStep(bundles, true, tell)) {
        tell();
        std::erase_if(bundles, isHopeless);
    }
    onCompleted();
    OnOnDemandDownloadUpdated.Raise(ProgressOf(bundles));
    co_await Seconds(0.1f);
    OnOnDemandDownloadCompleted.Raise();
    StartDownload();
    TrackAnalysisManager::Instance().TrackPartialDownloadEnd(session, TimeManager::CurrentSystemMilliseconds() - start);
}

std::vector<std::string> AssetsLoadingService::AssetsOfShips(const std::vector<int>& shipCfgIds) {
    if (!mShipDependencies) {
        AssetLoadKit loader;
        const auto* text = loader.Load<BytesAsset>("Assets/InnerResources/Dependencies/Ships/ShipDeps.json");
        const auto json = text ? TryParseJson(text->bytes) : nlohmann::json();
        // Set even if the file is missing or unreadable. The empty map then prevents another load
        // for each request until logout.
        mShipDependencies.emplace();
        if (json.is_object()) json.get_to(*mShipDependencies);
    }
    std::vector<std::string> assets;
    for (const int id : shipCfgIds) {
        const auto* ship = ship_info_raw::GetData(id);
        if (!ship) continue;
        if (!ship->skin_name.empty())
            assets.push_back(GlobalDefine::SHIP_CUSTOMIZATION_PREFAB_PATH + ship->skin_name + ".asset");
        // A ship without a model contributes at most its skin, since the dependencies are looked
        // up by prefab_name.
        if (ship->prefab_name.empty()) continue;
        assets.push_back(GlobalDefine::SHIP_BODY_PREFAB_PATH + ship->prefab_name + ".prefab");
        if (const auto found = mShipDependencies->find(ship->prefab_name); found != mShipDependencies->end())
            assets.insert(assets.end(), found->second.begin(), found->second.end());
    }
    return assets;
}

bool AssetsLoadingService::SavedForceHighSpeed() const {
    return Preferences::Instance().GetInt(kForceHighSpeedKey) != 0;
}

void AssetsLoadingService::SetSavedForceHighSpeed(bool force) {
    Preferences::Instance().SetInt(kForceHighSpeedKey, force);
    Preferences::Instance().Save();
}

Reply<protocol::TakeAssetsLoadingRewardAckMsg> AssetsLoadingService::SendTakeAssetsLoadingRewardReqMsg() {
    return Send<protocol::TakeAssetsLoadingRewardAckMsg>(protocol::TakeAssetsLoadingRewardReqMsg());
}

void AssetsLoadingService::OnTakeAssetsLoadingRewardAckMsg(const protocol::TakeAssetsLoadingRewardAckMsg& answer) {
    // A refusal leaves the flag as it was, but listeners get the answer in both cases.
    if (answer.ret() == protocol::RcOk) mHasClaimedReward = true;
    OnTakeAssetsLoadingRewardAckMsgRsp.Raise(answer);
}

SERVICE(AssetsLoadingService, 50)
