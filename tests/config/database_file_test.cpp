// Tests the configuration database from its bundle to the tables.
#include "config/database_file.h"

#include "base/log_watch.h"
#include "config/item_raw.h"
#include "config/test_database.h"
#include "framework/assets/packed_content.h"

namespace {

struct DatabaseFile : PackedContent, Tracked {
    void PackDatabase(int version, const std::string& itemIcon) {
        Write("Sql/Local.bytes",
              *ReadFile(MakeDatabaseFile("create table item_raw (id, icon); insert into item_raw values (1, '" +
                                         itemIcon + "')")));
        Pack(version, "readonly");
    }

    // Simulates a new run of the game.
    bool Open() {
        Launch();
        Assets::Instance().AddLoader(".bytes", LoadBytesAsset);
        isOpen.reset();
        StartToOpen();
        for (int i = 0; i < 100 && !isOpen; ++i) Frame::Instance().Step(0.02);
        return isOpen.value();
    }
    Task<> StartToOpen() { isOpen = co_await OpenPackedConfigDatabase(); }

    std::vector<std::filesystem::path> Copies() const {
        std::vector<std::filesystem::path> files;
        for (const auto& file : std::filesystem::directory_iterator(folder.path / "writable/Sql"))
            if (file.path().extension() == ".bundle") files.push_back(file);
        return files;
    }

    std::optional<bool> isOpen;
};

TEST_F(DatabaseFile, IsTakenOutOfItsBundleOncePerVersion) {
    PackDatabase(1, "old");
    ASSERT_TRUE(Open());
    EXPECT_EQ(item_raw::GetData(1)->icon, "old");
    ASSERT_EQ(Copies().size(), 1u);
    const auto copied = std::filesystem::last_write_time(Copies()[0]);

    ASSERT_TRUE(Open());
    EXPECT_EQ(std::filesystem::last_write_time(Copies()[0]), copied);

    PackDatabase(2, "new");
    ASSERT_TRUE(Open());
    EXPECT_EQ(item_raw::GetData(1)->icon, "new");
    EXPECT_EQ(Copies().size(), 2u);
}

TEST_F(DatabaseFile, CanBeOpenedSynchronously) {
    PackDatabase(1, "packed");
    Launch();
    Assets::Instance().AddLoader(".bytes", LoadBytesAsset);
    for (const char* icon : {"packed", "copied"}) {
        if (icon == std::string("copied")) std::filesystem::remove_all(folder.path / "readonly");
        ASSERT_TRUE(OpenPackedConfigDatabaseNow()) << icon;
        EXPECT_EQ(item_raw::GetData(1)->icon, "packed");
    }
    EXPECT_EQ(Copies().size(), 1u);
}

TEST_F(DatabaseFile, AMissingFileIsReported) {
    Write("Texts/A.txt", "a");
    Pack(1, "readonly");
    ExpectError("Assets/InnerResources/Sql/Local.bytes加载失败");
    EXPECT_FALSE(Open());
}

TEST_F(DatabaseFile, IsReadDirectlyIfItIsInNoBundle) {
    Write("Texts/A.txt", "a");
    Pack(1, "readonly");
    const auto here = std::filesystem::current_path();
    const auto file = MakeDatabaseFile("create table item_raw (id, icon); insert into item_raw values (1, 'loose')");
    std::filesystem::create_directories(folder.path / "Assets/InnerResources/Sql");
    std::filesystem::copy_file(file, folder.path / "Assets/InnerResources/Sql/Local.bytes");
    std::filesystem::current_path(folder.path);
    EXPECT_TRUE(Open());
    std::filesystem::current_path(here);
    EXPECT_EQ(item_raw::GetData(1)->icon, "loose");
}

}  // namespace
