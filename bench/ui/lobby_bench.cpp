// Measures an idle frame in the port, without the graphics card's work.
#include <benchmark/benchmark.h>

#include "client/script/script.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"
#include "in_game.h"

namespace {

void RestingLobby(benchmark::State& state) {
    InGame("player admiral \n scene Port \n see Button_Mail \n wait 2", [&] {
        for (auto _ : state) {
            Frame::Instance().Step(1 / 60.0);
            ui::Stage::Instance().Draw();
        }
    });
}

}  // namespace

BENCHMARK(RestingLobby)->Iterations(3600)->Unit(benchmark::kMicrosecond);
