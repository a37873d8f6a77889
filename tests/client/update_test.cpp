// An update as the player sees it: the version check downloads it, and shows what prevents it.
#include "base/step_until.h"
#include "client/game.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/scene/scene_object.h"
#include "framework/assets/version_manager.h"
#include "game_fixture.h"
#include "sandbox/account_server.h"
#include "sandbox/sandbox.h"
#include "scenes/login_scene_view.h"
#include "startup/launcher.h"
#include "startup/newer_version.h"

namespace {

struct PlayedUpdate : NewerVersion {
    PlayedUpdate() {
        sandbox::Sandbox& sandbox = game.Sandbox();
        sandbox.Do([&] { sandbox.accounts.trouble = {{"login_check/info", {200, VersionAnswer()}}}; });
        game.Launch();
    }

    Game game{{.headless = true}};
};

}  // namespace

TEST_F(PlayedUpdate, AFailedUpdateCanBeRetried) {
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

TEST_F(PlayedUpdate, AnUpdateWithoutTheDatabaseIsSkippedUntilCorrected) {
    ExpectError("Local.bytes加载失败");
    const auto manifest = folder.path / "host/Linux/1/Data.zip", version = folder.path / "host/Linux/1/Data.version";
    const std::string soundManifest = *ReadFile(manifest), soundVersion = *ReadFile(version);
    ReleaseWithout("Data", "Local.bytes", manifest);
    GameTest::Do("see LoginStart");
    EXPECT_FALSE(SceneObject::Find("News"));
    EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.1 | Res v1.1");

    WriteFiles({{manifest, soundManifest}, {version, soundVersion}});
    BDLauncher::Instance()->ReLaunch(  // repeats the version check in the same run
        [] { SceneViewManager::Instance().GetSceneView<LoginSceneView>()->OnDownloadVersionCompleted(true); });
    EXPECT_TRUE(StepUntil([] { return SceneObject::Find("News"); }, [] { Frame::Instance().Step(0.02); }));
}
