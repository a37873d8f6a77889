// Many small pictures that fly, fade and vanish: smoke, spray, sparks, rain.
#pragma once

#include <functional>
#include <optional>
#include <random>

#include "engine/curve.h"
#include "engine/render/renderer.h"

struct Range {  // in text files one number, or two: (least, most)
    float least = 1, most = 1;
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct ParticleBurst {
    float time = 0;  // since the start of the cycle
    int count = 1;
    FIELDS(time, count)
};

ENUM(ParticleShape, Point, Ball, Box, Cone)  // the cone opens along z

class ParticleSystem : public Renderer {
public:
    static constexpr int kOrder = 300;  // after the camera, which the pictures face

    float duration = 5;  // of a cycle
    bool looping = true, playsOnAwake = true;
    bool worldSpace = true;  // off: living particles move along with the object
    int maxParticles = 500;

    float rate = 10;  // a second
    std::vector<ParticleBurst> bursts;
    Range startDelay{0, 0}, startLifetime, startSpeed, startSize;
    Color startColor;
    ParticleShape shape = ParticleShape::Cone;
    Vector3 shapeScale{0.1f, 0.1f, 0.1f};
    float coneAngle = 15;  // from its middle, in degrees

    Vector3 startVelocity{0};           // added to the way out of the shape; x, y and z are the object's
    Vector3 force{0};                   // changes the speed, every second by this much
    float drag = 0;                     // share of the speed lost every second
    Curve sizeOverLife;                 // times the start size; without keys it stays
    std::vector<Color> colorsOverLife;  // evenly spread, times the start colour
    float stretch = 0;                  // long in the direction of flight, by the way of so many seconds

    FIELDS_AND_BASE(Renderer, duration, looping, playsOnAwake, worldSpace, maxParticles, rate, bursts, startDelay,
                    startLifetime, startSpeed, startSize, startColor, shape, shapeScale, coneAngle, startVelocity,
                    force, drag, sizeOverLife, colorsOverLife, stretch)

    Ref<SceneObject> seenFrom;  // the pictures face it; null: the main camera
    bool emission = true;       // off: the living ones live out their time
    float rateMultiplier = 1;

    void Play();     // goes on where it stopped
    void Restart();  // from time 0, without those that live
    void Stop() { mPlaying = false; }
    bool IsPlaying() const { return mPlaying; }
    size_t Count() const { return mParticles.size(); }

    struct Start {  // what is left out comes from the settings; places and speeds are in the world
        std::optional<Vector3> position, velocity;
        std::optional<Color> color;
        std::optional<float> lifetime, size;
    };
    void Emit(int count, const Start& start = {});  // now, whether it emits by itself or not

    const std::shared_ptr<Mesh>& DrawnMesh() const override { return mMesh; }
    const Matrix& DrawnPlace() const override;
    void Awake() override;
    void LateUpdate() override;

private:
    struct Particle {
        Vector3 position, velocity;
        Color color;
        float age, lifetime, size, angle;
    };

    float Pick(const Range& range);
    Vector3 PickInShape(Vector3& direction);
    void EmitByTime(float seconds);
    void Move(float seconds);
    void BuildMesh();

    std::vector<Particle> mParticles;
    std::shared_ptr<Mesh> mMesh;
    std::minstd_rand mRandom;  // its own: effects do not change the course of the game
    float mTime = 0, mDelay = 0, mToEmit = 0;
    bool mPlaying = false;
};
