// Measures the start of the game, and an idle frame.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/log.h"
#include "client/picture.h"
#include "engine/draw/image.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "startup/first_scene.h"
#include "startup/hotfix_game_start.h"
#include "startup/launcher.h"
#include "ui/account/download_version.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Deleted after each round of StartGame and StartToTheFirstPicture, so the next round finds no
// files of the one before.
const std::filesystem::path kOwnFolder = std::filesystem::temp_directory_path() / "start-bench";

// Steps frames until the launcher reports a running game. The null check comes first because the
// launcher may not exist in the first frames.
void Start(benchmark::State& state) {
    Folders::Instance().writable = kOwnFolder;
    LoadFirstScene();
    for (int frame = 0; !BDLauncher::Instance() || !BDLauncher::Instance()->IsGameRunning(); ++frame) {
        Frame::Instance().Step(1 / 60.0);
        // Gives up after 1001 steps, about 17 seconds of game time, so a start that hangs ends
        // with an error instead of looping forever.
        if (frame == 1000) return state.SkipWithError("the game does not start");
    }
}

void StartGame(benchmark::State& state) {
    logSink = [](LogLevel, const std::string&) {};
    for (auto _ : state) {
        Start(state);
        state.PauseTiming();
        // The singletons go before their folder does, and outside the measured time. The next
        // round has to build them anew.
        DestroySingletons();
        std::filesystem::remove_all(kOwnFolder);
        state.ResumeTiming();
    }
}

// Includes everything that the player sees first.
void StartToTheFirstPicture(benchmark::State& state) {
    logSink = [](LogLevel, const std::string&) {};
    for (auto _ : state) {
        // Created within the measured time. Declared before the picture, so it outlives the
        // picture that refers to it.
        const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
        Start(state);
        Picture picture(*device);
        while (!UIWindowManager::Instance().GetWindow<UIDownloadVersion>()) Frame::Instance().Step(1 / 60.0);
        picture.Draw();
        device->ReadFrame();
        state.PauseTiming();
        DestroySingletons();
        std::filesystem::remove_all(kOwnFolder);
        state.ResumeTiming();
    }
}

// Starts the game and waits until the first window is open and idle.
void StartAndSettle(benchmark::State& state) {
    Start(state);
    // 300 steps of 1/60 second are 5 seconds of game time.
    for (int frame = 0; frame < 300; ++frame) Frame::Instance().Step(1 / 60.0);
    if (UIWindowManager::Instance().GetAllWindows().empty()) state.SkipWithError("no window has opened");
}

// Calls the two update methods directly. IdleFrame measures a whole step instead, so the two
// results can be compared.
void IdleFrameOfTheManagers(benchmark::State& state) {
    StartAndSettle(state);
    for (auto _ : state) {
        HotfixGameStart::Instance().Update();
        HotfixGameStart::Instance().LateUpdate();
    }
    DestroySingletons();
}

void IdleFrame(benchmark::State& state) {
    StartAndSettle(state);
    for (auto _ : state) Frame::Instance().Step(1 / 60.0);
    DestroySingletons();
}

}  // namespace

BENCHMARK(StartGame)->Unit(benchmark::kMillisecond);
BENCHMARK(StartToTheFirstPicture)->Unit(benchmark::kMillisecond);
BENCHMARK(IdleFrameOfTheManagers)->Unit(benchmark::kMicrosecond);
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);
