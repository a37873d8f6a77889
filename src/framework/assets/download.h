// Files from the data host. Each comes on a thread of its own, goes on where an earlier attempt broke off, and counts
// as there only when its length and its checksum are right.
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
    int64_t size = 0;  // 0 when it is not known
    uint32_t crc = 0;  // 0: not checked
    bool isCompleted = false;
};

class Download : public Operation {
public:
    // Who asks for an address that is on its way gets the same download.
    static std::shared_ptr<Download> DownloadAsync(const DownloadInfo& info);

    explicit Download(DownloadInfo info) : info(std::move(info)) {}
    ~Download() override;

    void Cancel() override;  // what has come stays for the next time
    int64_t DownloadedBytes() const;

    void CompleteNow();  // returns when it is done

    const DownloadInfo info;

    static constexpr int kMaxDownloads = 10;  // at the same time
    static constexpr int kMaxRetryTimes = 3;
    static inline std::chrono::milliseconds retryDelay{1000};
    static inline std::atomic<int64_t> MaxBandwidth = 0;  // bytes a second, for all together; 0 is no limit
    static inline std::atomic<int64_t> largestUnannounced = 512 << 20;  // bytes, where nobody has told the size
    static inline std::string FtpUserID, FtpPassword;                   // for addresses that begin with ftp

    // Of all since there was last none under way.
    struct Totals {
        int64_t size = 0, downloadedBytes = 0;
        int64_t bandwidth = 0;  // bytes in the last second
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

// A list of files, a few at a time. It does not give up: a file that fails is tried again.
class DownloadVersions : public Operation {
public:
    explicit DownloadVersions(std::vector<DownloadInfo> items) : mWaiting(std::move(items)) {}

    void Cancel() override;

    Event<> updated;  // every frame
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
