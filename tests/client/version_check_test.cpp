// The account server's answers about versions, and their effects.
#include "framework/web/opened_addresses.h"
#include "game_fixture.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"
#include "scenes/scene_load_manager.h"

using VersionCheck = ClientTest;

TEST_F(VersionCheck, AClientThatIsTooOldOnlyLeadsToTheStore) {
    sandbox.Do([&] {
        auto& channel = sandbox.accounts.versionCheck["channel_conf"];
        channel["app_min_version"] = "2";
        channel["app_url"] = "https://store.example.com/game";
    });
    const OpenedAddresses opened;
    for (int i = 0; i < 2; ++i) {
        ExpectBox("LOC_NEED_DOWNLOAD_NEW_CLIENT");
        Do("tap Confirm");
    }
    ExpectBox("LOC_NEED_DOWNLOAD_NEW_CLIENT");
    EXPECT_EQ(opened, std::vector<std::string>(2, "https://store.example.com/game"));
}

TEST_F(VersionCheck, AClientAheadOfTheReleaseGoesToAnotherServer) {
    sandbox::Sandbox next;
    sandbox.Do([&] {
        auto& channel = sandbox.accounts.versionCheck["channel_conf"];
        channel["app_cur_version"] = 0;
        channel["jump_check_server"] = "1";
        channel["check_server_url"] = next.accounts.Url();
    });
    next.Do([&] {  // this server redirects back, which must be ignored
        auto& channel = next.accounts.versionCheck["channel_conf"];
        channel["app_cur_version"] = 0;
        channel["jump_check_server"] = "1";
        channel["check_server_url"] = sandbox.accounts.Url();
    });
    Do("see LoginStart");
    EXPECT_TRUE(FindText("VersionCode").ends_with("\r\nAdhoc-Server")) << FindText("VersionCode");
    next.Do([&] { EXPECT_TRUE(next.accounts.requests.contains("server_list/info")); });
    sandbox.Do([&] { EXPECT_FALSE(sandbox.accounts.requests.contains("server_list/info")); });
}

TEST_F(VersionCheck, TheGameDoesNotStartUnderAnAnnouncement) {
    sandbox.Do([&] {
        sandbox.accounts.versionCheck["maintenance_notice"] = {
            {"begin_time", ""}, {"end_time", ""}, {"title", "Dry dock"}, {"body", "We close on Sunday."}};
    });
    PlatformManager::Instance().LocalPlatform().SetUserId("admiral");  // known players do not have to tap
    Do("see Button_Confirm \n wait 5");
    EXPECT_EQ(FindText("Desc"), "We close on Sunday.");
    EXPECT_EQ(SceneLoadManager::Instance().CurrentScene(), "Login");
    Do("tap Button_Confirm \n scene Port");

    sandbox.Do([&] { sandbox.accounts.versionCheck["maintenance_notice"] = nlohmann::json::object(); });
    NetworkManager::Instance().StartLogout(true);
    Do("see LoginStart \n wait 5");  // no automatic login after a logout
    EXPECT_EQ(SceneLoadManager::Instance().CurrentScene(), "Login");
}
