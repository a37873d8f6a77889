// Tests the complete start from the first scene to the running game, with the packed build.
#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "config/item_raw.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/keyboard.h"
#include "engine/scene/scene_loop.h"
#include "engine/test_folder.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "framework/assets/version_manager.h"
#include "framework/time_manager.h"
#include "startup/first_scene.h"
#include "startup/hotfix_game_start.h"
#include "startup/launcher.h"
#include "ui/common/ui_assets_loading.h"

namespace {

// Starts the game from the packed content beside the test program, while files that the game
// writes go to the test folder.
struct Start : testing::Test {
    Start() {
        Folders::Instance().readOnly = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    }

    // Advances a fixed number of frames of 20 milliseconds, for checks that depend on time and not
    // on loading.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(0.02);
    }

    // Loads use a time slice of each frame, so the number of frames varies.
    template <class Condition>
    static bool RunUntil(Condition condition) {
        return StepUntil(condition, [] { Frame::Instance().Step(0.02); });
    }

    // Returns the text at the bottom of the screen.
    static std::string Line() { return ui::Stage::Instance().Root().Children().back()->GetText(); }

    // The launcher doesn't exist until the start has created it, so its instance is checked first.
    static bool IsRunning() { return BDLauncher::Instance() && BDLauncher::Instance()->IsGameRunning(); }

    TestFolder folder;
};

}  // namespace

TEST_F(Start, LeadsFromTheFirstSceneToTheRunningGame) {
    LoadFirstScene();
    ASSERT_TRUE(RunUntil(IsRunning));
    EXPECT_EQ(VersionManager::Instance().GetClientVersionDesc(), "App v1.1 | Res v1.1");
}

TEST_F(Start, SurvivesARelaunchAndEndsInOrder) {
    LoadFirstScene();
    ASSERT_TRUE(RunUntil(IsRunning));
    int fired = 0;
    // The interval is as long as one frame, so ten frames must bring at least ten calls.
    TimeManager::Instance().DoLoop(0, 20, Unguarded([&] { ++fired; }));
    Run(10);
    EXPECT_GE(fired, 10);
    EXPECT_TRUE(ui::Packages::Instance().Get("Common"));
    int launched = 0;
    // The next three checks run without a frame in between: the game must have stopped, and the
    // loading screen must show, when ReLaunch returns. The callback has to wait for the new start.
    BDLauncher::Instance()->ReLaunch(Unguarded([&] { ++launched; }));
    EXPECT_FALSE(IsRunning());
    EXPECT_FALSE(ui::Packages::Instance().Get("Common"));  // unloaded, because the update may replace it
    EXPECT_TRUE(UIAssetsLoading::Instance()->Owner().IsActive());
    ASSERT_TRUE(RunUntil(IsRunning));
    EXPECT_EQ(launched, 1);
    SceneLoop::Instance().ApplicationQuit();
    EXPECT_FALSE(IsRunning());
}

TEST_F(Start, CopiesADamagedDatabaseAgain) {
    // Remembered here because start destroys the singleton that holds this path.
    const auto packed = Folders::Instance().readOnly;
    // Plays a complete run of the program. The folders are set again after the singletons are gone
    // and before the first scene needs them, and the run ends before the test changes the database
    // file.
    const auto start = [&] {
        DestroySingletons();
        folder.Use();
        Folders::Instance().readOnly = packed;
        LoadFirstScene();
        EXPECT_TRUE(RunUntil(IsRunning));
        SceneLoop::Instance().ApplicationQuit();
    };
    start();
    std::filesystem::path copy;
    for (const auto& file : std::filesystem::directory_iterator(folder.path / "writable/Sql"))
        if (file.path().extension() != ".crc") copy = file;
    const std::string sound = *ReadFile(copy);
    std::string flipped = sound;
    // One changed bit keeps the size the same, so comparing sizes can't find this damage.
    flipped.back() ^= 1;
    // The copy is empty, cut off or altered in its last byte. Each round begins with the good copy
    // that the round before restored.
    for (const std::string& damaged : {std::string(), sound.substr(0, 5000), flipped}) {
        WriteFile(copy, damaged);
        start();
        // Compared inside EXPECT_TRUE, so that a failure doesn't print the whole database.
        EXPECT_TRUE(ReadFile(copy) == sound);
    }
}

TEST_F(Start, NeedsNoRoomOnTheDisk) {
    ExpectError("Not a directory");
    std::filesystem::create_directories(folder.path);
    WriteFile(folder.path / "writable", "");  // prevents the creation of files in this folder
    LoadFirstScene();
    ASSERT_TRUE(RunUntil(IsRunning));
    // The database couldn't be copied to the writable folder, but its tables must be readable all
    // the same.
    EXPECT_TRUE(item_raw::GetData(item_raw::GetDataList().at(0)->id));
}

TEST_F(Start, StopsWithAMessageWhenAssetsAreMissing) {
    ExpectError("Splash.scene: no such asset");
    Folders::Instance().readOnly = folder.path / "readonly";
    const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    std::filesystem::create_directories(folder.path / "readonly");
    // Only the settings are copied, not the bundles, so the start gets far enough to show a
    // message but finds no assets.
    std::filesystem::copy(content / "Resources", folder.path / "readonly/Resources",
                          std::filesystem::copy_options::recursive);
    LoadFirstScene();
    // The result isn't checked here, because the comparison of the line below fails too if the
    // message never came.
    RunUntil([] { return UIAssetsLoading::Instance() && Line().starts_with("Files"); });
    EXPECT_FALSE(IsRunning());
    ExpectError("manifest Data: it is missing");
    EXPECT_EQ(Line(), "Files of the game are missing or damaged. Please install it again.");
}

TEST_F(Start, HearsTheBackKeyOnceInHalfASecond) {
    HotfixGameStart& game = HotfixGameStart::Instance();
    int presses = 0;
    const auto pressAndUpdate = [&](double seconds) {
        // The press comes before the step, so that the game sees it in this frame. The result
        // counts as 0 or 1.
        Keyboard::Instance().Press(Key::Escape);
        Frame::Instance().Step(seconds);
        presses += game.TakeBackKeyPress();
    };
    pressAndUpdate(0.02);
    EXPECT_EQ(presses, 1);
    pressAndUpdate(0.3);
    EXPECT_EQ(presses, 1);
    // This press comes 0.6 seconds after the first but 0.3 after the second, so an ignored press
    // doesn't start the waiting time again.
    pressAndUpdate(0.3);
    EXPECT_EQ(presses, 2);
    // Half a second without a press must not bring the last one back.
    Frame::Instance().Step(0.3);
    Frame::Instance().Step(0.3);
    EXPECT_FALSE(game.TakeBackKeyPress());
}
