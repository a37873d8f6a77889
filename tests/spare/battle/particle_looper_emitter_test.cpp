/*
 * Checks an emitter that waits first and then emits at its rate.
 */
#include "spare/battle/particle_looper_emitter.h"

#include <gtest/gtest.h>

TEST(ParticleLooperEmitter, WaitsAndThenEmitsAtMostOnceAnUpdate) {
    auto& system = SceneObject::Create("Smoke").AddComponent<ParticleSystem>();
    // Particles outlive the test, so the count equals the number emitted.
    system.startLifetime = {99, 99};
    system.rate = 2;
    ParticleLooperEmitter looper;
    looper.Init(&system.Owner(), &system, 0.5f);
    looper.Reset();
    // With 2 a second, particles are due at 0.5 and 1.0 seconds; the update of 9 seconds still
    // adds just one.
    const std::pair<float, size_t> updates[] = {{0.25f, 0}, {0.5f, 1}, {0.125f, 1}, {0.125f, 2}, {9, 3}};
    for (const auto& [seconds, count] : updates) {
        looper.Update(seconds);
        EXPECT_EQ(system.Count(), count);
    }
    DestroySingletons();
}
