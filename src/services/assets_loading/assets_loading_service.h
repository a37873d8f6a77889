// Downloads bundles missing from the build while the player plays, as ranges of one archive on the data host.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "services/assets_loading/ranged_answer.h"
#include "services/lobby_session_service.h"

namespace protocol {
class TakeAssetsLoadingRewardAckMsg;
}

class AssetsLoadingService : public LobbySessionService {
public:
    struct Progress {
        int64_t downloadedBytes = 0, totalBytes = 0;
        int downloadedCount = 0, totalCount = 0;
        float Fraction() const {
            return totalBytes == 0 ? 1 : static_cast<float>(downloadedBytes) / static_cast<float>(totalBytes);
        }
    };

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Whether the installed game lacks asset bundles, which it must download.
    bool NeedOnDemandDownloading() const { return mNeedOnDemandDownloading; }
    bool IsCompleted() const { return mIsCompleted; }
    Progress DownloadProgress() const { return ProgressOf(mBundles); }
    Event<const Progress&> OnDownloadUpdated;
    Event<> OnDownloadCompleted;

    // Downloads the bundles of these ships before all others. If nothing is missing, calls onCompleted and returns
    // false.
    bool TryOnDemandDownload(const std::vector<int>& shipCfgIds, Callback<void()> onCompleted,
                             Callback<void(const Progress&)> onNeedDownload);
    Event<const Progress&> OnOnDemandDownloadUpdated;
    Event<> OnOnDemandDownloadCompleted;

    // Whether to download in large steps, which are faster, but slow down the game on weak devices.
    bool SavedForceHighSpeed() const;
    void SetSavedForceHighSpeed(bool force);

    bool HasClaimedReward() const { return mHasClaimedReward; }
    Reply<protocol::TakeAssetsLoadingRewardAckMsg> SendTakeAssetsLoadingRewardReqMsg();
    Event<const protocol::TakeAssetsLoadingRewardAckMsg&> OnTakeAssetsLoadingRewardAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    struct Bundle {
        std::string file;
        uint32_t crc;
        int64_t size;
        int64_t offset;
        std::filesystem::path path;
        int64_t downloaded;
        int timesDamaged = 0;  // number of complete downloads with a wrong checksum

        int64_t Missing() const { return size - downloaded; }
    };
    using Bundles = std::vector<std::shared_ptr<Bundle>>;
    struct Range {
        std::shared_ptr<Bundle> bundle;
        int64_t begin, length;
    };
    struct Step : Tracked {  // one request for several ranges of the archive
        std::vector<Range> ranges;
        RangedAnswer answer;
        bool hasNoRoom = false;
    };

    static Progress ProgressOf(const Bundles& bundles);
    void FindMissing();
    void StartDownload();
    Task<> DownloadAll();
    Task<> DownloadOnDemand(Bundles bundles, Callback<void()> onCompleted,
                            Callback<void(const Progress&)> onNeedDownload);
    void StopDownloads();
    Task<bool> NextStep(Bundles bundles, bool fast, Callback<void()> onProgress);
    Task<bool> DownloadStep(Bundles bundles, bool fast, Callback<void()> onProgress);
    static std::vector<Range> ChooseRanges(Bundles bundles, bool fast);
    static bool Take(Step& step, const HttpAnswer& soFar, size_t leastBytes);
    static bool Append(Bundle& bundle, int64_t place, std::string_view bytes);
    std::vector<std::string> AssetsOfShips(const std::vector<int>& shipCfgIds);

    void OnTakeAssetsLoadingRewardAckMsg(const protocol::TakeAssetsLoadingRewardAckMsg& answer);

    std::string mDownloadUrl;
    Bundles mBundles;
    bool mNeedOnDemandDownloading = false;
    bool mIsCompleted = false;
    bool mHasClaimedReward = false;
    std::optional<Task<>> mBackground, mOnDemand;
    std::optional<Task<bool>> mStep;
    // Paths of the assets that each ship model needs, by the model's prefab_name.
    std::optional<std::map<std::string, std::vector<std::string>>> mShipDependencies;
};
