// Measures the crew bag with 2,000 crews: from the tap to the end of that frame, without the graphics card.
#include <benchmark/benchmark.h>

#include "client/script/script.h"
#include "client/script/things.h"
#include "engine/frame.h"
#include "engine/ui/stage.h"
#include "in_game.h"

namespace {

void Play(const std::string& lines) { Script(lines, "bench").Play(); }

// Expects a paused clock and leaves it paused. The object is looked up before the clock starts, so
// the search does not count.
void TapAndDraw(benchmark::State& state, const std::string& thing) {
    ui::Object& target = Need(Thing(thing).Touchable(), thing.c_str());
    state.ResumeTiming();
    target.FireClick();
    Frame::Instance().Step(1 / 60.0);
    ui::Stage::Instance().Draw();
    state.PauseTiming();
}

// Only TapAndDraw is measured, which each round calls.
void InTheHangar(benchmark::State& state, const std::string& before, void (*round)(benchmark::State&)) {
    // The hoard of 1800 brings the collector to the 2,000 crews that OpeningTheCrewBag expects.
    // `before` continues the same script, so its steps are not measured.
    InGame(
        "player collector \n let collector hoard 1800 of crew 13022 \n"
        "scene Port \n tap LOC_LOBBY_SHIPS \n see ListCrew/1 \n" +
            before,
        [&] {
            for (auto _ : state) {
                // Hands the round a paused clock, as TapAndDraw needs, and lets it run again
                // before the loop goes on.
                state.PauseTiming();
                round(state);
                state.ResumeTiming();
            }
        });
}

void OpeningTheCrewBag(benchmark::State& state) {
    InTheHangar(state, "", [](benchmark::State& state) {
        TapAndDraw(state, "ListCrew/1");
        // Checks that all crews are there, then closes the bag so that the next round can tap the
        // same button.
        Play("expect CrewBag_Main/CrewNum/CrewNum reads \"2,000/300\" \n tap CrewBag_Main/Button_Close");
    });
}

void FilteringTheCrewBag(benchmark::State& state) {
    InTheHangar(state, "tap ListCrew/1 \n tap Button_Filter \n tap Equipped",
                [](benchmark::State& state) { TapAndDraw(state, "StarList/2"); });
}

}  // namespace

// With a fixed count, the library needs no trial runs to find one, each of which would start
// another game.
BENCHMARK(OpeningTheCrewBag)->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK(FilteringTheCrewBag)->Iterations(40)->Unit(benchmark::kMillisecond);
