// Components for effect templates: return effects to their pool, delay their start or remove their particles.
#pragma once

#include "base/event.h"
#include "base/task.h"
#include "engine/scene/scene_object.h"

class GamePoolManager;

class DespawnTimed : public Component {
public:
    float DespawnTime = 1;  // seconds of game time after enabling
    FIELDS(DespawnTime)

    Event<> OnDespawnListener;  // cleared after each despawn

    void Despawn();

    void OnEnable() override;
    void OnDisable() override { mDespawnAt.reset(); }
    void LateUpdate() override;

protected:
    static bool TakeIfDue(std::optional<double>& time);

    Ref<GamePoolManager> mPoolManager;

private:
    std::optional<double> mDespawnAt;  // game time of the despawn, in seconds
};

// Also detaches the object from its parent after DetachTime.
class DetachAndDespawnTimed : public DespawnTimed {
public:
    float DetachTime = 0;
    FIELDS_AND_BASE(DespawnTimed, DetachTime)

    void Detach();

    void OnEnable() override;
    void LateUpdate() override;

private:
    std::optional<double> mDetachAt;
};

// Plays the default clip of the object's ClipPlayer after DelayTime seconds.
class DelayPlay : public Component {
public:
    float DelayTime = 1;
    FIELDS(DelayTime)

    void Start() override;

private:
    Task<> PlayLater();
};

// Removes the particle system from its object.
class DestroyParticleOnPlay : public Component {
public:
    void Awake() override;
};
