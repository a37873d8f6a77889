// Many small images that fly and fade: smoke, spray, sparks, rain.
#pragma once

#include <array>
#include <optional>
#include <random>

#include "engine/curve.h"
#include "engine/gradient.h"
#include "engine/render/effect_renderer.h"

// In text files: one number; two, (least, most); a curve over the cycle; or two curves, { least = [ … ], most = [ … ]
// }.
struct Range {
    float least = 1, most = 1;
    Curve leastCurve{}, mostCurve{};  // used instead of `least` and `most` if they have keys

    bool IsConstant() const { return mostCurve.keys.empty() && least == most; }
    float At(float time, float share) const;  // `share`: 0 returns the least value at this time, 1 the greatest
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct ParticleBurst {
    float time = 0;   // seconds since the start of the cycle
    float count = 1;  // number of particles
    FIELDS(time, count)
};

// Cone opens along z. Ring lies around y, and its particles fly outwards.
ENUM(ParticleShape, Point, Ball, Box, Cone, Ring)
ENUM(ParticleFacing, Camera, Flat)  // Flat: parallel to the water

class ParticleSystem : public EffectRenderer {
public:
    float duration = 5;  // seconds of a cycle
    bool looping = true, playsOnAwake = true;
    bool worldSpace = true;  // false: particles move with the object
    int maxParticles = 500;

    float rate = 10;  // particles per second
    std::vector<ParticleBurst> bursts;
    Range startDelay{0, 0}, startLifetime, startSpeed, startSize;
    Range startAngle{0, 360}, spin{0, 0};  // degrees, and degrees per second
    Color startColor;
    Gradient startTints;  // each particle gets a random colour of the gradient, multiplied by startColor
    ParticleShape shape = ParticleShape::Cone;
    Vector3 shapeScale{0.1f, 0.1f, 0.1f};
    float coneAngle = 15;  // between the cone's axis and its side, in degrees

    Vector3 startVelocity{0};  // added to each particle's initial velocity, in the object's local space
    Vector3 force{0};          // acceleration
    float drag = 0;            // share of speed lost per second
    // Changes of sizeOverLife and colorsOverLife apply only after all particles have disappeared.
    Curve sizeOverLife;
    Gradient colorsOverLife;
    float stretch = 0;  // lengthens particles by the distance that they fly in this many seconds
    ParticleFacing facing = ParticleFacing::Camera;

    // The image's frames are arranged row by row from the top left.
    int columns = 1, rows = 1;
    float flipCycles = 1;  // how many times a particle shows all frames in its life; 0: one random frame

    FIELDS_AND_BASE(Renderer, duration, looping, playsOnAwake, worldSpace, maxParticles, rate, bursts, startDelay,
                    startLifetime, startSpeed, startSize, startAngle, spin, startColor, startTints, shape, shapeScale,
                    coneAngle, startVelocity, force, drag, sizeOverLife, colorsOverLife, stretch, facing, columns, rows,
                    flipCycles)

    bool emission = true;  // false: creates no more particles
    float rateMultiplier = 1;

    void Play();     // continues where it stopped
    void Restart();  // removes all particles and starts at time 0
    void Stop() { mPlaying = false; }
    bool IsPlaying() const { return mPlaying; }
    size_t Count() const { return mParticles.size(); }

    struct Start {  // missing values come from the system's settings; positions and velocities are in world space
        std::optional<Vector3> position, velocity;  // position: centre of the shape in which the particles start
        std::optional<Quaternion> rotation;
        std::optional<Color> color;
        std::optional<float> lifetime, size;
    };
    void Emit(int count, const Start& start = {});  // works even if the system is stopped

    void Awake() override { UseShaderIfBare("Particle"); }
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Particle {
        Vector4 color;
        Vector3 position, velocity;
        float life, lifePerSecond;  // `life` is the elapsed share of the lifetime
        float size, spin;
        Vector2 turn;  // cosine and sine of the particle's angle
        int frame;
    };
    struct Look {  // factors for a particle's colour and size at one moment of its lifetime
        Vector4 color;
        float size;
    };
    static constexpr int kLookSteps = 32;

    float Chance(float least = 0, float most = 1);
    float Pick(const Range& range);
    Vector3 PickInShape(Vector3& direction);
    void EmitByTime(float seconds);
    void Move(float seconds);
    void TakeUpLooks();
    void BuildMesh();
    void OrderFromBackToFront();

    std::vector<Particle> mParticles;
    std::array<Look, kLookSteps + 2> mLooks;
    std::vector<float> mDepths;
    std::vector<uint32_t> mSlices;
    std::minstd_rand mRandom;  // not the game's generator, so that effects do not influence the game
    float mTime = 0, mDelay = 0, mToEmit = 0;
    bool mPlaying = false;
};
