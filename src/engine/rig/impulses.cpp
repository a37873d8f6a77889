#include "engine/rig/impulses.h"

#include <numbers>

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/random.h"
#include "engine/scene/prefab.h"

namespace {

// Slightly different frequencies keep the camera from moving along a line.
Vector3 SumOfWaves(const std::vector<NoiseWave>& waves, float time) {
    Vector3 sum(0);
    for (const auto& [amplitude, frequency] : waves)
        sum += amplitude * glm::sin(Vector3(0.83f, 1, 1.19f) * (2 * std::numbers::pi_v<float> * frequency * time));
    return sum;
}

}  // namespace

float ImpulseEnvelope::At(float time) const {
    if (time < 0 || time >= Duration()) return 0;
    if (time < attack) return time / attack;
    if (time <= attack + sustain) return 1;
    const float left = (Duration() - time) / decay;
    return left * left;
}

void ImpulseSource::Fire(float force) const { Impulses::Instance().Add(definition, force); }

void Impulses::Add(const ImpulseDefinition& definition, float force) {
    if (!definition.signal) return;
    DropEnded();
    const float signalStart = definition.randomize ? Random::Instance().Range(0.0f, 10.0f) : 0;
    mRunning.push_back({definition, force, signalStart, Clock::Instance().game.Now()});
}

void Impulses::DropEnded() {
    std::erase_if(mRunning, [now = Clock::Instance().game.Now()](const Running& impulse) {
        return now - impulse.start >= impulse.definition.envelope.Duration();
    });
}

CameraView Impulses::Shaken(CameraView view, int channels) {
    DropEnded();
    for (const auto& [definition, force, signalStart, start] : mRunning) {
        if (!(definition.channel & channels)) continue;
        const auto age = static_cast<float>(Clock::Instance().game.Now() - start);
        const float strength = force * definition.amplitudeGain * definition.envelope.At(age);
        const float time = signalStart + age * definition.frequencyGain;
        view.position += view.rotation * (SumOfWaves(definition.signal->position, time) * strength);
        view.rotation *= FromEuler(SumOfWaves(definition.signal->rotation, time) * strength);
    }
    return view;
}

GATHERED(TextTypes& types) {
    types.AddComponent<ImpulseSource>("ImpulseSource");
    types.AddRecord<NoiseSignal>("NoiseSignal");
}
