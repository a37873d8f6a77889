/*
 * Runs the update path against a local host: fetch manifests, install them with Override, then
 * download the bundles they list. The fixture launches from a build of version 1 while the host
 * offers version 2, so a text reads "old" or "new" depending on which manifest and bundle are in
 * use. Fetching alone changes nothing that is installed; Override does. Further tests break one
 * stage at a time, such as the answer, the disk or a stored file, and check which version remains
 * usable after a restart.
 */
#include "framework/assets/version_update.h"

#include <algorithm>
#include <filesystem>

#include "base/log_watch.h"
#include "framework/assets/checksum.h"
#include "framework/assets/download_folder.h"
#include "framework/assets/ftp_server.h"
#include "framework/assets/packed_content.h"
#include "framework/storage/gzip.h"

namespace fs = std::filesystem;

struct VersionUpdate : PackedContent {
    // The old text has to be packed before it is overwritten. Same.txt is equal in both versions,
    // so exactly one bundle differs between them.
    VersionUpdate() {
        Write("Texts/News.txt", "old");
        Write("Texts2/Same.txt", "same");
        Pack(1, "readonly");
        Write("Texts/News.txt", "new");
        Pack(2, "newer");
        StartHost();
    }

    // Returns the finished update without installing it; the caller decides whether to call
    // Override. The update may have failed, so check IsOk or error where that matters.
    std::shared_ptr<UpdateVersions> FetchManifests() {
        const auto update = std::make_shared<UpdateVersions>(std::vector<std::string>{"Data", "Res"});
        update->Start();
        Finish(update);
        return update;
    }

    // Lists the bundles that the installed manifests name but the disk lacks. After a fetch, call
    // Override first, or the new bundles aren't considered.
    std::vector<DownloadInfo> MissingFiles() {
        const auto missing = GetDownloadSize::GetDownloadSizeAsync();
        Finish(missing);
        return missing->result;
    }

    fs::path Downloaded(const std::string& file) const { return folder.path / "writable/Bundles" / file; }
};

TEST_F(VersionUpdate, FetchesChangedBundlesOnce) {
    Launch();
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");
    const auto update = FetchManifests();
    EXPECT_TRUE(update->IsOk()) << update->error;
    EXPECT_TRUE(update->IsChanged());
    // The versions of Data and Res, joined by a dot.
    EXPECT_EQ(update->Version(), "2.2");
    update->Override();
    const auto files = MissingFiles();
    ASSERT_EQ(files.size(), 1u);  // the other bundle hasn't changed
    const auto download = std::make_shared<DownloadVersions>(files);
    download->Start();
    Finish(download);
    EXPECT_EQ(download->downloadedBytes, files[0].size);

    Launch();  // the next start doesn't update again
    // The middle number belongs to the manifest that wasn't in the update, so it is still 1.
    EXPECT_EQ(Versions::Instance().ManifestsVersion(), "2.1.2");
    EXPECT_FALSE(FetchManifests()->IsChanged());
    EXPECT_TRUE(MissingFiles().empty());
    // With the host gone, both texts can come only from files on the disk.
    server.stop();
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");
    EXPECT_EQ(TextOf("Texts2/Same.txt"), "same");
}

TEST_F(VersionUpdate, FetchesABundleWhenAnAssetNeedsIt) {
    Launch();
    FetchManifests()->Override();
    // Nothing was downloaded beforehand; reading the text fetches its bundle and saves it, so none
    // is missing afterwards.
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");
    EXPECT_TRUE(MissingFiles().empty());
}

TEST_F(VersionUpdate, AWebPlayerKeepsBundlesInMemory) {
    ExpectError("is still on its way");
    // Serves the same files under the address that the changed platform name leads to.
    server.set_mount_point("/WebGL", folder.path / "host/Linux");
    Launch();
    Versions::Instance().PlatformName = "WebGL";
    FetchManifests()->Override();
    const std::string path = "Assets/InnerResources/Texts/News.txt";
    // A synchronous load can't wait for the download, so it logs the expected error. The
    // asynchronous load below gets the bytes.
    RunAndLogErrors([&] { BundledAsset::Load(path); });
    const auto news = BundledAsset::LoadAsync(path);
    Finish(news);
    ASSERT_TRUE(news->IsOk()) << news->error;
    EXPECT_EQ(news->Get<BytesAsset>()->bytes, "new");
    // The loaded bundle was never written to the disk, so it still counts as missing.
    EXPECT_EQ(MissingFiles().size(), 1u);

    // A fresh launch drops the bundle kept in memory, so the next load has to ask the host again.
    Launch();
    Versions::Instance().PlatformName = "WebGL";
    for (const auto& file : fs::directory_iterator(folder.path / "host/Linux"))
        if (file.path().extension() == ".bundle") {
            std::string bytes = *ReadFile(file);
            // Flipping one bit keeps the size the same, so only a check of the content can notice
            // the damage.
            bytes[bytes.size() / 2] ^= 1;
            WriteFile(file, bytes);
        }
    const auto damaged = BundledAsset::LoadAsync(path);
    Finish(damaged);
    EXPECT_TRUE(damaged->error.ends_with("is damaged")) << damaged->error;
}

TEST_F(VersionUpdate, LeavesTheOldFilesInUseWhenTheHostAnswersNonsense) {
    // The version file beside it stays valid, so the failure comes from the manifest itself.
    WriteFile(folder.path / "host/Linux/7/Res.zip", "<html>try later</html>");
    Launch();
    const auto nonsense = FetchManifests();
    EXPECT_FALSE(nonsense->IsOk());
    // Calling Override after a failed update must not replace the manifest that failed.
    nonsense->Override();
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");
    server.stop();
    EXPECT_FALSE(FetchManifests()->IsOk());
    Launch();
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");
}

TEST_F(VersionUpdate, TellsWhatIsWrongWithAManifest) {
    // 200,000 nested brackets would exhaust the stack of a recursive parser that has no depth
    // limit.
    const std::string deep = R"({"bundles": )" + std::string(200'000, '[') + std::string(200'000, ']') + "}";
    // The crc is that of the unpacked text. It has to match, or the last case would end at the
    // checksum and not reach the JSON parser.
    const std::string version = fmt::format(R"({{"version": 2, "crc": {}}})", ComputeCRC32OfBytes(deep));
    // The cases follow the stages of a fetch: requesting the version, reading it, its length
    // limit, requesting the manifest, its absence and its parsing. Each one gets past the stages
    // before it, so the expected message shows where the fetch stopped.
    const struct {
        std::string version, manifest, withoutAddress, error;
    } kCases[] = {
        {version, "", "7/Res.version", "request == null with CheckVersion"},
        {"", "", "", "version not exist. Res"},
        {version + std::string(100'000, ' '), "", "", "the answer is longer than 65536 bytes"},
        {version, "", "7/Res.zip", "request == nul with Downloading"},
        {version, "", "", "manifest zipFile not exist. Res"},
        {version, GZipCompress(deep), "", "the JSON text is nested too deeply"},
    };
    Launch();
    for (const auto& test : kCases) {
        WriteFile(folder.path / "host/Linux/7/Res.version", test.version);
        WriteFile(folder.path / "host/Linux/7/Res.zip", test.manifest);
        Versions::Instance().CustomDownloadURL = [&](const std::string& file) {
            // A bare file name is no usable address, so that request can't be made. For other
            // files the empty result selects the normal download address.
            return file == test.withoutAddress ? file : "";
        };
        EXPECT_EQ(FetchManifests()->error, test.error);
    }
}

TEST_F(VersionUpdate, AcceptsAnUncompressedManifestFromAnFtpServer) {
    // Serves the unpacked JSON, while the version file still comes from the normal host. The
    // manifest must be accepted without compression and still match its crc.
    const FtpServer ftp(GZipDecompress(*ReadFile(folder.path / "host/Linux/7/Res.zip")));
    Launch();
    Versions::Instance().CustomDownloadURL = [&](const std::string& file) {
        return file == "7/Res.zip" ? "ftp://captain:secret@" + ftp.Url().substr(6) : "";
    };
    const auto update = FetchManifests();
    EXPECT_EQ(update->error, "");
    update->Override();
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");
}

TEST_F(VersionUpdate, LeavesTheOldFilesInUseWhenTheDiskIsFull) {
    Launch();
    // The manifest is first written to the temporary folder, so a full disk there makes the fetch
    // fail before Override is reached.
    LeaveNoRoomFor(folder.path / "temporary/Res");
    EXPECT_NE(FetchManifests()->error.find("No space left"), std::string::npos);
    // Installing writes both the manifest and its version file. Failing at either one must leave
    // the old Res in use.
    for (const char* file : {"Res", "Res.version"}) {
        const auto update = FetchManifests();
        EXPECT_TRUE(update->IsOk()) << update->error;
        LeaveNoRoomFor(Downloaded(file));
        EXPECT_THROW(update->Override(), std::runtime_error);
        // Data went from 1 to 2, while Res, the last number, stayed at 1.
        EXPECT_EQ(Versions::Instance().ManifestsVersion(), "2.1.1");  // the other manifest was installed
        Launch();
        EXPECT_EQ(TextOf("Texts/News.txt"), "old");
    }
    FetchManifests()->Override();  // now there is enough space
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");
}

TEST_F(VersionUpdate, CalculatesTheDownloadSize) {
    Launch();
    // There is no groups index yet, so there is no operation to wait for; callers have to check
    // for null.
    EXPECT_EQ(GetDownloadSize::GetOnDemandDownloadSizeAsync(true), nullptr);
    const auto update = FetchManifests();
    // Measures against the fetched update, which needn't be installed yet. An empty list of assets
    // stands for all of them.
    const auto sizeOf = [&](const GetDownloadSize::Paths& assets) {
        const auto missing = GetDownloadSize::GetDownloadSizeAsync(*update, assets);
        Finish(missing);
        return missing->totalSize;
    };
    const int64_t size = sizeOf({});
    // Has to exceed the 100 bytes that are written as a partial download below.
    EXPECT_GT(size, 100);
    EXPECT_EQ(sizeOf({"Assets/InnerResources/Texts/News.txt"}), size);
    // Its bundle is the same in both versions, so there is nothing to fetch.
    EXPECT_EQ(sizeOf({"Assets/InnerResources/Texts2/Same.txt"}), 0);
    update->Override();
    // The bytes already at the save path are subtracted: a bundle of 500 bytes would leave 400.
    WriteFile(MissingFiles().at(0).savePath, std::string(100, 'x'));  // partially downloaded
    EXPECT_EQ(sizeOf({}), size - 100);

    // List everything, downloaded or not.
    WriteFile(folder.path / "readonly/Resources/BuildPlayerGroupsIndex.txt", "2");
    Launch();
    Versions::Instance().Override(
        Manifest::Parse("OnDemandRes", R"({"bundles": [{"nameWithAppendHash": "ship", "size": 4}]})"));
    // Four bytes, just as the manifest says, which makes the bundle complete. It is listed because
    // the argument below is false, yet adds nothing to the total.
    WriteFile(Downloaded("ship"), "ship");
    const auto all = GetDownloadSize::GetOnDemandDownloadSizeAsync(false);
    Finish(all);
    ASSERT_EQ(all->result.size(), 1u);
    EXPECT_TRUE(all->result[0].isCompleted);
    EXPECT_EQ(all->totalSize, 0);
}

// Open windows still load images until the game restarts.
TEST_F(VersionUpdate, OpenBundlesStayReadableAfterAnUpdate) {
    Launch();
    const std::string path = "Assets/InnerResources/Texts/News.txt";
    // The handle is kept until the end of the test, so the old bundle stays open while the new
    // manifest is installed.
    const auto open = BundledAsset::Load(path);
    FetchManifests()->Override();
    EXPECT_EQ(Assets::Instance().ReadFile(path), "old");
}

TEST_F(VersionUpdate, InstallsAVariantUnderTheNameOfItsGroup) {
    const fs::path host = folder.path / "host/Linux/7";
    // The host now offers the same manifest as Res and as Res_hd.
    for (const std::string ending : {".zip", ".version"}) fs::copy(host / ("Res" + ending), host / ("Res_hd" + ending));
    Launch();
    const auto update = std::make_shared<UpdateVersions>(std::vector<std::string>{"Res_hd", "Nothing", "Nowhere"});
    update->Start();
    Finish(update);
    // Two of the three names aren't on the host; their two messages are joined by a single line
    // break.
    EXPECT_EQ(std::ranges::count(update->error, '\n'), 1) << update->error;  // one line per failure
    // Res_hd was fetched properly, so it is installed although the update as a whole has failed.
    // It takes the place of Res, which is where the new text comes from.
    update->Override();
    Launch();
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");
}

TEST_F(VersionUpdate, MendsDamagedFiles) {
    ExpectError("manifest Data: it is missing");
    Launch();
    FetchManifests()->Override();
    const auto files = MissingFiles();
    ASSERT_EQ(files.size(), 1u);
    // The file has the right size, so it looks complete until its content is checked. Reading the
    // text then fetches the bundle again.
    WriteFile(files[0].savePath, std::string(static_cast<size_t>(files[0].size), 'x'));
    EXPECT_EQ(TextOf("Texts/News.txt"), "new");

    // Falls back to the built-in manifest if the downloaded one is damaged.
    WriteFile(Downloaded("Res"), "{\"version\": 9, \"bundles\": [");
    Launch();
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");
    fs::remove(folder.path / "readonly/Bundles/Data");
    EXPECT_NO_THROW(Launch());  // its downloaded copy is intact
    // Scripts was never part of the update, so it has no downloaded copy to fall back on, and the
    // launch throws.
    fs::remove(folder.path / "readonly/Bundles/Scripts");
    EXPECT_THROW(Launch(), std::runtime_error);
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");  // the others are installed
}

TEST_F(VersionUpdate, DeletesFilesThatNoManifestLists) {
    Launch();
    FetchManifests()->Override();
    // Fetches the bundle in use, so that the folder holds a listed file next to the stale one.
    TextOf("Texts/News.txt");
    WriteFile(Downloaded("texts_00000000.bundle"), "old");
    const auto clear = std::make_shared<ClearHistory>();
    clear->Start();
    Finish(clear);
    EXPECT_EQ(clear->count, 1u);
    EXPECT_FALSE(fs::exists(Downloaded("texts_00000000.bundle")));
    // No manifest lists the version files either, yet they have to survive the cleaning.
    EXPECT_TRUE(fs::exists(Downloaded("Res.version")));
    EXPECT_TRUE(MissingFiles().empty());
}

TEST(Manifest, RefusesFilesOutsideOfItsFolder) {
    // The names end up in file paths, so parent folders, absolute paths, backslashes and empty
    // names are refused. The four backslashes become two in the JSON text and one in the name.
    for (const std::string name : {"../../.bashrc", "/etc/passwd", "a\\\\b", "..", ""})
        EXPECT_THROW(Manifest::Parse("Res", "{\"bundles\": [{\"nameWithAppendHash\": \"" + name + "\"}]}"),
                     std::runtime_error);
    EXPECT_THROW(Manifest::Parse("Res", "<html>"), std::exception);
    // An empty object is a valid manifest without bundles.
    EXPECT_FALSE(Manifest::Parse("Res", "{}").Contains("x"));
}
