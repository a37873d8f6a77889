// Tests the start with an update on the data host: the new scene appears, and the next start has nothing to update.
#include "base/log_watch.h"
#include "base/step_until.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "framework/assets/download.h"
#include "startup/first_scene.h"
#include "startup/launcher.h"
#include "startup/newer_version.h"

namespace fs = std::filesystem;

namespace {

struct Update : NewerVersion {
    Update() {
        WriteFile(folder.path / "readonly/Resources/Startup.scene",
                  "object \"Startup\" { Startup { autoUpdate = true } }");
        for (const char* name : {"Data", "Scripts", "Res"}) {  // a client without a known version uses these paths
            fs::copy(folder.path / "host/Linux/1" / (std::string(name) + ".zip"), folder.path / "host/Linux" / name);
            fs::copy(folder.path / "host/Linux/1" / (std::string(name) + ".version"),
                     folder.path / "host/Linux" / (std::string(name) + ".version"));
        }
    }

    // Returns whether the new version was loaded.
    bool StartGame() {
        DestroySingletons();
        folder.Use();
        downloads = 0;
        Preferences::Instance().SetString("ASSET_UPDATE_URL", server.url + "/");
        LoadFirstScene();
        EXPECT_TRUE(StepUntil([] { return BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning(); },
                              [] { Frame::Instance().Step(0.02); }));
        return SceneObject::Find("News");
    }
};

}  // namespace

TEST_F(Update, AnUpdateIsDownloadedOnlyOnce) {
    EXPECT_TRUE(StartGame());
    EXPECT_EQ(downloads, 4);  // three manifests and the bundle with the scenes
    EXPECT_TRUE(StartGame());
    EXPECT_EQ(downloads, 0);
    server.stop();
    EXPECT_TRUE(StartGame());
}

TEST_F(Update, AnIncompleteUpdateDoesNotStopTheGame) {
    Download::retryDelay = std::chrono::milliseconds(1);
    for (const auto& file : fs::directory_iterator(folder.path / "host/Linux"))
        if (file.path().extension() == ".bundle") fs::remove(file.path());
    EXPECT_FALSE(StartGame());  // manifests are available, bundles aren't
    EXPECT_FALSE(StartGame());
}

TEST_F(Update, ABrokenUpdateLeavesTheGameUnchanged) {
    WriteFile(folder.path / "host/Linux/Res", "<html>try later</html>");
    EXPECT_FALSE(StartGame());
    server.stop();
    EXPECT_FALSE(StartGame());
}

TEST_F(Update, AnUpdateThatPreventsTheStartIsDiscarded) {
    ExpectError("Local.bytes加载失败");
    AllowError("Login.scene");
    const auto host = folder.path / "host/Linux";
    for (const auto& [manifest, asset] : {std::pair("Data", "Local.bytes"), std::pair("Res", "Login.scene")}) {
        ReleaseWithout(manifest, asset, host / manifest);
        EXPECT_FALSE(StartGame()) << asset;
        for (const auto& [from, to] : {std::pair(".zip", ""), std::pair(".version", ".version")})
            fs::copy(host / "1" / (manifest + std::string(from)), host / (manifest + std::string(to)),
                     fs::copy_options::overwrite_existing);
    }
    EXPECT_TRUE(StartGame());  // the same version, corrected
}
