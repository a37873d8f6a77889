// Measures the sandbox's part of a frame, with a player who has 300 ships and 2,000 crews. Only the CPU column matters,
// because another thread writes the file.
#include <benchmark/benchmark.h>

#include "engine/test_folder.h"
#include "sandbox/books/books.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"

namespace {

void MakeTheStoredPlayers(benchmark::State& state) {
    const TestFolder folder;
    for (auto _ : state) {
        sandbox::Sandbox sandbox;
        sandbox.world.Players();
    }
}
BENCHMARK(MakeTheStoredPlayers)->Unit(benchmark::kMillisecond);

void GrantAndSave(benchmark::State& state) {
    const TestFolder folder;
    sandbox::Sandbox sandbox({.folder = folder.path});
    sandbox::Player& player = *sandbox.FindPlayer("collector");
    for (auto _ : state) sandbox.Do([&] { sandbox::Grant(player, {{2, 1}}, protocol::IcsGm); });
}
BENCHMARK(GrantAndSave)->Unit(benchmark::kMillisecond);

}  // namespace
