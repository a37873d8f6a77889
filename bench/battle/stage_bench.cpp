// Measures a battle of five against five on its real stage, with its window, and the memory that remains after twenty
// of them. From the project's root: build/run/battle_bench --benchmark_filter=Staged
#include <benchmark/benchmark.h>
#include <ctime>
#include <filesystem>

#include "base/bytes_in_use.h"
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_state_controller.h"
#include "client/game.h"
#include "client/picture.h"
#include "client/script/script.h"
#include "config/campaign_level_raw.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/render/render_settings.h"
#include "scenes/count_objects.h"
#include "services/settings/quality_setting_manager.h"

namespace {

// The admiral in the port. Level 2105 has waves of five enemies, and is free here.
class StagedBattle : public benchmark::Fixture {
public:
    // The order matters: the variables for the graphics driver and the writable folder must be set
    // before the game starts and uses them. The player is set up last, through a script that needs
    // the running game.
    void SetUp(benchmark::State&) override {
        // Mesa's drivers then accept the drawing calls without carrying them out, so the times
        // contain the game's own work and not the rendering.
        setenv("GALLIUM_NOOP", Paints() ? "0" : "1", 1);
        // Keeps the driver's work on the calling thread, where the clock of Milliseconds() can see
        // it.
        setenv("GALLIUM_THREAD", "0", 1);
        logSink = [](LogLevel, const std::string&) {};
        // The assignment comes first and its result is the folder to delete, so files from an
        // earlier run can't influence this one.
        std::filesystem::remove_all(Folders::Instance().writable =
                                        std::filesystem::temp_directory_path() / "stage-bench");
        mGame = std::make_unique<Game>(Game::Options{.headless = true});
        mGame->Launch();
        Play("player admiral \n seed 1 \n scene Port");
        // Changes the loaded table, so it has to follow the launch. Without it, the repeated
        // battles would use up the player's orders.
        campaign_level_raw::GetData(2105)->energy_cost = 0;
    }
    void TearDown(benchmark::State&) override {
        // The game goes first, because it may still need the singletons while it shuts down.
        mGame.reset();
        DestroySingletons();
    }

    // Read by SetUp, when the fixture is fully constructed, so the answer of a derived fixture
    // counts.
    virtual bool Paints() const { return false; }

    static void Play(const std::string& lines) { Script(lines, "bench").Play(); }
    // Returns when the first wave is there and the fleet fights by itself; from then on, calls of
    // Step() alone carry the battle to its end.
    static void Begin() { Play("quickly start level 2105 \n wait for wave 1 \n let the fleet fight by itself"); }
    static bool HasEnded() { return Battle().Info().BattleResult->IsBattleEnd; }
    static void Step() { Frame::Instance().Step(1 / 60.0); }

    // Time spent asleep or waiting doesn't count. The default is the calling thread; the painted
    // benchmark passes the clock of the whole process, to include the threads of the software
    // renderer.
    static double Milliseconds(clockid_t whose = CLOCK_THREAD_CPUTIME_ID) {  // CPU time
        timespec now{};
        clock_gettime(whose, &now);
        return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
    }

    static double Megabytes() { return static_cast<double>(BytesInUse()) / 1e6; }

    // Keeps the highest numbers of any drawn frame, which need not come from the same frame. The
    // quality is set before the battle begins, so the stage is loaded with it.
    static void CountDrawing(benchmark::State& state, QualityTypeEnum tier) {
        const auto device = GraphicsDevice::WithoutDisplay(1920, 1080);
        Picture picture(*device);
        QualitySettingManager::Instance().ChangeQualitySetting(tier, true);
        Begin();
        int calls = 0, triangles = 0;
        for (auto _ : state)
            for (int frame = 0; !HasEnded(); ++frame) {
                Step();
                // Each frame advances the battle, but only the frames 0, 5, 10 and so on are
                // drawn, which shortens the run. A peak between two of them can be missed.
                if (frame % 5 != 0) continue;
                picture.Draw();
                calls = std::max(calls, device->Counters().drawCalls);
                triangles = std::max(triangles, device->Counters().triangles);
            }
        state.counters = {{"most draw calls", calls}, {"most triangles", triangles}};
    }

private:
    std::unique_ptr<Game> mGame;
};

BENCHMARK_DEFINE_F(StagedBattle, Frames)(benchmark::State& state) {
    // Starting the battle and waiting for the wave stay out of the measured frames.
    Begin();
    std::vector<double> times;
    for (auto _ : state)
        while (!HasEnded()) {
            const double start = Milliseconds();
            Step();
            times.push_back(Milliseconds() - start);
        }
    // Sorting puts the worst frame last and lets upper_bound find the first one above 8 ms. Of 3,
    // 8 and 9 ms only the last is counted, as exactly 8 is not above.
    std::ranges::sort(times);
    state.counters = {{"frames", std::ssize(times)},
                      {"mean ms", std::accumulate(times.begin(), times.end(), 0.0) / std::ssize(times)},
                      {"worst ms", times.back()},
                      {"above 8 ms", times.end() - std::ranges::upper_bound(times, 8.0)}};
}

BENCHMARK_DEFINE_F(StagedBattle, DrawnAtTheHighestQuality)(benchmark::State& state) {
    CountDrawing(state, QualityTypeEnum::Extreme);
}

BENCHMARK_DEFINE_F(StagedBattle, DrawnAtTheLowestQuality)(benchmark::State& state) {
    CountDrawing(state, QualityTypeEnum::Low);
}

// A frame takes 1/60 s, or longer if its work does. This includes waits of 0.25 s and the fades.
BENCHMARK_DEFINE_F(StagedBattle, FromTheTapToTheEntry)(benchmark::State& state) {
    double work = 0, all = 0;
    for (auto _ : state) {
        Play("quickly start level 2105");
        // At first there is no battle, then one without a state controller, so both are checked
        // before the state is read.
        while (!BattleManager::sInstance || !Battle().StateController() ||
               Battle().StateController()->CurrentStateType() != BattleStateEnum::PveBattleLevelBattleEntry) {
            const double start = Milliseconds();
            Step();
            work += Milliseconds() - start;
            // A frame with 5 ms of work still lasts 16.7 ms for the player, while one with 40 ms
            // lasts 40. The sum estimates the wait without the benchmark having to wait itself.
            all += std::max(Milliseconds() - start, 1000 / 60.0);
        }
    }
    state.counters = {{"work ms", work}, {"with all waits ms", all}};
}

BENCHMARK_DEFINE_F(StagedBattle, TwentyInARow)(benchmark::State& state) {
    const auto fight = [] {
        Begin();
        Play("wait for the end of the battle \n wait 3 \n leave the battle \n wait 10");
    };
    // The first battle fills the caches, so the numbers after it are the basis for comparison.
    // What the twenty later ones add is memory or objects that remain after leaving.
    fight();
    state.counters = {{"objects after 1", CountObjects()}, {"MB after 1", Megabytes()}};
    for (auto _ : state)
        for (int battle = 0; battle < 20; ++battle) fight();
    // Adds to the counters set above; an assignment would remove them.
    state.counters.insert({{"objects after 21", CountObjects()}, {"MB after 21", Megabytes()}});
}

// Draws real pixels with the software renderer. The driver reads this setting only once, so run it alone:
// --benchmark_filter=Painted
struct PaintedBattle : StagedBattle {
    bool Paints() const override { return true; }
};

BENCHMARK_DEFINE_F(PaintedBattle, QualitiesAndResolutions)(benchmark::State& state) {
    const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
    Picture picture(*device);
    const auto paint = [&](int frames) {
        const double start = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        // Reading the pixels back forces the renderer to finish the frame, so that its work falls
        // within the measured time.
        for (int frame = 0; frame < frames; ++frame) picture.Draw(), device->ReadFrame();
        return (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / frames;
    };
    // The battle then stands still, since no steps follow, and both qualities and all resolutions
    // are measured on the same scene.
    Play("start level 2105 \n wait for the player's turn");
    for (const auto& [name, tier] :
         {std::pair("highest ms", QualityTypeEnum::Extreme), {"lowest ms", QualityTypeEnum::Low}}) {
        QualitySettingManager::Instance().ChangeQualitySetting(tier, true);
        paint(3);  // compiles the shaders
        state.counters[name] = paint(5);
    }
    // Taken after painting in both qualities, so their shaders and buffers are already included.
    state.counters["MB before"] = Megabytes();
    for (auto _ : state)
        for (int change = 1; change <= 100; ++change) {
            // Goes from 0.208 to 1.0 in steps of 0.008. Each frame thus has a new size, and
            // buffers kept from former sizes would show up in the memory.
            RenderSettings::Instance().bufferScale = Vector2(0.2f + 0.008f * static_cast<float>(change));
            paint(1);
        }
    // A few more frames at the final size give buffers no longer in use a chance to be released
    // before the memory is read.
    paint(3);
    state.counters["MB after 100 resolutions"] = Megabytes();
}

BENCHMARK_REGISTER_F(PaintedBattle, QualitiesAndResolutions)->Iterations(1)->Unit(benchmark::kSecond);
// Fixed at one iteration, as the battle starts before the loop: a second pass would find it
// already ended and measure nothing.
BENCHMARK_REGISTER_F(StagedBattle, Frames)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_REGISTER_F(StagedBattle, DrawnAtTheHighestQuality)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_REGISTER_F(StagedBattle, DrawnAtTheLowestQuality)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_REGISTER_F(StagedBattle, FromTheTapToTheEntry)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_REGISTER_F(StagedBattle, TwentyInARow)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
