/*
 * Checks how battle effects are spawned from pools, emitted and given back, using small prefabs
 * written as text and real frame steps. The fixture packs the assets, launches the engine,
 * registers the asset types and then builds a battle pool manager, in that order. The tests spawn
 * through that manager or hand a prefab path to a loop emitter, advance time in fixed steps and
 * read positions, particle counts and pool state.
 */
#include "battle/presentation/effect_timers.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/presentation/particle_loops.h"
#include "engine/asset_types.h"
#include "engine/scene/scenes.h"
#include "engine/text_scene.h"
#include "framework/assets/packed_content.h"

namespace {

const std::string kFx = "Assets/InnerResources/Fx/";

struct EffectPools : PackedContent {
    void SetUp() override {
        Write("Fx/Hit.prefab", R"(object "Hit" { DetachAndDespawnTimed { DetachTime = 0.5, DespawnTime = 1 } })");
        // The lifetime of 99 seconds outlasts the steps after an emission, so a particle count
        // equals the particles emitted so far.
        Write("Fx/Smoke.prefab", R"(object "Smoke" { ParticleEffectsEmitter { MaxEmitRate = 10 }
            object "Puff" { position = (0, 2, 0), ParticleSystem { shape = Point, startSpeed = 0, startLifetime = 99, maxParticles = 1 } } })");
        Write("Fx/Flak.prefab", R"(object "Flak" { ParticleEffectsEmitter { }
            ParticleSystem { shape = Point, startSpeed = 4, startSize = 0, startLifetime = 99, bursts = [ { time = 0.25, count = 3.7 } ] } })");
        Write("Fx/Drop.asset", "AnimationClip { channels = [ { keys = [ (0, 0, -1, 0) ] } ] }");
        Write("Fx/Late.prefab", R"(object "Late" { DelayPlay { }, DestroyParticleOnPlay { }, ParticleSystem { }
            ClipPlayer { clip = "Assets/InnerResources/Fx/Drop.asset", playsOnAwake = false } })");
        Pack(1, "readonly");
        Launch();
        AddAssetTypes();
        pools = &Manager("Battle");
    }

    static GamePoolManager& Manager(const std::string& type) {
        const auto prefab = std::static_pointer_cast<Prefab>(LoadTextAsset(
            R"(object "Pools" { GamePoolManager { PoolType = )" + type + R"(, DefaultSpawnPool = "Effects" }
                                SpawnPool { poolName = "Other" }, SpawnPool { poolName = "Effects" } })",
            "a.prefab"));
        return *SceneObject::Instantiate(*prefab->root).GetComponent<GamePoolManager>();
    }

    static void Step(double seconds, int frames = 1) {
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(seconds);
    }

    template <class Condition>
    static void StepUntil(Condition done) {
        // Loading also needs real time, so each frame is followed by a millisecond of sleep. The
        // 5000 rounds bound the wait, and a failed ASSERT leaves just this helper, not the calling
        // test.
        for (int i = 0; i < 5000 && !done(); ++i)
            Step(0.125), std::this_thread::sleep_for(std::chrono::milliseconds(1));
        ASSERT_TRUE(done());
    }

    static ParticleSystem& ParticlesOf(const SceneObject& effect) {
        return *effect.GetComponentInChildren<ParticleSystem>(Inactive::Skip);
    }

    GamePoolManager* pools = nullptr;
    Tracked owner;
};

TEST_F(EffectPools, AnEffectReturnsToItsPoolAndNotifiesOnce) {
    SceneObject& ship = SceneObject::Create("Ship");
    SceneObject* hit = pools->Spawn(kFx + "Hit", {3, 0, 0}, kNoRotation, &ship, "Default");
    EXPECT_TRUE(pools->IsSpawned(hit, "Effects"));
    int told = 0;
    // The listener is added once, survives the early Despawn and is dropped after its first call:
    // told becomes 1 in round 0 and is still 1 after round 1.
    hit->GetComponent<DespawnTimed>()->OnDespawnListener.Add(&owner, [&] { ++told; });
    Step(0.25);
    pools->Despawn(hit, "Default", true);  // also cancels its timers
    Step(0.25, 8);
    EXPECT_EQ(told, 0);

    for (int round = 0; round < 2; ++round) {
        ship.SetPosition(Vector3(0));
        ASSERT_EQ(pools->SpawnLocal("Hit", "Default", {3, 0, 0}, kNoRotation, &ship), hit);
        // The ship moves before each frame. At 0.5 s it stands at x = 2, so the effect detaches at
        // 2 + 3 = 5 and stays there while the ship goes on to 3. The fourth step reaches 1 s and
        // despawns it.
        for (const float x : {1, 2, 3}) ship.SetPosition({x, 0, 0}), Step(0.25);
        EXPECT_AT(hit->Position(), 5, 0, 0);
        EXPECT_TRUE(hit->IsActive());
        Step(0.25);
        EXPECT_FALSE(hit->IsActive());
        EXPECT_EQ(hit->Parent(), &pools->Owner());
        EXPECT_EQ(told, 1);
    }
    EXPECT_EQ(pools->Spawn("", nullptr, "Default"), nullptr);
    EXPECT_EQ(pools->SpawnLocal("Hit", "Other"), nullptr);
    EXPECT_THROW(pools->SpawnLocal("Hit", "Unknown"), std::logic_error);
}

TEST_F(EffectPools, ADisabledPoolManagerDestroysItsEffects) {
    GamePoolManager& port = Manager("Port");
    pools->SetEnabled(false);
    pools->SetEnabled(true);
    EXPECT_EQ(GamePoolManager::Instance(), pools);
    const Ref<SceneObject> smoke = pools->Spawn(kFx + "Smoke", &SceneObject::Create("Ship"), "Default");
    ASSERT_TRUE(smoke);
    pools->SpawnAsync(kFx + "Hit", "Default", [](SceneObject*) { ADD_FAILURE(); });
    pools->Owner().SetActive(false);
    Step(0.1, 10);
    EXPECT_FALSE(smoke);
    EXPECT_EQ(GamePoolManager::Instance(), &port);
    EXPECT_EQ(GamePoolManager::BattlePool(), pools);

    GamePoolManager& next = Manager("Battle");
    // The old manager goes after its successor has registered, and its removal must not clear the
    // successor's entry.
    pools->Owner().DestroyNow();
    EXPECT_EQ(GamePoolManager::BattlePool(), &next);
    EXPECT_EQ(GamePoolManager::PortPool(), &port);
}

TEST_F(EffectPools, AllFunnelsShareOneEmitterAndItsLimit) {
    ParticleLoopEmitter loops[2];
    int loaded = 0, emitted = 0;
    SceneObject& funnel = SceneObject::Create("Funnel");
    funnel.SetPosition({10, 0, 0});
    loops[0].InitializeGlobalEmitter(kFx + "Smoke", &funnel, [] { ADD_FAILURE() << "outside of a battle"; });
    GlobalParticleEmitterManager::sInitialize();
    for (auto& loop : loops) loop.InitializeGlobalEmitter(kFx + "Smoke", &funnel, Guard(&owner, [&] { ++loaded; }));
    EXPECT_EQ(loaded, 0);
    StepUntil([&] { return loaded == 2; });
    const auto systems = pools->Owner().GetComponentsInChildren<ParticleSystem>(Inactive::Include);
    ASSERT_EQ(systems.size(), 1u);

    for (auto& loop : loops) {
        // At 10 per second an emission is due each 0.1 s, so 0.35 s gives three per loop and
        // leaves 0.05 s over. The six calls still yield one particle, because both loops share the
        // emitter and its MaxEmitRate.
        loop.Play(10, Guard(&owner, [&] { ++emitted; }));
        loop.Update(0.35f);
        EXPECT_NEAR(loop.CurrentTime, 0.05f, 1e-5f);
    }
    EXPECT_EQ(emitted, 6);
    Step(0.125);
    EXPECT_EQ(systems[0]->Count(), 1u);
    EXPECT_AT(systems[0]->WorldBounds().Center(), 10, 2, 0);
    loops[0].Play(0, nullptr);  // a rate of 0 means once per second
    // Two seconds add two particles, 1 + 2 = 3, so maxParticles = 1 is not what held the count at
    // one before.
    for (int i = 0; i < 8; ++i) loops[0].Update(0.25f), Step(0.25);
    EXPECT_EQ(systems[0]->Count(), 3u);
}

TEST_F(EffectPools, ADelayedEmissionKeepsItsOwnPlaceAndDirection) {
    SceneObject& flak = *pools->Spawn(kFx + "Flak", nullptr, "Default");
    auto& emitter = *flak.GetComponent<ParticleEffectsEmitter>();
    // Both requests are pending at once, so each must keep its own pose until the burst. The count
    // of 3.7 is cut to 3, which gives 2 x 3 = 6 particles.
    emitter.Emit({-10, 0, 0}, FromEuler({0, -90, 0}), 1, 1);
    emitter.Emit({20, 0, 0}, FromEuler({-90, 0, 0}), 1, 1);
    Clock::Instance().timeScale = 0;  // the delay is in real time
    Step(0.125);
    EXPECT_EQ(ParticlesOf(flak).Count(), 0u);
    Step(0.125);
    EXPECT_EQ(ParticlesOf(flak).Count(), 6u);
    Clock::Instance().timeScale = 1;
    // At speed 4 a quarter second is one unit: from -10 to -11 along x, and from 0 to 1 in y. The
    // start size of 0 keeps the bounds equal to the particle positions.
    Step(0.25);
    EXPECT_AT(ParticlesOf(flak).WorldBounds().least, -11, 0, 0);
    EXPECT_AT(ParticlesOf(flak).WorldBounds().most, 20, 1, 0);
}

TEST_F(EffectPools, InTheLobbyALoopHasAnEmitterOfItsOwn) {
    SceneObject& funnel = SceneObject::Create("Funnel");
    AssetLoadKit kit;
    ParticleLoopEmitter loop, early;
    early.InitializeTempEmitter(kit, kFx + "Smoke", &funnel, nullptr);
    // Disposed while its load is pending, this loop must leave no object behind, so the funnel
    // ends up with one child rather than two.
    early.Dispose();
    loop.InitializeTempEmitter(kit, kFx + "Smoke", &funnel, nullptr);
    StepUntil([&] { return loop.MaxEmitRate() == 10; });
    EXPECT_EQ(pools->Owner().GetScene()->Roots().size(), 2u);
    EXPECT_EQ(funnel.ChildCount(), 1);
    loop.Dispose();
    Step(0.1);
    EXPECT_EQ(funnel.ChildCount(), 0);
}

TEST_F(EffectPools, AnEffectsClipStartsAfterItsDelay) {
    SceneObject& late = *pools->Spawn(kFx + "Late", nullptr, "Default");
    // After 0.75 s two of the prefab's four components are gone but the clip has not moved the
    // object. By 1.25 s the delay is over and the clip's single key has put y at -1.
    Step(0.25, 3);
    EXPECT_EQ(late.Components().size(), 2u);
    EXPECT_EQ(late.Position().y, 0);
    Step(0.25, 2);
    EXPECT_EQ(late.Position().y, -1);
}

}  // namespace
