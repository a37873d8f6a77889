/*
 * Drives a particle system made in code with fixed steps of 0.1 seconds and checks how many
 * particles live and where they are. Lifetime and speed are constant, so the expected numbers
 * follow from rate and elapsed time. Object and system belong to the scene, which goes with the
 * other singletons after each test.
 */
#include "engine/render/particle_system.h"

#include <gtest/gtest.h>

#include "engine/frame.h"

namespace {

class ParticleSystemTest : public testing::Test {
protected:
    ParticleSystemTest() {
        system.shape = ParticleShape::Point;
        system.startLifetime = {1, 1};
        system.startSpeed = {2, 2};
        system.rate = 20;
    }
    ~ParticleSystemTest() override { DestroySingletons(); }

    static void Step(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Instance().Step(0.1);
    }

    SceneObject& object = SceneObject::Create("Smoke");
    ParticleSystem& system = object.AddComponent<ParticleSystem>();
};

TEST_F(ParticleSystemTest, EmitsByTimeUntilItIsSwitchedOff) {
    // 20 a second for 3 seconds, each living 1 second, leave about 20 alive.
    Step(30);
    EXPECT_NEAR(system.Count(), 20, 2);
    system.emission = false;
    Step(5);
    EXPECT_NEAR(system.Count(), 10, 2);  // living particles remain
    // Now 1.1 seconds have passed since the last emission, longer than a lifetime.
    Step(6);
    EXPECT_EQ(system.Count(), 0u);

    // Emit works even while emission is switched off, but maxParticles limits it: 3 + 10 gives 5.
    system.Emit(3);
    EXPECT_EQ(system.Count(), 3u);
    system.maxParticles = 5;
    system.Emit(10);
    EXPECT_EQ(system.Count(), 5u);
    system.Restart();
    EXPECT_EQ(system.Count(), 0u);
}

TEST_F(ParticleSystemTest, BurstsOnceACycleAndEnds) {
    system.rate = 0;
    system.looping = false;
    system.duration = 0.5f;
    system.bursts = {{0, 4}, {0.25f, 6}};
    system.Restart();
    Step(1);
    EXPECT_EQ(system.Count(), 4u);
    // At 0.5 seconds the cycle is over: both bursts, 4 + 6, are still alive although the system
    // has stopped.
    Step(4);
    EXPECT_EQ(system.Count(), 10u);
    EXPECT_FALSE(system.IsPlaying());
    // Playing again after the end starts from an empty system, hence 4 and not 14.
    system.Play();
    Step(1);
    EXPECT_EQ(system.Count(), 4u);
}

TEST_F(ParticleSystemTest, ParticlesStayInTheWorldOrFollowTheirObject) {
    for (const bool worldSpace : {true, false}) {
        system.worldSpace = worldSpace;
        system.rate = 0;
        system.Restart();
        object.SetPosition({0, 0, 0});
        object.SetEulerAngles({0, 90, 0});
        system.Emit(1);  // flies along x
        system.Emit(1, {.position = Vector3(0, 5, 0), .velocity = Vector3(0, 10, 0)});
        // The object moves after emitting. Particles in world space stay near x = 0, the others
        // are carried along to 100.
        object.SetPosition({100, 0, 0});
        Step(1);
        const float moved = worldSpace ? 0 : 100;
        const Bounds bounds = system.WorldBounds();
        EXPECT_NEAR(bounds.most.y, 6, 0.8f);
        EXPECT_NEAR(bounds.Center().x, moved + 0.1f, 0.8f);
    }
}

}  // namespace
