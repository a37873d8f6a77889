// Creates effects from pools of reusable objects. Paths have no extension. If an effect does not exist, nothing is
// shown.
#pragma once

#include "battle/presentation/game_pool_manager.h"

class ParticleSystem;

namespace PooledEffects {

SceneObject* Spawn(const std::string& path, const Vector3& position, const Quaternion& rotation = kNoRotation,
                   SceneObject* parent = nullptr);
void SpawnAsync(const std::string& path, const Vector3& position, const Quaternion& rotation = kNoRotation);
void Despawn(SceneObject* effect, float afterSeconds = 0);

// Returns null if there is no such template, or if it lacks the controller.
template <class Controller>
Controller* SpawnWith(const std::string& path, const SceneObject& at) {
    SceneObject* const object = Spawn(path, at.Position(), at.Rotation());
    Controller* const controller = object ? object->GetComponent<Controller>() : nullptr;
    if (!controller) Despawn(object);
    return controller;
}

}  // namespace PooledEffects

using ParticleSystems = std::vector<Ref<ParticleSystem>>;
ParticleSystems ParticlesBelow(const SceneObject* object);
void SetEmission(const ParticleSystems& systems, bool isOn);

inline void SetShown(SceneObject* orNone, bool isShown) {
    if (orNone) orNone->SetActive(isShown);
}

inline Vector3 Flattened(const Vector3& vector) { return {vector.x, 0, vector.z}; }
inline Vector3 AtHeight(const Vector3& place, float height) { return {place.x, height, place.z}; }

float ExtraShotSpeed();

class EffectSound : public Component {
public:
    std::string Sound;
    bool IsHitOnHull = false;  // if true, the sound isn't played at a point covered by an energy shield
    FIELDS(Sound, IsHitOnHull)

    void OnEnable() override;
};
