/*
 * These tests download a 100,000 byte file from local servers and compare the saved file with the
 * original. A test adjusts info, runs Fetch and then checks the result, the number of requests and
 * the ranges asked for. The handlers run on server threads while the test steps the frames, so the
 * counters they share are atomic. Several limits are static members of Download, so tests that
 * change them put them back.
 */
#include "framework/assets/download.h"

#include <atomic>

#include "base/log_watch.h"
#include "framework/assets/checksum.h"
#include "framework/assets/ftp_server.h"
#include "framework/assets/packed_content.h"

struct Downloads : PackedContent {
    Downloads() {
        // The letters repeat every 23 bytes, so a piece joined at a wrong offset shows up as
        // different content unless the shift is a multiple of 23.
        for (int i = 0; i < 100'000; ++i) content += static_cast<char>('a' + i % 23);
        // httplib cuts the content to the requested range by itself, so the handler passes the
        // whole of it.
        server.Get("/file", [this](const httplib::Request& request, httplib::Response& response) {
            ++requests;
            ranges += request.get_header_value("Range") + " ";
            response.set_content(content, "application/octet-stream");
        });
        server.Get("/cut", [this](const httplib::Request& request, httplib::Response& response) {
            const size_t from = request.ranges.empty() ? 0 : static_cast<size_t>(request.ranges[0].first);
            ranges += std::to_string(from) + " ";
            response.set_content_provider(content.size(), "application/octet-stream",
                                          [this](size_t offset, size_t, httplib::DataSink& sink) {
                                              // The first two requests send 1000 bytes and then
                                              // break off by returning false; the third sends
                                              // everything from its offset on. The count is
                                              // shared, so a test must reset requests before using
                                              // this address.
                                              if (++requests < 3) {
                                                  sink.write(content.data() + offset, 1000);
                                                  return false;
                                              }
                                              return sink.write(content.data() + offset, content.size() - offset);
                                          });
        });
        server.Start();
        folder.Use();
        info = {.url = server.url + "/file",
                .savePath = folder.path / "files/one",
                .size = 100'000,
                .crc = ComputeCRC32OfBytes(content)};
    }
    ~Downloads() override { server.Stop(); }  // its handlers use the members below

    // Returns once the download is done, whether it succeeded or failed, so callers check IsOk or
    // error.
    std::shared_ptr<Download> Fetch() {
        const auto download = Download::DownloadAsync(info);
        Finish(download);
        return download;
    }

    std::string content, ranges;
    std::atomic<int> requests = 0;
    DownloadInfo info;
};

TEST_F(Downloads, ContinueWhereTheyWereInterrupted) {
    WriteFile(info.savePath, content.substr(0, 40'000));
    EXPECT_TRUE(Fetch()->IsOk());
    EXPECT_EQ(ReadFile(info.savePath), content);
    // The download resumes one byte before the end of the partial file: 40,000 bytes are there, so
    // it asks from 39,999.
    EXPECT_EQ(ranges, "bytes=39999- ");
    EXPECT_TRUE(Fetch()->IsOk());  // already downloaded
    EXPECT_EQ(requests, 1);

    std::filesystem::remove(info.savePath);
    info.url = server.url + "/cut";
    requests = 0;
    ranges.clear();
    EXPECT_TRUE(Fetch()->IsOk());
    EXPECT_EQ(ReadFile(info.savePath), content);
    // 1000 bytes arrive first, so the next request starts at 999. That brings the file to 1999
    // bytes, and the last request starts at 1998.
    EXPECT_EQ(ranges, "0 999 1998 ");
}

TEST_F(Downloads, SucceedOnlyWithTheRightContent) {
    WriteFile(info.savePath, std::string(100'000, 'x'));  // correct length, wrong content
    EXPECT_TRUE(Fetch()->IsOk());
    EXPECT_EQ(ReadFile(info.savePath), content);

    info.savePath += "2";
    // No content from the server fits the changed checksum, so the first attempt and every retry
    // fail, and the file must not remain.
    ++info.crc;
    requests = 0;
    const auto wrong = Fetch();
    EXPECT_NE(wrong->error.find("mismatch"), std::string::npos);
    EXPECT_EQ(requests, 1 + Download::kMaxRetryTimes);
    EXPECT_FALSE(std::filesystem::exists(info.savePath));

    info.url = server.url + "/missing";
    EXPECT_FALSE(Fetch()->IsOk());

    info = {.url = server.url + "/file", .savePath = folder.path / "full"};
    // On Linux each write to /dev/full fails with "no space left", and the link leads the download
    // there.
    std::filesystem::create_symlink("/dev/full", info.savePath);
    EXPECT_NE(Fetch()->error, "");  // simulates a full disk
}

TEST_F(Downloads, StopAtTheExpectedSize) {
    // Counts the bytes offered over all attempts. The handler gives up at 400 million, so the test
    // ends even if the client never stops reading.
    std::atomic<size_t> sent = 0;
    server.Get("/endless", [&](const httplib::Request&, httplib::Response& response) {
        response.set_content_provider("application/octet-stream", [&](size_t, httplib::DataSink& sink) {
            return (sent += content.size()) < 400'000'000 && sink.write(content.data(), content.size());
        });
    });
    info.url = server.url + "/endless";
    EXPECT_FALSE(Fetch()->IsOk());
    EXPECT_FALSE(std::filesystem::exists(info.savePath));

    info.size = 0;  // the server doesn't send a size either
    // Lowers the limit for files of unknown size and keeps the previous value, which is restored
    // below.
    const int64_t usual = Download::largestUnannounced.exchange(1'000'000);
    EXPECT_TRUE(Fetch()->error.starts_with("Download is longer than 1000000"));
    EXPECT_FALSE(std::filesystem::exists(info.savePath));
    Download::largestUnannounced = usual;
    // The handler refers to the local variable sent, so the server thread is stopped while that
    // still exists and before the total is read.
    server.thread.Stop();
    EXPECT_LT(sent, 200'000'000u);  // limited by the socket buffers of eight attempts
}

TEST_F(Downloads, RespectTheBandwidthLimit) {
    // 100,000 bytes at 40,000 a second take about 2.5 seconds; the check below asks for at least
    // 1.9 to leave some room.
    Download::MaxBandwidth = 40'000;
    const auto begin = std::chrono::steady_clock::now();
    info.size = 0;  // sent by the server
    const auto download = Download::DownloadAsync(info);
    Download::Totals totals;
    float progress = 0;
    for (auto last = begin; !download->IsDone();) {
        const auto now = std::chrono::steady_clock::now();  // the limit uses real time, so the frames must too
        // exchange stores the new time and returns the old one, so a frame lasts exactly as long
        // as the previous round of the loop really took.
        Frame::Instance().Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        // Totals and progress are sampled while the download runs. The values kept are the last
        // ones seen before the end, so progress above 0.3 proves that it was reported on the way.
        if (Download::GetTotals().bandwidth > 0) totals = Download::GetTotals();
        if (!download->IsDone()) progress = download->progress;
    }
    Download::MaxBandwidth = 0;
    EXPECT_TRUE(download->IsOk());
    EXPECT_GE(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(1900));
    EXPECT_GT(progress, 0.3f);
    EXPECT_LE(progress, 1.0f);
    EXPECT_GT(totals.bandwidth, 0);
    EXPECT_GE(totals.downloadedBytes, totals.bandwidth);
}

TEST_F(Downloads, CompleteNowSkipsTheQueue) {
    // Declared before the server so that it outlives the handlers that wait for it.
    std::atomic<bool> isHeldUp = true;
    TestServer slow;
    slow.Get("/.*", [&](const httplib::Request&, httplib::Response& response) {
        while (isHeldUp) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        response.set_content("late", "text/plain");
    });
    slow.Start();
    std::vector<std::shared_ptr<Download>> others;
    // Fills every download slot with requests that can't finish while isHeldUp is true. A further
    // download would have to wait in the queue.
    for (int i = 0; i < Download::kMaxDownloads; ++i)
        others.push_back(Download::DownloadAsync(
            {.url = fmt::format("{}/{}", slow.url, i), .savePath = folder.path / fmt::format("files/slow{}", i)}));
    Frame::Instance().Step(0.02);
    const auto download = Download::DownloadAsync(info);
    download->CompleteNow();
    EXPECT_TRUE(download->IsOk()) << download->error;
    // The handlers must be let go before Finish, or the other downloads would never complete.
    isHeldUp = false;
    for (const auto& other : others) Finish(other);
}

TEST_F(Downloads, ComeFromFtpServersToo) {
    const FtpServer ftp(content);
    info.url = ftp.Url();
    Download::FtpUserID = "captain";
    Download::FtpPassword = "secret";
    // As over HTTP, 40,000 existing bytes make the download resume at 39,999, here sent as a REST
    // command.
    WriteFile(info.savePath, content.substr(0, 40'000));
    const auto download = Fetch();
    Download::FtpUserID.clear();
    EXPECT_TRUE(download->IsOk()) << download->error;
    EXPECT_EQ(ReadFile(info.savePath), content);
    EXPECT_NE(ftp.Log().find("USER captain\n"), std::string::npos);
    EXPECT_NE(ftp.Log().find("REST 39999\n"), std::string::npos);
}

TEST_F(Downloads, AreSharedByRequestsForTheSameFile) {
    const auto one = Download::DownloadAsync(info);
    // The second request returns the very same object, not just the same file.
    EXPECT_EQ(Download::DownloadAsync(info), one);
    one->Cancel();
    EXPECT_FALSE(one->IsOk());
    // A cancelled download isn't handed out again: the same info now starts a new one, which
    // succeeds.
    EXPECT_TRUE(Fetch()->IsOk());
    EXPECT_EQ(ReadFile(info.savePath), content);
}

TEST_F(Downloads, AListIsRetriedUntilItIsComplete) {
    ExpectError("returned error: 503");
    std::vector<DownloadInfo> items;
    for (int i = 0; i < 12; ++i)
        items.push_back({server.url + "/late" + std::to_string(i), folder.path / std::to_string(i), 3, 0});
    // Already complete, so it needs no request but still counts: 12 files of 3 bytes and these 7
    // make 43 bytes in 13 items.
    items.push_back({.size = 7, .isCompleted = true});
    std::atomic<int> asked = 0;
    server.Get("/late.*", [&](const httplib::Request&, httplib::Response& response) {
        // The first 30 requests fail. With 12 files that is more than two failures per file on
        // average, so the list succeeds only by repeated retries.
        if (++asked <= 30) response.status = 503;
        else response.set_content("abc", "text/plain");
    });
    const auto all = std::make_shared<DownloadVersions>(items);
    all->Start();
    Finish(all);
    EXPECT_TRUE(all->IsOk());
    EXPECT_EQ(all->downloadedBytes, 43);
    EXPECT_EQ(all->DownloadedCount(), 13);
}
