#include "engine/render/particle_system.h"

#include <algorithm>

#include "engine/frame.h"
#include "engine/render/camera.h"

void Range::ReadText(const TextValue& text, const FieldReader& reader) {
    if (text.kind == TextValue::Number) {
        least = most = static_cast<float>(text.number);
    } else {
        const auto numbers = reader.Numbers(text, 2, 2);
        least = numbers[0];
        most = numbers[1];
    }
}

const Matrix& ParticleSystem::DrawnPlace() const {
    static const Matrix kWorld(1);
    return kWorld;
}

void ParticleSystem::Awake() {
    castsShadows = false;
    mMesh = std::make_shared<Mesh>();
    // Neighbours look different, but the same in every run.
    const Vector3 place = Owner().Position();
    mRandom.seed(static_cast<unsigned>(static_cast<int>(place.x * 131 + place.y * 1009 + place.z * 7919)));
    if (materials.empty()) {
        static const auto kShared = [] {
            auto material = std::make_shared<Material>();
            material->shader = "Particle";
            return material;
        }();
        materials = {kShared};
    }
    if (playsOnAwake) Restart();
}

void ParticleSystem::Play() {
    if (!looping && mTime >= duration) Restart();
    mPlaying = true;
}

void ParticleSystem::Restart() {
    mParticles.clear();
    mTime = mToEmit = 0;
    mDelay = Pick(startDelay);
    mPlaying = true;
}

float ParticleSystem::Pick(const Range& range) {
    const auto share = static_cast<float>(mRandom() - std::minstd_rand::min()) /
                       static_cast<float>(std::minstd_rand::max() - std::minstd_rand::min());
    return range.least + (range.most - range.least) * share;
}

// The place in the shape, and the way out of it.
Vector3 ParticleSystem::PickInShape(Vector3& direction) {
    const Range both{-1, 1};
    Vector3 place(0);
    direction = kForward;
    if (shape == ParticleShape::Box) {
        place = {Pick(both), Pick(both), Pick(both)};
    } else if (shape != ParticleShape::Point) {
        do place = {Pick(both), Pick(both), shape == ParticleShape::Ball ? Pick(both) : 0};
        while (glm::dot(place, place) > 1);
        if (shape == ParticleShape::Ball) direction = Normalized(place);
        else direction = Normalized(Vector3(Vector2(place) * std::tan(glm::radians(coneAngle)), 1));
    }
    return place * shapeScale;
}

void ParticleSystem::Emit(int count, const Start& start) {
    const SceneObject& owner = Owner();
    for (int i = 0; i < count && static_cast<int>(mParticles.size()) < maxParticles; ++i) {
        Vector3 direction;
        const Vector3 inShape = PickInShape(direction);
        Particle particle{};
        // Kept in the world, or below the object.
        particle.position = worldSpace || start.position ? owner.PointToWorld(inShape) : inShape;
        if (start.position) particle.position += *start.position - owner.Position();
        const Vector3 velocity = direction * Pick(startSpeed) + startVelocity;
        particle.velocity = worldSpace ? owner.DirectionToWorld(velocity) : velocity;
        if (start.velocity) particle.velocity = worldSpace ? *start.velocity : owner.DirectionToLocal(*start.velocity);
        if (!worldSpace && start.position) particle.position = owner.PointToLocal(particle.position);
        particle.color = start.color.value_or(startColor);
        particle.lifetime = std::max(0.001f, start.lifetime ? *start.lifetime : Pick(startLifetime));
        particle.size = start.size ? *start.size : Pick(startSize);
        particle.angle = Pick({0, 6.2831853f});
        mParticles.push_back(particle);
    }
}

void ParticleSystem::EmitByTime(float seconds) {
    if (mDelay > 0) {
        mDelay -= seconds;
        return;
    }
    const float before = mTime;
    mTime += seconds;
    if (emission) {
        for (const ParticleBurst& burst : bursts)
            if (burst.time >= before && burst.time < mTime) Emit(burst.count);
        mToEmit += rate * rateMultiplier * seconds;
        const float whole = std::floor(mToEmit);
        Emit(static_cast<int>(whole));
        mToEmit -= whole;
    }
    if (mTime < duration) return;
    if (looping) mTime = std::fmod(mTime, std::max(duration, 0.001f));
    else mPlaying = false;
}

void ParticleSystem::Move(float seconds) {
    for (Particle& particle : mParticles) {
        particle.age += seconds;
        particle.velocity += force * seconds;
        particle.velocity *= std::max(0.0f, 1 - drag * seconds);
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(mParticles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void ParticleSystem::LateUpdate() {
    const float seconds = Frame::Instance().deltaTime;
    Move(seconds);
    if (mPlaying) EmitByTime(seconds);
    if (!mParticles.empty() || !mMesh->indices.empty()) BuildMesh();
}

void ParticleSystem::BuildMesh() {
    const Camera* camera = Camera::Main();
    const SceneObject* eye = seenFrom ? static_cast<SceneObject*>(seenFrom) : camera ? &camera->Owner() : &Owner();
    const Vector3 right = eye->Right(), up = eye->Up(), forward = eye->Forward();
    struct Drawn {
        const Particle* particle;
        Vector3 place;
        float depth;
    };
    std::vector<Drawn> drawn;
    for (const Particle& particle : mParticles) {
        const Vector3 place = worldSpace ? particle.position : Owner().PointToWorld(particle.position);
        drawn.push_back({&particle, place, glm::dot(place, forward)});
    }
    std::sort(drawn.begin(), drawn.end(), [](const Drawn& a, const Drawn& b) { return a.depth > b.depth; });

    mMesh->vertices.clear();
    mMesh->indices.clear();
    for (const auto& [particle, place, depth] : drawn) {
        const float life = particle->age / particle->lifetime;
        const float half = particle->size / 2 * (sizeOverLife.keys.empty() ? 1 : sizeOverLife.At(life));
        Vector3 across = (right * std::cos(particle->angle) + up * std::sin(particle->angle)) * half;
        Vector3 along = (up * std::cos(particle->angle) - right * std::sin(particle->angle)) * half;
        if (stretch > 0) {
            const Vector3 way =
                (worldSpace ? particle->velocity : Owner().DirectionToWorld(particle->velocity)) * stretch;
            along = way / 2.0f + Normalized(way) * half;
            across = Normalized(glm::cross(way, forward)) * half;
        }
        Color color = particle->color;
        if (!colorsOverLife.empty()) {
            const float position = life * static_cast<float>(colorsOverLife.size() - 1);
            const auto index = static_cast<size_t>(position);
            const Color &from = colorsOverLife[index],
                        &to = colorsOverLife[std::min(index + 1, colorsOverLife.size() - 1)];
            const auto mixed = [&](float a, float b) { return a + (b - a) * (position - static_cast<float>(index)); };
            color = color * Color{mixed(from.r, to.r), mixed(from.g, to.g), mixed(from.b, to.b), mixed(from.a, to.a)};
        }
        const auto first = static_cast<uint32_t>(mMesh->vertices.size());
        const Vector3 corners[] = {place - across + along, place + across + along, place + across - along,
                                   place - across - along};
        const Vector2 uvs[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        for (int i = 0; i < 4; ++i) mMesh->vertices.push_back({corners[i], -forward, uvs[i], Pixel(color)});
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mMesh->indices.push_back(first + corner);
    }
    mMesh->submeshes.clear();
    mMesh->Update();
}
