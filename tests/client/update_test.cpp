// What the player sees of an update: the version check fetches it, and tells what keeps it from coming.
#include "client/game.h"
#include "engine/files.h"
#include "engine/scene/scene_object.h"
#include "framework/assets/version_manager.h"
#include "game_fixture.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"
#include "startup/newer_version.h"

namespace {

struct PlayedUpdate : NewerVersion {
    PlayedUpdate() {
        const std::string answer = fmt::format(R"({{"code": 2000, "msg": "", "data": {{
            "static_res_url": {{"static_url": "{}/"}},
            "channel_conf": {{"app_min_version": "1", "data_version": "2", "res_version": "2", "script_version": "2"}}}}}})",
                                               server.url);
        sandbox::Sandbox& sandbox = game.Sandbox();
        sandbox.Do([&] { sandbox.accounts.trouble = {{"login_check/info", {200, answer}}}; });
        game.Launch();
    }

    Game game{{.headless = true}};
};

}  // namespace

TEST_F(PlayedUpdate, ComesInTheEndWhateverGoesWrong) {
    const auto manifest = folder.path / "host/Linux/1/Res.zip";
    const std::string sound = *ReadFile(manifest);
    WriteFile(manifest, "<html>try later</html>");
    GameTest::ExpectBox("LOC_VERSION_UPDATE_ERROR");
    WriteFile(manifest, sound);
    LeaveNoRoomFor(folder.path / "writable/Bundles/Res.version");
    GameTest::Do("tap Confirm");
    GameTest::ExpectBox("LOC_VERSION_UPDATE_ERROR");
    EXPECT_FALSE(SceneObject::Find("News"));
    GameTest::Do("tap Confirm \n see LoginStart");
    EXPECT_TRUE(SceneObject::Find("News"));
    EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.2 | Res v2.2");
}
