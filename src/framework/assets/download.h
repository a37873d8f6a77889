// Downloads files from the data host. Each continues where an earlier attempt stopped, and is complete only if its
// length and checksum match.
#pragma once

#include <atomic>
#include <chrono>
#include <string>
#include <vector>

#include "base/event.h"
#include "framework/assets/operation.h"

struct DownloadInfo {
    std::string url;
    std::string savePath;
    int64_t size = 0;  // 0 if unknown
    uint32_t crc = 0;  // 0: not checked
    bool isCompleted = false;
};

class Download : public Operation {
public:
    // Requests for a URL that is already being downloaded share the same download.
    static std::shared_ptr<Download> DownloadAsync(const DownloadInfo& info);

    explicit Download(DownloadInfo info) : info(std::move(info)) {}
    ~Download() override;

    void Cancel() override;  // keeps the partial file for the next time
    int64_t DownloadedBytes() const;

    void CompleteNow();

    const DownloadInfo info;

    static constexpr int kMaxDownloads = 10;
    static constexpr int kMaxRetryTimes = 3;
    static inline std::chrono::milliseconds retryDelay{1000};
    static inline std::atomic<int64_t> MaxBandwidth = 0;  // bytes a second for all downloads together; 0 for no limit
    static inline std::atomic<int64_t> largestUnannounced = 512 << 20;  // limit in bytes for files of unknown size
    static inline std::string FtpUserID, FtpPassword;

    // Totals of all downloads, which restart from 0 once no download is running.
    struct Totals {
        int64_t size = 0, downloadedBytes = 0;
        int64_t bandwidth = 0;  // bytes during the last second
    };
    static Totals GetTotals();

private:
    class Attempt;
    struct All;

    void Update() override;
    void Begin();
    void TakeResult();

    static inline std::atomic<int> sRunning = 0;
    std::shared_ptr<Attempt> mAttempt;
    int mRetries = 0;
    std::chrono::steady_clock::time_point mNextAttempt;
};

// Downloads a few files at a time. Retries failed files indefinitely.
class DownloadVersions : public Operation {
public:
    explicit DownloadVersions(std::vector<DownloadInfo> items) : mWaiting(std::move(items)) {}

    void Cancel() override;

    Event<> updated;
    int64_t totalSize = 0;
    int64_t downloadedBytes = 0;
    int totalCount = 0;
    int DownloadedCount() const { return totalCount - static_cast<int>(mWaiting.size() + mRunning.size()); }

private:
    void OnStart() override;
    void Update() override;
    void FillQueue();

    std::vector<DownloadInfo> mWaiting;
    std::vector<std::shared_ptr<Download>> mRunning;
    int64_t mFinishedBytes = 0;
    size_t mQueueSize = 1;
};
