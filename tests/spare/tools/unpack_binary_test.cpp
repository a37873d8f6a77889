/*
 * Checks the unpacking of many files from one archive. Record builds the entries by hand and
 * UnpackNow runs a whole unpacking, so the tests can damage an entry at a chosen place and compare
 * the error and the files left on the disk.
 */
#include "spare/tools/unpack_binary.h"

#include "framework/assets/checksum.h"
#include "framework/assets/packed_content.h"

struct Unpack : PackedContent {
    Unpack() {
        Write("Texts/A.txt", "a");
        Pack(1, "readonly");
        Launch();
        // The manifest knows the size and checksum of this bundle, against which the tests with
        // damaged content are checked.
        known = Versions::Instance().GetBundle("Assets/InnerResources/Texts/A.txt");
    }

    // An entry is the bundle name and the path, each after its length, then the checksum, the size
    // and the content.
    static std::string Record(const std::string& bundle, const std::string& path, const std::string& content) {
        const uint32_t crc = ComputeCRC32OfBytes(content);
        const int64_t size = static_cast<int64_t>(content.size());
        std::string record;
        for (const std::string& text : {bundle, path}) {
            size_t length = text.size();
            // Lengths take seven bits per byte, lowest first, and the high bit says that more
            // follow. The path of 208 characters below gives the bytes D0 01.
            for (; length >= 0x80; length >>= 7) record += static_cast<char>(length | 0x80);
            record += static_cast<char>(length) + text;
        }
        return record.append(reinterpret_cast<const char*>(&crc), 4).append(reinterpret_cast<const char*>(&size), 8) +
               content;
    }

    // Returns the error, which is empty after a success. The archive is written anew for each
    // call, because unpacking deletes it.
    std::string UnpackNow(const std::string& archive) {
        WriteFile(folder.path / "archive", archive);
        const auto unpack = std::make_shared<UnpackBinary>(folder.path / "archive");
        unpack->Start();
        Finish(unpack);
        return unpack->error;
    }

    std::optional<std::string> Unpacked(const std::string& file) const {
        return ReadFile(folder.path / "writable/Bundles" / file);
    }

    BundleInfo known;
};

TEST_F(Unpack, WritesTheFilesOfAnArchive) {
    const std::string longPath = "Bundles/" + std::string(200, 'x');
    EXPECT_EQ(UnpackNow(Record("one", "Bundles/one", "1") + Record("two", longPath, std::string(10'000, '2'))), "");
    EXPECT_EQ(Unpacked("one"), "1");
    // Only the last part of the path names the file; its folders are dropped.
    EXPECT_EQ(Unpacked(std::string(200, 'x')), std::string(10'000, '2'));
    EXPECT_FALSE(std::filesystem::exists(folder.path / "archive"));
}

TEST_F(Unpack, RespectsTheBandwidthLimit) {
    const auto timeOf = [&](int64_t bandwidth) {
        UnpackBinary::MaxBandwidth = bandwidth;
        std::filesystem::remove(folder.path / "writable/Bundles/big");
        const auto begin = std::chrono::steady_clock::now();
        EXPECT_EQ(UnpackNow(Record("big", "big", std::string(60'000, 'b'))), "");
        return std::chrono::steady_clock::now() - begin;
    };
    // 60,000 bytes at 25,000 per second take about 2.4 seconds, and the lower bound leaves some
    // room.
    EXPECT_GE(timeOf(25'000), std::chrono::milliseconds(1900));
    timeOf(0);  // no limit, so it must finish
    // The limit is static and outlives this test, so it is set to 10 MiB per second for those that
    // follow.
    UnpackBinary::MaxBandwidth = 10 << 20;
}

TEST_F(Unpack, RefusesDamagedOrIncompleteArchives) {
    // The entry agrees with its own checksum, but not with the manifest. The size is compared
    // first, so the second content needs the right size to reach the checksum.
    EXPECT_EQ(UnpackNow(Record(known->name, known->nameWithAppendHash, "other")), "manifestBundle.size != size");
    EXPECT_EQ(
        UnpackNow(Record(known->name, known->nameWithAppendHash, std::string(static_cast<size_t>(known->size), 'x'))),
        "manifestBundle.crc != crc");
    EXPECT_FALSE(std::filesystem::exists(folder.path / "archive"));  // deleted, because it is unusable
    EXPECT_EQ(UnpackNow(Record("evil", "../../evil", "x")), "");
    EXPECT_EQ(Unpacked("evil"), "x");  // inside the folder
    EXPECT_FALSE(std::filesystem::exists(folder.path / "evil"));
    const std::string whole = Record("cut", "cut", std::string(1000, 'c'));
    // The cuts fall behind the first length, behind the second length, inside the size and inside
    // the content, which starts at byte 20. No partial file may remain.
    for (const size_t length : {1, 5, 15, 500}) EXPECT_NE(UnpackNow(whole.substr(0, length)), "") << length;
    EXPECT_FALSE(Unpacked("cut"));
    std::filesystem::remove(folder.path / "archive");
    const auto missing = std::make_shared<UnpackBinary>(folder.path / "archive");
    missing->Start();
    Finish(missing);
    EXPECT_EQ(missing->error, "File not found.");
}
