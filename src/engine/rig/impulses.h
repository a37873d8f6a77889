// Camera shakes: a source fires an impulse, which shakes all cameras whose CameraBrain has its channel.
#pragma once

#include "engine/rig/camera_view.h"
#include "engine/scene/component.h"

struct NoiseWave {
    Vector3 amplitude{0};  // distance along the camera's own axes, or angle about them in degrees
    float frequency = 10;  // swings per second
    FIELDS(amplitude, frequency)
};

struct NoiseSignal : DataAsset {
    std::vector<NoiseWave> position, rotation;
    FIELDS(position, rotation)
};

struct ImpulseEnvelope {  // times in seconds
    float attack = 0, sustain = 0.2f, decay = 0.7f;
    FIELDS(attack, sustain, decay)

    float Duration() const { return attack + sustain + decay; }
    float At(float time) const;  // returns a strength from 0 to 1
};

struct ImpulseDefinition {
    int channel = 1;  // bit mask of the impulse's channels
    std::shared_ptr<NoiseSignal> signal;
    float amplitudeGain = 1, frequencyGain = 1;
    bool randomize = true;  // each shake starts at a random time of `signal`
    ImpulseEnvelope envelope;
    FIELDS(channel, signal, amplitudeGain, frequencyGain, randomize, envelope)
};

class ImpulseSource : public Component {
public:
    ImpulseDefinition definition;
    FIELDS(definition)

    void Fire(float force) const;  // starts a shake with a copy of this definition
};

class Impulses : public Singleton<Impulses> {
public:
    void Add(const ImpulseDefinition& definition, float force);
    CameraView Shaken(CameraView view, int channels);

private:
    struct Running {
        ImpulseDefinition definition;
        float force, signalStart;
        double start;
    };
    void DropEnded();

    std::vector<Running> mRunning;
};
