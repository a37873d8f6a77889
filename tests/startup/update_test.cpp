// The start with an update on the data host: the player sees the new scene, and the next start has nothing to do.
#include <gtest/gtest.h>

#include <atomic>

#include "engine/files.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "framework/assets/download.h"
#include "framework/assets/version_manager.h"
#include "sandbox/sandbox.h"
#include "services/account_web_api.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/login_window.h"

namespace fs = std::filesystem;

namespace {

struct Update : testing::Test {
    Update() {
        fs::copy(fs::read_symlink("/proc/self/exe").parent_path() / "content", folder.path / "readonly", fs::copy_options::recursive);
        WriteFile(folder.path / "readonly/Resources/Startup.scene", "object \"Startup\" { Startup { autoUpdate = true } }");

        // Version 2 is the same game with one thing more in its first scene.
        fs::copy("content/assets", folder.path / "source", fs::copy_options::recursive);
        const auto login = folder.path / "source/Scenes/Login.scene";
        WriteFile(login, *ReadFile(login) + "\nobject \"News\" { }\n");
        const std::string path = folder.path, sql = "Assets/InnerResources/Sql/Local.bytes", ui = "Assets/InnerResources/UI";
        const std::string command = fmt::format("tools/pack_content {0}/newer {0}/source=Assets/InnerResources {0}/readonly/{1}={1} "
                                                "{0}/readonly/{2}={2} --version 2 --host {0}/host", path, sql, ui);
        EXPECT_EQ(std::system(command.c_str()), 0);
        for (const char* name : {"Data", "Scripts", "Res"}) {  // a client that does not know its version yet asks without one
            fs::copy(folder.path / "host/Linux/0" / (std::string(name) + ".zip"), folder.path / "host/Linux" / name);
            fs::copy(folder.path / "host/Linux/0" / (std::string(name) + ".version"), folder.path / "host/Linux" / (std::string(name) + ".version"));
        }
        server.set_logger([this](const httplib::Request& request, const httplib::Response&) {
            if (!request.path.ends_with(".version")) ++downloads;
        });
        server.set_mount_point("/", folder.path / "host");
        server.Start();
    }

    // Whether the new version came.
    bool StartGame() {
        DestroySingletons();
        folder.Use();
        downloads = 0;
        Preferences::Instance().SetString("ASSET_UPDATE_URL", server.url + "/");
        LoadFirstScene();
        for (int i = 0; i < 3000 && !(BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning()); ++i) {
            Frame::Instance().Step(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(BDLauncher::Instance()->IsGameRunning());
        return SceneObject::Find("News");
    }

    TestFolder folder;
    TestServer server;
    std::atomic<int> downloads = 0;
};

}  // namespace

TEST_F(Update, ComesOnceAndStays) {
    EXPECT_TRUE(StartGame());
    EXPECT_EQ(downloads, 4);  // three manifests and the bundle with the scenes
    EXPECT_TRUE(StartGame());
    EXPECT_EQ(downloads, 0);
    server.stop();
    EXPECT_TRUE(StartGame());
}

// The way of a released client: the login screen asks, downloads, starts the game again on the new assets, and asks again.
TEST_F(Update, IsOfferedByTheAccountServer) {
    WriteFile(folder.path / "readonly/Resources/Startup.scene", "object \"Startup\" { Startup { } }");
    fs::rename(folder.path / "host/Linux/0", folder.path / "host/Linux/1");
    sandbox::Sandbox sandbox;
    sandbox.Do([&] {
        sandbox.accounts.trouble["login_check/info"].body = fmt::format(R"({{"code": 2000, "msg": "ok", "data": {{
            "static_res_url": {{"static_url": "{}/"}},
            "channel_conf": {{"app_cur_version": "1", "app_min_version": "1", "data_version": "2", "res_version": "2", "script_version": "2"}}
        }}}})", server.url);
    });
    LoadFirstScene();
    AccountServer::Instance().HttpUrlBase = sandbox.accounts.Url();
    const auto loginWindow = [] { return UIWindowManager::Instance().GetWindow<UILoginWindow>(); };
    for (int i = 0; i < 3000 && !loginWindow(); ++i) {
        Frame::Instance().Step(0.02);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(loginWindow());
    EXPECT_TRUE(SceneObject::Find("News"));
    EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.2 | Res v2.2");
    EXPECT_EQ(downloads, 4);
    DestroySingletons();  // before the servers go
}

TEST_F(Update, ThatBreaksOffHalfWayDoesNotStopTheGame) {
    Download::retryDelay = std::chrono::milliseconds(1);
    for (const auto& file : fs::directory_iterator(folder.path / "host/Linux"))
        if (file.path().extension() == ".bundle") fs::remove(file.path());
    EXPECT_FALSE(StartGame());  // the manifests have come, the bundles have not
    EXPECT_FALSE(StartGame());
}

TEST_F(Update, ThatIsBrokenLeavesTheGameAsItWas) {
    WriteFile(folder.path / "host/Linux/Res", "<html>try later</html>");
    EXPECT_FALSE(StartGame());
    server.stop();
    EXPECT_FALSE(StartGame());
}
