// Many small pictures that fly, fade and vanish: smoke, spray, sparks, rain. It begins anew whenever it is switched on,
// and at the same place it looks the same each time.
#pragma once

#include <array>
#include <optional>
#include <random>

#include "engine/curve.h"
#include "engine/gradient.h"
#include "engine/render/effect_renderer.h"

// A start value. In text files one number; two, (least, most); a curve over the cycle, from 0 to 1; or two curves,
// { least = [ … ], most = [ … ] }.
struct Range {
    float least = 1, most = 1;
    Curve leastCurve{}, mostCurve{};  // with keys they stand in place of the numbers

    bool IsConstant() const { return mostCurve.keys.empty() && least == most; }
    float At(float time, float share) const;  // share 0 gives the least, 1 the most
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct ParticleBurst {
    float time = 0;   // since the start of the cycle
    float count = 1;  // cut to a whole number
    FIELDS(time, count)
};

ENUM(ParticleShape, Point, Ball, Box, Cone,
     Ring)                          // the cone opens along z; the ring lies around y, and throws outwards
ENUM(ParticleFacing, Camera, Flat)  // Flat: lying on the water

class ParticleSystem : public EffectRenderer {
public:
    float duration = 5;  // of a cycle
    bool looping = true, playsOnAwake = true;
    bool worldSpace = true;  // off: living particles move along with the object
    int maxParticles = 500;

    float rate = 10;  // a second
    std::vector<ParticleBurst> bursts;
    Range startDelay{0, 0}, startLifetime, startSpeed, startSize;
    Range startAngle{0, 360}, spin{0, 0};  // degrees, and degrees a second
    Color startColor;
    Gradient startTints;  // each particle takes one of these, times the start colour
    ParticleShape shape = ParticleShape::Cone;
    Vector3 shapeScale{0.1f, 0.1f, 0.1f};
    float coneAngle = 15;  // from its middle, in degrees

    Vector3 startVelocity{0};  // added to the way out of the shape; x, y and z are the object's
    Vector3 force{0};          // changes the speed, every second by this much
    float drag = 0;            // share of the speed lost every second
    Curve sizeOverLife;        // times the start size; without keys it stays
    Gradient colorsOverLife;   // times the start colour; both are taken up when no particle lives
    float stretch = 0;         // long in the direction of flight, by the way of so many seconds
    ParticleFacing facing = ParticleFacing::Camera;

    // A flip-book: the picture is a sheet of frames, row by row from the top left.
    int columns = 1, rows = 1;
    float flipCycles = 1;  // through all frames, in a life; 0: each particle keeps one, taken by chance

    FIELDS_AND_BASE(Renderer, duration, looping, playsOnAwake, worldSpace, maxParticles, rate, bursts, startDelay,
                    startLifetime, startSpeed, startSize, startAngle, spin, startColor, startTints, shape, shapeScale,
                    coneAngle, startVelocity, force, drag, sizeOverLife, colorsOverLife, stretch, facing, columns, rows,
                    flipCycles)

    bool emission = true;      // off: the living ones live out their time
    float rateMultiplier = 1;  // times the rate

    void Play();     // goes on where it stopped
    void Restart();  // from time 0, without those that live
    void Stop() { mPlaying = false; }
    bool IsPlaying() const { return mPlaying; }
    size_t Count() const { return mParticles.size(); }

    struct Start {  // what is left out comes from the settings; places and speeds are in the world
        std::optional<Vector3> position, velocity;  // the shape lies around the position
        std::optional<Quaternion> rotation;         // of the shape
        std::optional<Color> color;
        std::optional<float> lifetime, size;
    };
    void Emit(int count, const Start& start = {});  // now, whether it emits by itself or not

    void Awake() override { UseShaderIfBare("Particle"); }
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Particle {
        Vector4 color;
        Vector3 position, velocity;
        float life, lifePerSecond;  // from 0 to 1
        float size, spin;
        Vector2 turn;  // cosine and sine of its angle
        int frame;
    };
    struct Look {  // at a moment of the life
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
    std::minstd_rand mRandom;  // its own: effects do not change the course of the game
    float mTime = 0, mDelay = 0, mToEmit = 0;
    bool mPlaying = false;
};
