// What a frame costs while the player rests in the port: all of it but the graphics card's work.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/log.h"
#include "client/game.h"
#include "client/script/script.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"

namespace {

void RestingLobby(benchmark::State& state) {
    logSink = [](LogLevel, const std::string&) {};
    const auto device = std::filesystem::temp_directory_path() / "lobby-bench";
    std::filesystem::remove_all(device);
    Folders::Instance().writable = device;
    {
        Game game({.headless = true});
        ui::Stage::Instance().SetScreenSize(1920, 1080);
        game.Launch();
        Script("player admiral \n scene Port \n see Button_Mail \n wait 2", "bench").Play();
        for (auto _ : state) {
            Frame::Instance().Step(1 / 60.0);
            ui::Stage::Instance().Draw();
        }
    }
    DestroySingletons();
    std::filesystem::remove_all(device);
}

}  // namespace

BENCHMARK(RestingLobby)->Iterations(3600)->Unit(benchmark::kMicrosecond);
