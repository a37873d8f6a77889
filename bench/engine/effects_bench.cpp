// Particles and pools: the CPU time of a frame, and the number of allocations by the game's code.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "battle/presentation/game_pool_manager.h"
#include "engine/asset_types.h"
#include "engine/frame.h"
#include "engine/render/particle_system.h"
#include "engine/render/scene_renderer.h"

namespace {

// Times frames of small scenes and counts the allocations made on the measuring thread. The
// fixture prepares the driver settings, asset types and folders before a benchmark, and destroys
// the singletons after it. The benchmarks build their objects from prefab text and pass their work
// per frame to Measure, which runs unmeasured frames first and then takes the difference of this
// counter. The operator new at the end of the file raises it for the whole program; being
// thread_local, it leaves out the allocations of other threads and needs no lock.
thread_local int64_t effectAllocations = 0;

class EffectScene : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // The driver reads these variables when it starts, so they must be set before a benchmark
        // creates its graphics device.
        setenv("GALLIUM_NOOP", "1", 1);
        setenv("GALLIUM_THREAD", "0", 1);  // with its thread, that driver keeps every buffer: 1 MB per frame
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Assets::Instance().Open(std::make_shared<FolderSource>("tests/engine/salvo/", "Salvo/"));
    }
    void TearDown(benchmark::State&) override { DestroySingletons(); }

    static SceneObject& Make(const std::string& text) {
        // The cast is not checked, so the text must describe a prefab.
        const auto prefab = std::static_pointer_cast<Prefab>(LoadTextAsset(text, "bench.prefab"));
        return SceneObject::Instantiate(*prefab->root);
    }

    // Uses all features of particles: they fade, grow, spin and flip.
    static ParticleSystem& MakeSmoke() {
        Make(R"(object "Eye" { position = (0, 10, -80), tag = "MainCamera", Camera { } })");
        return *Make(R"(object "Smoke" { ParticleSystem {
            maxParticles = 5000, rate = 3000, startLifetime = (1.5, 2.5), startSpeed = (2, 9), shape = Ball, drag = 0.3
            spin = (-40, 40), columns = 4, rows = 4, force = (1, 2, 0), sizeOverLife = [ (0, 0.5), (0.3, 1), (1, 2) ]
            colorsOverLife = [ (1, 1, 1, 0), (0.5, 0.5, 0.5, 1), (1, 1, 1, 0) ] } })")
                    .GetComponent<ParticleSystem>();
    }

    template <class Work>
    static void Measure(benchmark::State& state, Work work) {
        const auto frame = [&] { work(), Frame::Instance().Step(1.0 / 60); };
        // These frames cover about 17 seconds of game time, so that pools have filled and the
        // number of particles has settled before counting starts. An explosion that lives 1.01
        // seconds, spawned in each frame, means about 61 alive at once.
        for (int i = 0; i < 1000; ++i) frame();
        const int64_t before = effectAllocations;
        for (auto _ : state) frame();
        const int64_t allocations = effectAllocations - before;
        // kAvgIterations divides by the number of iterations: 120 allocations in 60 frames show as
        // 2.
        state.counters["allocations a frame"] = {static_cast<double>(allocations), benchmark::Counter::kAvgIterations};
    }
};

BENCHMARK_F(EffectScene, FiveThousandParticles)(benchmark::State& state) {
    const ParticleSystem& smoke = MakeSmoke();
    Measure(state, [] {});
    state.counters["particles"] = static_cast<double>(smoke.Count());
}

BENCHMARK_F(EffectScene, FiveThousandParticlesDrawn)(benchmark::State& state) {
    MakeSmoke();
    const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
    // Declared after the device, so it is destroyed before it; both are gone before TearDown
    // destroys the singletons.
    SceneRenderer renderer(*device);
    Measure(state, [&] { device->BeginFrame(), renderer.Draw(), device->EndFrame(); });
}

// Spawns an explosion in every frame, which returns to the pool after a second.
BENCHMARK_F(EffectScene, SpawnFromAWarmPool)(benchmark::State& state) {
    auto& pools = *Make(R"(object "Pools" { SpawnPool { poolName = "Effects" }, GamePoolManager { } })")
                       .GetComponent<GamePoolManager>();
    // Must live until Measure returns, because the work below passes a raw pointer to its root in
    // every frame.
    const auto hit = std::static_pointer_cast<Prefab>(LoadTextAsset(
        R"(object "Hit" { from = "Assets/InnerResources/Prefab/Effect/Parts/Explosion.prefab", DespawnTimed { DespawnTime = 1.01 } })",
        "hit.prefab"));
    Measure(state, [&] { pools.SpawnLocal(hit->root.get(), SpawnPoolType::Default); });
}

// A looping timeline with clips, cameras and a trail.
BENCHMARK_F(EffectScene, QuietFrame)(benchmark::State& state) {
    Make(R"(object "Salvo" { from = "Salvo/Salvo.prefab", TimelinePlayer { atEnd = Loop } })");
    Measure(state, [] {});
}

}  // namespace

// Replaces the global operator for the whole program. The standard new[] calls it too, so arrays
// count as well, but direct calls of malloc do not.
void* operator new(size_t size) {
    ++effectAllocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// The memory comes from malloc above, so both forms of delete must give it back with free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
