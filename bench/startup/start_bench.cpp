// How long the game takes to start, and what a frame costs in which nothing happens.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/log.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "startup/first_scene.h"
#include "startup/hotfix_game_start.h"
#include "startup/launcher.h"

namespace {

const std::filesystem::path kOwnFolder = std::filesystem::temp_directory_path() / "start-bench";

void Start(benchmark::State& state) {
    Folders::Instance().writable = kOwnFolder;
    LoadFirstScene();
    for (int frame = 0; !BDLauncher::Instance() || !BDLauncher::Instance()->IsGameRunning(); ++frame) {
        Frame::Instance().Step(1 / 60.0);
        if (frame == 1000) return state.SkipWithError("the game does not start");
    }
}

void StartGame(benchmark::State& state) {
    logSink = [](LogLevel, const std::string&) {};
    for (auto _ : state) {
        Start(state);
        state.PauseTiming();
        DestroySingletons();
        std::filesystem::remove_all(kOwnFolder);
        state.ResumeTiming();
    }
}

void IdleFrameOfTheManagers(benchmark::State& state) {
    Start(state);
    for (auto _ : state) {
        HotfixGameStart::Instance().Update();
        HotfixGameStart::Instance().LateUpdate();
    }
    DestroySingletons();
}

void IdleFrame(benchmark::State& state) {
    Start(state);
    for (auto _ : state) Frame::Instance().Step(1 / 60.0);
    DestroySingletons();
}

}  // namespace

BENCHMARK(StartGame)->Unit(benchmark::kMillisecond);
BENCHMARK(IdleFrameOfTheManagers)->Unit(benchmark::kMicrosecond);
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);
