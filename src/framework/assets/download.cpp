/*
 * Downloads files with libcurl, continues partial ones, checks size and CRC, and retries after
 * failures. Update drives a Download: it waits for a free place, begins an Attempt on a worker
 * thread, and takes the result once that has ended. The thread reports its lengths through
 * atomics, and its error may be read after mEnded is set. All finds downloads by URL and the last
 * attempt by file path, so two attempts don't write one file. DownloadVersions works through a
 * list, a few downloads at a time.
 */
#include "framework/assets/download.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <unordered_map>

#include "base/clock.h"
#include "base/log.h"
#include "base/worker_thread.h"
#include "engine/transfer.h"
#include "framework/assets/bandwidth_limit.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"

namespace {

int64_t LengthOf(const std::filesystem::path& file) {
    std::error_code missing;
    const auto length = std::filesystem::file_size(file, missing);
    return missing ? 0 : static_cast<int64_t>(length);
}

}  // namespace

class Download::Attempt : public WorkerThread {
public:
    explicit Attempt(DownloadInfo info) : mInfo(std::move(info)), mLength(LengthOf(mInfo.savePath)) {}

    void ThreadProc(const std::stop_token& token) override {
        // Kept for Write and IsToStop, which curl calls with nothing but a pointer to this object.
        mToken = token;
        try {
            FetchAndCheck();
        } catch (const std::exception& failure) {
            error = failure.what();
        }
        // Must stay last: whoever sees it set may read error, which isn't atomic itself.
        mEnded = true;
    }

    void OnStartFailed() override {
        error = "no thread can be had";
        mEnded = true;
    }

    bool HasEnded() const { return mEnded; }
    int64_t Length() const { return mLength; }
    int64_t ExpectedLength() const { return mExpectedLength; }  // 0 if unknown

    std::string error;  // read it only after the attempt has ended; empty on success

private:
    int64_t LargestLength() const { return mExpectedLength != 0 ? mExpectedLength : largestUnannounced; }

    void FetchAndCheck() {
        // A file that already has the right size is only checked. A size of 0 means unknown, so
        // then the file is fetched in any case.
        if (mInfo.size == 0 || mLength != mInfo.size) {
            error = Fetch();
            if (!error.empty()) return;
        }
        mLength = LengthOf(mInfo.savePath);
        if (mInfo.size > 0 && mLength != mInfo.size) {
            error = fmt::format("Download lenght {} mismatch to {}/URL:{} CRC:{} PATH:{}", int64_t{mLength}, mInfo.size,
                                mInfo.url, mInfo.crc, mInfo.savePath);
            if (mLength > mInfo.size) Discard();  // a shorter file is kept, and the next attempt continues it
        } else if (const uint32_t crc = mInfo.crc == 0 ? 0 : ComputeCRC32(mInfo.savePath); crc != mInfo.crc) {
            error = fmt::format("Download crc {} mismatch to {}/URL:{} SIZE:{} PATH:{}", crc, mInfo.crc, mInfo.url,
                                mInfo.size, mInfo.savePath);
            // Nothing shows which bytes are wrong, so the next attempt has to start from nothing.
            Discard();
        }
    }

    std::string Fetch() {
        const std::filesystem::path file(mInfo.savePath);
        std::filesystem::create_directories(file.parent_path());
        // "r+b" keeps the bytes that are there, while "wb" would empty the file.
        mFile = std::fopen(mInfo.savePath.c_str(), mLength > 0 ? "r+b" : "wb");
        if (!mFile) return "cannot write " + mInfo.savePath;
        // Requests the last byte again, because a range must not be empty.
        const int64_t start = std::max<int64_t>(mLength - 1, 0);
        std::fseek(mFile, start, SEEK_SET);
        // With 1000 bytes on the disk, start is 999. That byte arrives again and overwrites
        // itself, so it must not be counted twice.
        mLength = start;

        CURL* curl = mCurl = curl_easy_init();
        char reason[CURL_ERROR_SIZE] = "";
        PrepareTransfer(curl, mInfo.url);
        curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_0);
        if (mInfo.url.starts_with("ftp") && !FtpUserID.empty()) {
            curl_easy_setopt(curl, CURLOPT_USERNAME, FtpUserID.c_str());
            curl_easy_setopt(curl, CURLOPT_PASSWORD, FtpPassword.c_str());
        }
        curl_easy_setopt(curl, CURLOPT_RESUME_FROM_LARGE, static_cast<curl_off_t>(start));
        // Without this, the page that a server sends with an error such as 404 would be written to
        // the file.
        curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
        // Together with the next line, gives up when less than a byte a second arrives for 30
        // seconds.
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, 30L);
        curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, reason);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Attempt::Write);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
        // Curl calls IsToStop only if progress is switched on, and without it a stalled transfer
        // wouldn't notice a stop request.
        curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &Attempt::IsToStop);
        curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
        const CURLcode result = curl_easy_perform(curl);
        curl_easy_cleanup(curl);

        // Buffered bytes are written here at the latest, so a full disk may show only now.
        const bool written = std::fclose(mFile) == 0;
        // Goes before the check of result, because curl would report just a failed write.
        if (mIsTooLong) {
            Discard();
            return fmt::format("Download is longer than {}/URL:{} CRC:{} PATH:{}", LargestLength(), mInfo.url,
                               mInfo.crc, mInfo.savePath);
        }
        if (result == CURLE_RANGE_ERROR) Discard();  // the server can't continue a partial file
        if (result != CURLE_OK)
            return fmt::format("{}/URL:{} SIZE:{} CRC:{} PATH:{}", *reason ? reason : curl_easy_strerror(result),
                               mInfo.url, mInfo.size, mInfo.crc, mInfo.savePath);
        return written ? "" : "cannot write " + mInfo.savePath;
    }

    static size_t Write(const char* data, size_t, size_t size, void* self) {
        auto& attempt = *static_cast<Attempt*>(self);
        // With an unknown size, the server's answer is used. It counts from start: 999 bytes
        // present and 4001 to come make 5000.
        if (curl_off_t toCome = 0; attempt.mExpectedLength == 0) {
            curl_easy_getinfo(attempt.mCurl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &toCome);
            if (toCome > 0) attempt.mExpectedLength = attempt.mLength + toCome;
        }
        // Checked before writing, so the file can't grow beyond the limit.
        if (attempt.mLength + static_cast<int64_t>(size) > attempt.LargestLength()) {
            attempt.mIsTooLong = true;
            // Taking fewer bytes than offered makes curl abort the transfer.
            return 0;
        }
        const size_t written = std::fwrite(data, 1, size, attempt.mFile);
        attempt.mLength += static_cast<int64_t>(written);
        // Running downloads share the bandwidth: 900 among three is 300 each. The count can be 0
        // while a cancelled attempt is still writing, hence the max.
        attempt.mLimit.Spend(static_cast<int64_t>(written), MaxBandwidth / std::max<int>(sRunning, 1), attempt.mToken);
        return written;
    }

    static int IsToStop(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        return static_cast<Attempt*>(self)->mToken.stop_requested();
    }

    void Discard() {
        std::error_code ignored;
        std::filesystem::remove(mInfo.savePath, ignored);
        mLength = 0;
    }

    // Must be declared before the lengths, which are initialized from it.
    const DownloadInfo mInfo;
    std::stop_token mToken;
    std::FILE* mFile = nullptr;
    CURL* mCurl = nullptr;
    std::atomic<int64_t> mLength;
    std::atomic<int64_t> mExpectedLength = mInfo.size;
    bool mIsTooLong = false;
    BandwidthLimit mLimit;
    std::atomic<bool> mEnded = false;
};

struct Download::All : Singleton<All>, Tracked {
    All() { SampleLater(); }

    void SampleLater() { Clock::Instance().real.After(1, Guard(this, &All::Sample)); }

    void Sample() {
        SampleLater();
        // Finished downloads stay until all are done, so the totals don't shrink in the middle of
        // a batch.
        if (std::ranges::all_of(byUrl, [](const auto& entry) { return entry.second->IsDone(); })) byUrl.clear();
        const int64_t before = std::exchange(downloadedBytes, GetTotals().downloadedBytes);
        // Clearing the map or discarding a file lowers the total, which must not show as a
        // negative bandwidth.
        bandwidth = std::max<int64_t>(downloadedBytes - before, 0);
    }

    std::unordered_map<std::string, std::shared_ptr<Download>> byUrl;  // cleared when no download is running
    std::unordered_map<std::string, std::weak_ptr<Attempt>> writers;   // by file path
    int64_t downloadedBytes = 0, bandwidth = 0;
};

Download::Totals Download::GetTotals() {
    Totals totals{.bandwidth = All::Instance().bandwidth};
    for (const auto& [url, download] : All::Instance().byUrl) {
        totals.size += download->info.size;
        totals.downloadedBytes += download->DownloadedBytes();
    }
    return totals;
}

std::shared_ptr<Download> Download::DownloadAsync(const DownloadInfo& info) {
    auto& known = All::Instance().byUrl[info.url];
    // A download that has ended is replaced, even a successful one, and the new one checks the
    // file again.
    if (known && !known->IsDone()) {
        LogWarning("Download url {} already exist.", info.url);
        return known;
    }
    known = std::make_shared<Download>(info);
    known->Start();
    return known;
}

Download::~Download() {
    if (mAttempt) TakeResult();
}

void Download::Cancel() {
    if (IsDone()) return;
    if (mAttempt) TakeResult();
    Finish("User Cancel. URL:" + info.url);
}

int64_t Download::DownloadedBytes() const {
    // While an attempt runs, its own count is the current one. After success the known size saves
    // a look at the disk, and otherwise the partial file counts.
    return mAttempt ? mAttempt->Length() : IsOk() && info.size > 0 ? info.size : LengthOf(info.savePath);
}

void Download::TakeResult() {
    mAttempt->Dispose();
    mAttempt.reset();
    // Balances the increment in Begin. Wherever an attempt is given up, it has to go through here,
    // or its place stays taken.
    --sRunning;
}

void Download::Update() {
    const auto now = std::chrono::steady_clock::now();
    if (!mAttempt) {
        if (now >= mNextAttempt && sRunning < kMaxDownloads) Begin();
        return;
    }
    if (const int64_t all = mAttempt->ExpectedLength(); all > 0)
        progress = static_cast<float>(mAttempt->Length()) / static_cast<float>(all);
    if (!mAttempt->HasEnded()) return;
    // Copied, because TakeResult lets go of the attempt.
    const std::string problem = mAttempt->error;
    TakeResult();
    if (problem.empty() || mRetries == kMaxRetryTimes) return Finish(problem);
    // The last argument also counts the retry, so without this line the retries wouldn't end.
    LogWarning("Failed to download {} with error {}, auto retry {}", info.url, problem, mRetries++);
    mNextAttempt = now + retryDelay;
}

void Download::Begin() {
    auto& writer = All::Instance().writers[info.savePath];
    const auto last = writer.lock();  // an earlier, cancelled attempt may still be writing the file
    // No place is taken yet, so the next Update simply tries again.
    if (last && !last->HasEnded()) return;
    ++sRunning;
    mAttempt = std::make_shared<Attempt>(info);
    // A weak reference, which tells whether the attempt still exists without keeping it alive.
    writer = mAttempt;
    mAttempt->Start();
}

void Download::CompleteNow() {
    while (!IsDone()) {
        if (mAttempt) Update();
        // Ignore kMaxDownloads, because other downloads can't end while this function waits.
        else if (std::chrono::steady_clock::now() >= mNextAttempt) Begin();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

void DownloadVersions::OnStart() {
    const unsigned processors = std::thread::hardware_concurrency();
    // Eight processors give 4. If the number is unknown, hardware_concurrency returns 0, and the
    // queue still has 2 places.
    mQueueSize = std::max(2u, processors / 2);
    LogAssets("DownloadVersions Start - ProcessorCount:{} DownloadQueueSize:{}", processors, mQueueSize);
    totalCount = static_cast<int>(mWaiting.size());
    for (const DownloadInfo& item : mWaiting) {
        totalSize += item.size;
        if (item.isCompleted) mFinishedBytes += item.size;
    }
    downloadedBytes = mFinishedBytes;
    // Comes after the sums, so files completed earlier count in both the total and the progress.
    std::erase_if(mWaiting, [](const DownloadInfo& item) { return item.isCompleted; });
    FillQueue();
}

void DownloadVersions::FillQueue() {
    while (mRunning.size() < mQueueSize && !mWaiting.empty()) {
        mRunning.push_back(Download::DownloadAsync(mWaiting.front()));
        mWaiting.erase(mWaiting.begin());
    }
    // Nothing is waiting either at this point, as the loop would have started it. An empty list
    // therefore finishes at once.
    if (mRunning.empty()) Finish();
}

void DownloadVersions::Update() {
    for (auto& download : mRunning) {
        if (download->IsOk()) {
            // Added just once, since the download leaves mRunning below.
            mFinishedBytes += download->DownloadedBytes();
        } else if (download->IsDone()) {
            LogError("DownloadVersions Error: {}", download->error);
            // The new download takes the failed one's place, so the queue can't finish without
            // this file.
            download = Download::DownloadAsync(download->info);
        }
    }
    std::erase_if(mRunning, [](const auto& download) { return download->IsOk(); });
    downloadedBytes = mFinishedBytes;
    for (const auto& download : mRunning) downloadedBytes += download->DownloadedBytes();
    if (totalSize > 0) progress = static_cast<float>(downloadedBytes) / static_cast<float>(totalSize);
    FillQueue();
    updated.Raise();
}

void DownloadVersions::Cancel() {
    // DownloadAsync shares downloads by URL, so others who hold one of these see it cancelled too.
    for (const auto& download : mRunning) download->Cancel();
    Operation::Cancel();
}
