/*
 * Checks how version numbers from the build's settings asset, the installed manifests and a text
 * stored in the preferences are merged, and how the result is compared with requested versions.
 * The fixture packs a readonly folder and adds the settings; Start then launches, opens that
 * folder, stores a text if given and runs Init. The tests read the merged versions from the
 * manager or look at what it stored.
 */
#include "framework/assets/version_manager.h"

#include "base/log_watch.h"
#include "engine/preferences.h"
#include "framework/assets/packed_content.h"

struct VersionManagers : PackedContent {
    VersionManagers() {
        Pack(4, "readonly");
        WriteFile(folder.path / "readonly/Resources/GameSetting.asset", R"(GameSettingAsset {
            PlatformAppVersionConfigs = [ { PlatformType = 101, AppVersion = 99 }, { PlatformType = 7, AppVersion = 3 }, { PlatformType = 101, AppVersion = 105 } ]
            HotFixVersionInfo = { BigVersion = 1, SubVersion = 2, ScriptVersion = 3, DataVersion = 5, ResVersion = 7, OnDemandResVersion = 7 }
        })");
    }

    // An empty argument leaves the preference untouched, so a second Start reads what an earlier
    // step stored. The source and the preference have to be in place before Init.
    const VersionManager& Start(const std::string& stored = "") {
        Launch();
        Assets::Instance().Open(std::make_shared<FolderSource>(folder.path / "readonly/Resources/", "Resources/"));
        if (!stored.empty()) Preferences::Instance().SetString("VERSION_INFO", stored);
        VersionManager::Instance().Init();
        return VersionManager::Instance();
    }
};

// The installed manifests have version 4.
TEST_F(VersionManagers, UseTheHigherOfBuiltInAndStoredVersions) {
    ExpectError("Load hotfix version error");
    // 105 comes from the entries for platform 101, which hold 99 and 105; the 3 after it is
    // ScriptVersion.
    EXPECT_EQ(Start().GetClientVersionDesc(), "App v105.3 | Res v5.7");
    EXPECT_EQ(Versions::Instance().CurrentAppVersion, 105u);
    // Script version 4 replaces the built-in 3, while resource version 2 loses to the built-in 7.
    EXPECT_EQ(Start(R"({"ScriptVersion":4,"DataVersion":9,"ResVersion":2})").GetClientVersionDesc(),
              "App v105.4 | Res v5.7");  // data version 9 isn't installed
    // Text that can't be parsed leaves the built-in versions in effect; 1.2 are BigVersion and
    // SubVersion.
    EXPECT_EQ(Start("nonsense").GetAppVersionStr(), "1.2.105");
}

TEST_F(VersionManagers, ListOutdatedManifests) {
    const auto& manager = Start();
    EXPECT_TRUE(manager.GetNeedUpdateManifests({.DataVersion = 5, .ResVersion = 7, .ScriptVersion = 3}).empty());
    // Each request is one above the built-in 3, 5 and 7. An equal version, as above, isn't
    // outdated.
    EXPECT_EQ(manager.GetNeedUpdateManifests({.DataVersion = 6, .ResVersion = 8, .ScriptVersion = 4}),
              (std::vector<std::string>{"Scripts", "Data", "Res"}));
    EXPECT_TRUE(manager.NeedToDownloadNewClient({.AppMinVersion = 106}));
    EXPECT_FALSE(manager.NeedToDownloadNewClient({.AppMinVersion = 105}));

    // With this index present, a newer ResVersion also asks for the two additional resource
    // manifests.
    WriteFile(folder.path / "readonly/Resources/BuildPlayerGroupsIndex.txt", " 2\n");
    EXPECT_EQ(Start().GetNeedUpdateManifests({.ResVersion = 8}),
              (std::vector<std::string>{"Res", "BuiltinRes", "OnDemandRes"}));
}

// Never lower than the build's versions.
TEST_F(VersionManagers, StoreTheInstalledVersionsAfterAnUpdate) {
    Start();
    // Version 20 isn't installed, so 4 is the most that can be stored. That raises the script
    // version from 3, but data 5 and resources 7 are already higher and stay.
    VersionManager::Instance().UpdateAndSave({.DataVersion = 20, .ResVersion = 20, .ScriptVersion = 20});
    EXPECT_EQ(
        Preferences::Instance().GetString("VERSION_INFO"),
        R"({"BigVersion":1,"SubVersion":2,"ScriptVersion":4,"DataVersion":5,"ResVersion":7,"OnDemandResVersion":7})");
    EXPECT_EQ(Start().GetClientVersionDesc(), "App v105.4 | Res v5.7");
    VersionManager::Instance().Clear();
    EXPECT_FALSE(Preferences::Instance().HasKey("VERSION_INFO"));
}
