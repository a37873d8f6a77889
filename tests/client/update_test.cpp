// What the player sees of an update: the version check fetches it, and tells what keeps it from coming.
#include "client/play.h"
#include "framework/assets/version_manager.h"
#include "sandbox/account_server.h"
#include "startup/newer_version.h"

namespace {

struct PlayedUpdate : NewerVersion {
    PlayedUpdate() {
        const std::string answer = fmt::format(R"({{"code": 2000, "msg": "", "data": {{
            "static_res_url": {{"static_url": "{}/"}},
            "channel_conf": {{"app_min_version": "1", "data_version": "2", "res_version": "2", "script_version": "2"}}}}}})",
                                               server.url);
        sandbox.Do([&] { sandbox.accounts.trouble = {{"login_check/info", {200, answer}}}; });
        LoadFirstScene();
        AccountServer::Instance().HttpUrlBase = sandbox.accounts.Url();
    }
    ~PlayedUpdate() override {
        SceneLoop::Instance().ApplicationQuit();
        DestroySingletons();
    }

    sandbox::Sandbox sandbox;
};

}  // namespace

TEST_F(PlayedUpdate, ComesInTheEndWhateverGoesWrong) {
    const auto manifest = folder.path / "host/Linux/1/Res.zip";
    const std::string sound = *ReadFile(manifest);
    WriteFile(manifest, "<html>try later</html>");
    ExpectBox("LOC_VERSION_UPDATE_ERROR");
    WriteFile(manifest, sound);
    LeaveNoRoomFor(folder.path / "writable/Bundles/Res.version");
    Do("tap Confirm");
    ExpectBox("LOC_VERSION_UPDATE_ERROR");
    EXPECT_FALSE(SceneObject::Find("News"));
    Do("tap Confirm \n see LoginStart");
    EXPECT_TRUE(SceneObject::Find("News"));
    EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.2 | Res v2.2");
}
