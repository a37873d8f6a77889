#include "services/assets_loading/assets_loading_service.h"

#include <gtest/gtest.h>

#include <mutex>
#include <random>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "config/test_database.h"
#include "engine/files.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "framework/assets/checksum.h"
#include "framework/assets/versions.h"
#include "protocol/player/login.pb.h"

namespace {

constexpr const char* kShipBody = "Assets/InnerResources/Prefab/Ships/Body/Frigate.prefab";

// Ten bundles in one archive. The last one contains a ship.
struct AssetsLoading : testing::Test, Tracked {
    AssetsLoading() {
        std::string bundles;
        std::mt19937 random(1);
        for (int i = 0; i < 10; ++i) {
            contents.push_back(std::string(500 + random() % 3000, static_cast<char>('a' + i)));
            bundles += fmt::format(
                R"({}{{"id":{},"name":"b{}","assets":["{}"],"size":{},"crc":{},"nameWithAppendHash":"{}","binOffset":{},"deps":[]}})",
                i ? "," : "", i, i, i == 9 ? kShipBody : fmt::format("asset{}", i), contents[i].size(),
                ComputeCRC32OfBytes(contents[i]), File(i), archive.size());
            archive += contents[i];
        }
        server.Get("/.*", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard guard(lock);
            ranges.push_back(request.ranges.size());
            if (onRequest) onRequest();
            const bool isForShip = request.ranges[0].first == std::ssize(archive) - std::ssize(contents[9]);
            if ((isForShip ? shipFailures : failures)-- > 0) response.status = 503;
            else if (breaksAfter > 0) SendAPiece(response);
            else response.set_content(archive, "application/octet-stream");
        });
        server.Start();
        std::filesystem::create_directories(folder.path / "readonly/Resources");
        std::ofstream(folder.path / "readonly/Resources/BuildPlayerGroupsIndex.txt") << 2;
        OpenTestDatabase("insert into ship_info_raw (id, prefab_name) values (7, 'Frigate')");
        auto& versions = Versions::Instance();
        versions.Override(Manifest::Parse("OnDemandRes", R"({"version":1,"bundles":[)" + bundles + "]}"));
        versions.OnDemandResURL = server.url + "/";
        versions.EnableFullDownload = true;
    }
    ~AssetsLoading() override { Tasks::Instance().StopAllOf(service); }

    void SendAPiece(httplib::Response& response) {
        response.set_content_provider(
            archive.size(), "application/octet-stream",
            [this, left = breaksAfter.load()](size_t offset, size_t length, httplib::DataSink& sink) mutable {
                length = std::min(length, left);
                left -= length;
                sent += length;
                return sink.write(archive.data() + offset, length) && left > 0;
            });
    }

    static std::string File(int bundle) { return fmt::format("bundle{}.zip", bundle); }
    std::string Downloaded(int bundle) const {
        return ReadFile(Versions::Instance().GetDownloadDataPath(File(bundle))).value_or("");
    }
    int CountComplete() const {
        int count = 0;
        for (int i = 0; i < 10; ++i) count += Downloaded(i) == contents[i];
        return count;
    }

    template <class Condition>
    bool RunUntil(Condition condition) {
        return StepUntil(condition, [] { Clock::Instance().StepFrame(0.01); });
    }

    const TestFolder folder;
    std::vector<std::string> contents;
    std::string archive;
    std::atomic<int> failures = 0, shipFailures = 0;
    std::atomic<size_t> breaksAfter = 0;  // bytes, in every answer
    std::atomic<size_t> sent = 0;
    std::vector<size_t> ranges;  // of each request
    std::function<void()> onRequest;
    std::mutex lock;  // the server has several threads
    TestServer server;
    AssetsLoadingService service;
};

}  // namespace

TEST_F(AssetsLoading, GoesOnWhereItStoppedAndRepairsWhatIsDamaged) {
    const auto path = [](int bundle) { return Versions::Instance().GetDownloadDataPath(File(bundle)); };
    std::filesystem::create_directories(path(0).parent_path());
    std::ofstream(path(0)) << contents[0].substr(0, 100);                // started
    std::ofstream(path(1)) << contents[1] + "too much";                  // usable
    std::ofstream(path(2)) << std::string(contents[2].size() + 1, '?');  // not usable
    std::ofstream(path(3)) << std::string(100, '?');                     // has a wrong checksum when complete
    std::filesystem::create_directories(path(4) / "a folder");
    failures = 1;
    bool completed = false;
    service.OnDownloadCompleted.Add(this, [&] { completed = true; });
    service.InitOnLogin({});
    EXPECT_EQ(service.DownloadProgress().downloadedCount, 1);
    EXPECT_TRUE(RunUntil([&] { return completed; }));
    EXPECT_EQ(CountComplete(), 10);
    EXPECT_GT(*std::ranges::max_element(ranges), 1u);
    EXPECT_EQ(service.DownloadProgress().Fraction(), 1);

    // The next login has nothing to do, even if the player's version no longer downloads automatically.
    Versions::Instance().EnableFullDownload = false;
    service.InitOnLogin({});
    EXPECT_TRUE(service.IsCompleted());
}

// The connection breaks all the time, and the disk is full at first.
TEST_F(AssetsLoading, KeepsReceivedBytesWhenTheConnectionBreaks) {
    ExpectError("Cannot write");
    breaksAfter = 1500;
    const auto first = Versions::Instance().GetDownloadDataPath(File(0));
    std::filesystem::create_directories(first.parent_path());
    std::filesystem::create_symlink("/dev/full", first);
    service.InitOnLogin({});
    EXPECT_TRUE(RunUntil([&] { return sent > 0; }));
    RunUntil([&, frame = 0]() mutable { return ++frame > 200; });
    EXPECT_EQ(service.DownloadProgress().downloadedBytes, 0);
    EXPECT_LE(sent, 1500u);  // it does not retry all the time
    std::filesystem::remove(first);
    EXPECT_TRUE(RunUntil([&] { return service.IsCompleted(); }));
    EXPECT_EQ(CountComplete(), 10);
    EXPECT_LT(sent, archive.size() + 1500 + 10);
}

TEST_F(AssetsLoading, ADamagedBundleDoesNotBlockTheOthers) {
    ExpectError("ShipDeps.json");
    for (const int wrong : {0, 9}) archive[archive.find(contents[wrong])] = '?';
    service.InitOnLogin({});
    EXPECT_TRUE(RunUntil([&] { return CountComplete() == 8; }));
    bool mayShipBeShown = false;
    EXPECT_TRUE(service.TryOnDemandDownload({7}, Guard(this, [&] { mayShipBeShown = true; }), {}));
    EXPECT_TRUE(RunUntil([&] { return mayShipBeShown; }));
    RunUntil([&, frame = 0]() mutable { return ++frame > 3000; });  // half a minute
    const std::lock_guard guard(lock);
    EXPECT_LT(ranges.size(), 40u);
    EXPECT_FALSE(service.IsCompleted());
}

// Other code needs the first bundle immediately, and downloads it too.
TEST_F(AssetsLoading, SkipsABundleThatOtherCodeHasDownloaded) {
    archive[0] = '?';
    onRequest = [this] { WriteFile(Versions::Instance().GetDownloadDataPath(File(0)), contents[0]); };
    service.InitOnLogin({});
    EXPECT_TRUE(RunUntil([&] { return service.IsCompleted(); }));
    EXPECT_EQ(CountComplete(), 10);
}

TEST_F(AssetsLoading, ARequestedShipIsDownloadedFirst) {
    shipFailures = 1;              // so that the earlier answer for the background download arrives first
    ExpectError("ShipDeps.json");  // these bundles have no list of the ships' dependencies
    service.InitOnLogin({});
    int shipFirst = -1;
    EXPECT_TRUE(service.TryOnDemandDownload({7}, Guard(this, [&] { shipFirst = CountComplete(); }), {}));
    EXPECT_TRUE(RunUntil([&] { return shipFirst >= 0; }));
    EXPECT_EQ(shipFirst, 1);
    EXPECT_EQ(Downloaded(9), contents[9]);
    EXPECT_TRUE(RunUntil([&] { return service.IsCompleted(); }));
    EXPECT_FALSE(service.TryOnDemandDownload({7}, Guard(this, [&] { shipFirst = -2; }), {}));
    EXPECT_EQ(shipFirst, -2);
}
