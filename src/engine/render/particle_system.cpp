/*
 * Simulates particles and writes them as quads into the mesh of the renderer. In each frame,
 * LateUpdate moves the living particles, lets EmitByTime add new ones while mTime runs from 0 to
 * `duration`, and then rebuilds the mesh, with its triangles ordered by depth for the camera.
 * Emission by rate and by bursts ends in Emit, where a Start can replace single properties of the
 * new particles. Places and velocities are kept in world space if worldSpace is set, otherwise in
 * the space of the owner.
 */
#include "engine/render/particle_system.h"

#include <algorithm>
#include <numeric>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

namespace {

Vector4 Channels(const Color& color) { return {color.r, color.g, color.b, color.a}; }

Vector2 CosineAndSine(float radians) { return {std::cos(radians), std::sin(radians)}; }

}  // namespace

// `share` chooses between the two limits: from 2 to 6, a share of 0.25 gives 3. `time` matters
// only if there are curves.
float Range::At(float time, float share) const {
    if (mostCurve.keys.empty()) return least + (most - least) * share;
    return glm::mix(leastCurve.At(time), mostCurve.At(time), share);
}

// Takes a number, a list for one curve, a record with curves or numbers for the limits, or a pair
// of numbers. Each form fills only some of the fields, so the old values are cleared first.
void Range::ReadText(const TextValue& text, const FieldReader& reader) {
    *this = {};
    if (text.kind == TextValue::Number) {
        least = most = static_cast<float>(text.number);
    } else if (text.kind == TextValue::List) {
        mostCurve.ReadText(text, reader);
        // With equal curves, the share makes no difference, and the value depends on the time
        // alone.
        leastCurve = mostCurve;
    } else if (text.kind == TextValue::Record) {
        for (const auto& [name, value] : text.fields) {
            if (name != "least" && name != "most") reader.Fail(value, "unknown field " + name);
            (name == "least" ? leastCurve : mostCurve).ReadText(value, reader);
        }
    } else {
        const auto numbers = reader.Numbers(text, 2, 2);
        least = numbers[0];
        most = numbers[1];
    }
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    // The seed depends on the place, so that neighbours look different, but the same in every run.
    const Vector3 place = Owner().Position();
    auto seed = static_cast<uint32_t>(std::lrint(place.x * 131 + place.y * 1009 + place.z * 7919));
    for (const char letter : Owner().Name()) seed = seed * 31 + static_cast<uint8_t>(letter);
    mRandom.seed(seed * 2654435761u);
    if (playsOnAwake) Restart();
}

// With the time back at 0, the next Play begins a new cycle with a new delay.
void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    mParticles.clear();
    mTime = mDelay = mToEmit = 0;
    mPlaying = false;
    ClearMesh();
}

void ParticleSystem::Play() {
    // Begins a new cycle only if none has begun or the last one is over. In between, the time runs
    // on from where it stopped. Particles are cleared only after a finished cycle, so those
    // emitted before the first Play survive.
    if (!mPlaying && (mTime == 0 || mTime >= duration)) {
        if (mTime > 0) mParticles.clear();
        mTime = mToEmit = 0;
        mDelay = Pick(startDelay);
    }
    mPlaying = true;
}

void ParticleSystem::Restart() {
    mParticles.clear();
    mTime = 0;
    // Play would not pick a new delay while mPlaying is set.
    mPlaying = false;
    Play();
}

float ParticleSystem::Chance(float least, float most) {
    constexpr auto kSpan = static_cast<float>(std::minstd_rand::max() - std::minstd_rand::min());
    // The smallest number of the generator is not 0, so it is subtracted. Both `least` and `most`
    // can be returned.
    return least + (most - least) * (static_cast<float>(mRandom() - std::minstd_rand::min()) / kSpan);
}

// Curves of start values run over the cycle: the time is the elapsed share of the duration, or 0
// if there is no duration.
float ParticleSystem::Pick(const Range& range) { return range.At(duration > 0 ? mTime / duration : 0, Chance()); }

// Returns a place in the shape, and sets the direction in which the particle leaves it.
Vector3 ParticleSystem::PickInShape(Vector3& direction) {
    Vector3 place(0);
    direction = kForward;
    if (shape == ParticleShape::Box) {
        place = {Chance(-1, 1), Chance(-1, 1), Chance(-1, 1)};
    } else if (shape == ParticleShape::Ring) {
        const Vector2 around = CosineAndSine(glm::radians(Chance(0, 360)));
        place = direction = {around.x, 0, around.y};
    } else if (shape != ParticleShape::Point) {
        // Draws again until the place is within the radius 1, which spreads the places evenly. A
        // ball takes about 1.9 draws on average, the ratio of the cube's volume to its own.
        do place = {Chance(-1, 1), Chance(-1, 1), shape == ParticleShape::Ball ? Chance(-1, 1) : 0};
        while (glm::dot(place, place) > 1);
        // A ball sends particles outwards. In the other case, the direction leans more the farther
        // the place is from the axis: not at all in the middle, and by coneAngle at the rim.
        if (shape == ParticleShape::Ball) direction = Normalized(place);
        else direction = Normalized(Vector3(Vector2(place) * std::tan(glm::radians(coneAngle)), 1));
    }
    return place * shapeScale;
}

// Samples the curves into a table, so that BuildMesh only has to blend two neighbouring entries
// per particle. Without a curve of sizes, the factor is 1.
void ParticleSystem::TakeUpLooks() {
    for (size_t i = 0; i < mLooks.size(); ++i) {
        const float life = std::min(1.0f, static_cast<float>(i) / kLookSteps);
        mLooks[i] = {Channels(colorsOverLife.At(life)), sizeOverLife.keys.empty() ? 1 : sizeOverLife.At(life)};
    }
}

void ParticleSystem::Emit(int count, const Start& start) {
    // No more than maxParticles can live at once. The rest of the request is dropped, not
    // postponed.
    count = std::min(count, maxParticles - static_cast<int>(mParticles.size()));
    if (count <= 0) return;
    // The table is renewed only here, so changed curves take effect once all particles are gone
    // and new ones are emitted.
    if (mParticles.empty()) TakeUpLooks();
    const SceneObject& owner = Owner();
    const Quaternion rotation = start.rotation.value_or(owner.Rotation());
    const Vector3 middle = start.position.value_or(owner.Position()), scale = owner.LossyScale();
    for (int i = 0; i < count; ++i) {
        Particle& particle = mParticles.emplace_back();
        Vector3 direction;
        particle.position = PickInShape(direction);
        particle.velocity = direction * Pick(startSpeed) + startVelocity;
        // The values in `start` are in world space, so with any of these, a local system computes
        // the place and velocity in world space and converts them back.
        if (worldSpace || start.position || start.velocity || start.rotation) {
            const Vector3 position = middle + rotation * (particle.position * scale);
            const Vector3 velocity = start.velocity.value_or(rotation * particle.velocity);
            particle.position = worldSpace ? position : owner.PointToLocal(position);
            particle.velocity = worldSpace ? velocity : owner.DirectionToLocal(velocity);
        }
        particle.color = Channels(start.color.value_or(startColor) * startTints.At(Chance()));
        // A lifetime of 2 seconds gives 0.5 per second, so `life` goes from 0 to 1 whatever the
        // lifetime. The limit prevents a division by zero.
        particle.lifePerSecond = 1 / std::max(0.001f, start.lifetime ? *start.lifetime : Pick(startLifetime));
        particle.size = start.size ? *start.size : Pick(startSize);
        particle.turn = CosineAndSine(glm::radians(Pick(startAngle)));
        particle.spin = glm::radians(Pick(spin));
        // An animated particle starts with the first frame, others keep a random one. If Chance
        // returns 1, the number is one too high, and the remainder in BuildMesh turns it into 0.
        particle.frame = flipCycles > 0 ? 0 : static_cast<int>(Chance() * static_cast<float>(columns * rows));
    }
}

void ParticleSystem::EmitByTime(float seconds) {
    // The delay may end within this step; only the time after it counts for the emission.
    const float waited = std::clamp(mDelay, 0.0f, seconds);
    mDelay -= waited;
    seconds -= waited;
    const float cycle = std::max(duration, 0.001f);
    // Splits the time where a cycle ends. With a cycle of 1 second, mTime at 0.9 and a step of
    // 0.3, the first pass covers 0.1 seconds and, if the system loops, the second covers the other
    // 0.2 from the start.
    while (seconds > 0 && mPlaying) {
        const bool endsCycle = mTime + seconds >= cycle;
        // The step would be negative if the duration was cut to less than mTime.
        const float end = endsCycle ? cycle : mTime + seconds, step = std::max(0.0f, end - mTime);
        if (emission) {
            // The start of the step is included and its end is not, so a burst on the border
            // between two steps fires once. A burst at the very end of the cycle does not fire.
            for (const ParticleBurst& burst : bursts)
                if (burst.time >= mTime && burst.time < end) Emit(static_cast<int>(burst.count));
            // Fractions are carried over to the next step: at 10 particles per second and 0.016
            // seconds per step, 0.16 is added each time, and the seventh step emits the first
            // particle.
            mToEmit += rate * rateMultiplier * step;
            const float whole = std::floor(mToEmit);
            Emit(static_cast<int>(whole));
            mToEmit -= whole;
        }
        seconds = endsCycle ? seconds - step : 0;
        mTime = endsCycle && looping ? 0 : end;
        // Without looping, the end of the cycle stops the emission, but LateUpdate goes on moving
        // the particles that are left.
        mPlaying = looping || !endsCycle;
    }
}

void ParticleSystem::Move(float seconds) {
    const Vector3 push = force * seconds;
    // Strong drag in a long frame would otherwise give a negative factor and throw the particles
    // back.
    const float kept = std::max(0.0f, 1 - drag * seconds);
    for (Particle& particle : mParticles) {
        particle.life += particle.lifePerSecond * seconds;
        particle.velocity = (particle.velocity + push) * kept;
        particle.position += particle.velocity * seconds;
        if (particle.spin == 0) continue;
        // An approximation, faster than sine and cosine.
        const float tangent = particle.spin * seconds / 2, square = tangent * tangent;
        // With t for the tangent of half the angle, the cosine is (1 - t²) / (1 + t²) and the sine
        // 2t / (1 + t²). Half the angle itself stands in for t. Whatever t is, the length is 1, so
        // `turn` does not make the particle grow or shrink.
        const Vector2 by = Vector2(1 - square, 2 * tangent) / (1 + square), was = particle.turn;
        particle.turn = {was.x * by.x - was.y * by.y, was.x * by.y + was.y * by.x};
    }
    // BuildMesh relies on `life` being below 1 when it reads the entry after the current one in
    // mLooks.
    std::erase_if(mParticles, [](const Particle& particle) { return particle.life >= 1; });
}

void ParticleSystem::LateUpdate() {
    const float seconds = Frame::Instance().deltaTime;
    // Moves before emitting, so that new particles are first drawn where they were born.
    Move(seconds);
    if (mPlaying) EmitByTime(seconds);
    mParticles.empty() ? ClearMesh() : BuildMesh();
}

void ParticleSystem::BuildMesh() {
    const Quaternion eye = Eye().Rotation();
    const bool isFlat = facing == ParticleFacing::Flat;
    const Vector3 right = isFlat ? kRight : eye * kRight, up = isFlat ? kForward : eye * kUp;
    const Vector3 forward = eye * kForward, away = isFlat ? -kUp : forward;
    const Matrix toWorld = Owner().LocalToWorld();
    const glm::mat3 stretching = glm::mat3(worldSpace ? kNoRotation : Owner().Rotation()) * stretch;
    const int perRow = std::max(columns, 1), frames = perRow * std::max(rows, 1);
    // The size of a frame in texture coordinates: 4 columns and 2 rows give (0.25, 0.5).
    const Vector2 cell = 1.0f / Vector2(perRow, frames / perRow);

    mMesh->vertices.resize(mParticles.size() * 4);
    mDepths.resize(mParticles.size());
    MeshVertex* vertex = mMesh->vertices.data();
    float* depth = mDepths.data();
    Bounds bounds;
    for (const Particle& particle : mParticles) {
        const Vector3 place = worldSpace ? particle.position : Vector3(toWorld * Vector4(particle.position, 1));
        const float moment = particle.life * kLookSteps,
                    between = moment - static_cast<float>(static_cast<int>(moment));
        // A moment of 7.25 takes entry 7 and blends in a quarter of entry 8.
        const Look *from = &mLooks[static_cast<int>(moment)], *to = from + 1;
        const float half = particle.size / 2 * (from->size + (to->size - from->size) * between);
        // Adding 0.5 makes the casts below round to the nearest number instead of down.
        const Vector4 bytes =
            glm::clamp(particle.color * (from->color + (to->color - from->color) * between), 0.0f, 1.0f) * 255.0f +
            0.5f;
        const Pixel color(static_cast<uint8_t>(bytes.x), static_cast<uint8_t>(bytes.y), static_cast<uint8_t>(bytes.z),
                          static_cast<uint8_t>(bytes.w));

        const Vector2 turn = particle.turn * half;
        // `turn` holds the cosine and sine times half the size, so this rotates the two half edges
        // of the quad within its plane.
        Vector3 across = right * turn.x + up * turn.y, along = up * turn.x - right * turn.y;
        if (stretch > 0) {
            // Lays the quad along the movement. Its length is the stretched velocity plus the size
            // of the particle, and its width stays the size.
            const Vector3 way = stretching * particle.velocity;
            along = way / 2.0f + Normalized(way) * half;
            across = Normalized(glm::cross(way, away)) * half;
        }
        Vector2 uv(0);
        if (frames > 1) {
            const int frame =
                (particle.frame + static_cast<int>(particle.life * flipCycles * static_cast<float>(frames))) % frames;
            uv = Vector2(frame % perRow, frame / perRow) * cell;
        }
        const auto corner = [&](const Vector3& position, float u, float v) {
            vertex->position = position;
            vertex->uv = {u, v};
            vertex++->color = color;
        };
        corner(place - across + along, uv.x, uv.y);
        corner(place + across + along, uv.x + cell.x, uv.y);
        corner(place + across - along, uv.x + cell.x, uv.y + cell.y);
        corner(place - across - along, uv.x, uv.y + cell.y);
        // The larger of a number and its negative is its absolute value, so no corner lies farther
        // from the place than this on any axis.
        const Vector3 reach = glm::max(across, -across) + glm::max(along, -along);
        bounds = {glm::min(bounds.least, place - reach), glm::max(bounds.most, place + reach)};
        *depth++ = glm::dot(place, forward);
    }
    OrderFromBackToFront();
    MeshChanged(bounds);
}

// Sorts particles into thin slices of depth, much faster than a full sort. Within a slice, younger particles are in
// front.
void ParticleSystem::OrderFromBackToFront() {
    // Needs at least one particle, which LateUpdate ensures by calling BuildMesh only then.
    float nearest = mDepths[0], farthest = nearest;
    for (const float depth : mDepths) nearest = std::min(nearest, depth), farthest = std::max(farthest, depth);
    const auto last = static_cast<float>(mDepths.size() + 64);
    const float perUnit = last / std::max(farthest - nearest, 0.001f);
    const auto sliceOf = [&](float depth) {
        // The farthest particle falls into slice 0 and is drawn first. The limit keeps rounding
        // from leading past the last slice.
        return static_cast<uint32_t>(std::min(last, (farthest - depth) * perUnit));
    };
    mSlices.assign(static_cast<size_t>(last) + 1, 0);
    for (const float depth : mDepths) ++mSlices[sliceOf(depth)];
    // Turns the counts into the position where each slice starts: 2, 0, 3 become 0, 2, 2.
    std::exclusive_scan(mSlices.begin(), mSlices.end(), mSlices.begin(), 0u);

    mMesh->indices.resize(mDepths.size() * 6);
    for (uint32_t i = 0; i < mDepths.size(); ++i) {
        // Takes the next free position of the slice and moves it on by one. Each position stands
        // for six indices, so position 3 begins at index 18.
        uint32_t* index = &mMesh->indices[size_t{mSlices[sliceOf(mDepths[i])]++} * 6];
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) *index++ = i * 4 + corner;
    }
}

GATHERED(TextTypes& types) { types.AddComponent<ParticleSystem>("ParticleSystem"); }
