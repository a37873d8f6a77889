// What effect templates carry to go back to their pool in time, to start late, or to lose their particles.
#pragma once

#include "base/event.h"
#include "base/task.h"
#include "engine/scene/scene_object.h"

class GamePoolManager;

class DespawnTimed : public Component {
public:
    float DespawnTime = 1;  // seconds of game time after it was switched on
    FIELDS(DespawnTime)

    Event<> OnDespawnListener;  // emptied after each despawn

    void Despawn();

    void OnEnable() override;
    void OnDisable() override { mDespawnAt.reset(); }
    void LateUpdate() override;

protected:
    static bool TakeIfDue(std::optional<double>& time);

    Ref<GamePoolManager> mPoolManager;

private:
    std::optional<double> mDespawnAt;  // on the game's clock, whose own delayed calls would allocate
};

// Before that, it stops following its parent.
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

// Plays the default clip of its object's ClipPlayer.
class DelayPlay : public Component {
public:
    float DelayTime = 1;
    FIELDS(DelayTime)

    void Start() override;

private:
    Task<> PlayLater();
};

// Takes the particle system off its object, and then itself.
class DestroyParticleOnPlay : public Component {
public:
    void Awake() override;
};
