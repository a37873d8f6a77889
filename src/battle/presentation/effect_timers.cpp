/*
 * Runs the timers of effects on the game clock. Enabling stores absolute due times, and LateUpdate
 * compares them with the current time; a time is cleared as it fires, so it acts once per
 * enabling. Despawning returns the object to its pool first and then tells the listeners.
 */
#include "battle/presentation/effect_timers.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "battle/presentation/game_pool_manager.h"
#include "engine/motion/clip_player.h"
#include "engine/render/particle_system.h"
#include "engine/scene/prefab.h"

bool DespawnTimed::TakeIfDue(std::optional<double>& time) {
    if (!time || *time > Clock::Instance().game.Now()) return false;
    time.reset();
    return true;
}

void DespawnTimed::OnEnable() {
    if (!mPoolManager) mPoolManager = GamePoolManager::Instance();
    mDespawnAt = Clock::Instance().game.Now() + DespawnTime;
}

void DespawnTimed::LateUpdate() {
    if (TakeIfDue(mDespawnAt)) Despawn();
}

void DespawnTimed::Despawn() {
    if (mPoolManager) mPoolManager->Despawn(&Owner(), SpawnPoolType::Default, true);
    OnDespawnListener.Raise();
    // A pooled object is used again, and listeners left from its previous use would be called for
    // the next one too.
    OnDespawnListener.Clear();
}

void DetachAndDespawnTimed::OnEnable() {
    DespawnTimed::OnEnable();
    mDetachAt = Clock::Instance().game.Now() + DetachTime;
}

void DetachAndDespawnTimed::LateUpdate() {
    // Detaching comes first, so if both times fall due in one frame, the object leaves its parent
    // before it returns to the pool.
    if (TakeIfDue(mDetachAt)) Detach();
    DespawnTimed::LateUpdate();
}

void DetachAndDespawnTimed::Detach() {
    if (mPoolManager) mPoolManager->Detach(&Owner(), SpawnPoolType::Default);
}

void DelayPlay::Start() { PlayLater(); }

Task<> DelayPlay::PlayLater() {
    co_await Seconds(DelayTime);
    if (auto* player = Owner().GetComponent<ClipPlayer>()) player->Play();
}

void DestroyParticleOnPlay::Awake() {
    if (auto* particles = Owner().GetComponent<ParticleSystem>()) {
        particles->SetEnabled(false);  // hides the particles for the rest of this frame, until they are destroyed
        Owner().DestroyComponent(*particles);
    }
    Owner().DestroyComponent(*this);
}

GATHERED(TextTypes& types) {
    types.AddComponent<DelayPlay>("DelayPlay");
    types.AddComponent<DespawnTimed>("DespawnTimed");
    types.AddComponent<DestroyParticleOnPlay>("DestroyParticleOnPlay");
    types.AddComponent<DetachAndDespawnTimed>("DetachAndDespawnTimed");
}
