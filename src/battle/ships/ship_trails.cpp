/*
 * Scales particle effects with the speed of a ship. Funnel smoke uses one looping emitter for each
 * funnel point and sets its rate between a minimum and a maximum; head trails are prefab instances
 * whose particle systems are scaled from the rate they had when created. Both must be initialized
 * before speed changes have an effect, because until then their lists are empty. Zero speed pauses
 * the smoke, while the trails stop emitting at or below 0.001.
 */
#include "battle/ships/ship_trails.h"

#include <algorithm>

#include "base/gathered.h"
#include "battle/presentation/game_pool_manager.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_paths.h"

void SpeedDrivenEmitters::Dispose() {
    for (auto& emitter : mEmitters) emitter.Dispose();
    mEmitters.clear();
}

// Interpolates between the two limits with the speed share clamped to 0 to 1. With limits 0 and
// 20, a share of 0.5 gives 10 and a share of 1.5 gives 20.
float SpeedDrivenEmitters::GetCurrentEmitRate() const {
    return EmitRateMinMax.x + (EmitRateMinMax.y - EmitRateMinMax.x) * std::clamp(mCurrentEmitRate, 0.0f, 1.0f);
}

void SpeedDrivenEmitters::Play() {
    mIsPlaying = !mEmitters.empty();
    for (auto& emitter : mEmitters) emitter.Play(GetCurrentEmitRate(), nullptr);
}

void SpeedDrivenEmitters::Stop() {
    mIsPlaying = false;
    for (auto& emitter : mEmitters) emitter.Stop();
}

void SpeedDrivenEmitters::Pause() {
    // The exchange makes a second Pause, or a Pause after Stop, do nothing.
    if (!std::exchange(mIsPlaying, false)) return;
    for (auto& emitter : mEmitters) emitter.Pause();
}

void SpeedDrivenEmitters::Resume() {
    if (std::exchange(mIsPlaying, true)) return;
    for (auto& emitter : mEmitters) emitter.Resume();
}

void SpeedDrivenEmitters::Update(float deltaTime) {
    if (!mIsPlaying) return;
    for (auto& emitter : mEmitters) emitter.Update(deltaTime);
}

void SpeedDrivenEmitters::OnShipMoveSpeedChanged(float speedRate01) {
    mCurrentEmitRate = speedRate01;
    for (auto& emitter : mEmitters) {
        emitter.SetEmitRate(GetCurrentEmitRate());
        // Pauses the emitters themselves but leaves mIsPlaying as it is, so Update still reaches
        // them while the ship is at rest.
        if (speedRate01 != 0) emitter.Resume();
        else emitter.Pause();
    }
}

void FunnelSmokeConfig::MakeEmitters(AssetLoadKit* ownLoader) {
    if (FunnelSmokePrefabPath.empty()) return;
    const std::string path = GetPathWithoutExt(FunnelSmokePrefabPath);
    Dispose();
    // The list gets its final size before the loop, because the load callbacks keep the index and
    // the address of an element, and later growth could move the elements.
    mEmitters.resize(FunnelPoints.size());
    for (size_t i = 0; i < mEmitters.size(); ++i) {
        const auto onLoaded = Guard(&mEmitters[i], [this, i] {
            // The prefab's own maximum replaces the default upper limit if it is above 0.001. All
            // funnels share this limit, so the callback that runs last decides it.
            if (mEmitters[i].MaxEmitRate() > 0.001f) EmitRateMinMax.y = mEmitters[i].MaxEmitRate();
        });
        if (ownLoader) mEmitters[i].InitializeTempEmitter(*ownLoader, path, FunnelPoints[i], onLoaded);
        else mEmitters[i].InitializeGlobalEmitter(path, FunnelPoints[i], onLoaded);
    }
}

std::vector<ParticleSystem*> ShipEffectAssetsConfig::LoadPrefab(const std::string& specialHeadTrail) const {
    const std::string& path = specialHeadTrail.empty() ? HeadTrailPrefabPath : specialHeadTrail;
    if (path.empty() || !HeadTrailPosition || !GamePoolManager::Instance()) return {};
    AssetLoadKit kit;
    const Prefab* prefab = kit.Load<Prefab>(GetPathWithoutExt(path) + ".prefab");
    if (!prefab) return {};
    SceneObject& trail = SceneObject::Instantiate(*prefab->root, HeadTrailPosition);
    ResetTrans(trail);
    // Inactive systems are included, so their rate and emission are controlled as well.
    return trail.GetComponentsInChildren<ParticleSystem>(Inactive::Include);
}

void ShipHeadTrailConfig::Initialize(const std::string& specialHeadTrail) {
    mTrails.clear();
    // All positions are emptied before any trail is created. In a single loop, two entries with
    // the same position would delete each other's new trails.
    for (const auto& asset : HeadTrailList)
        if (asset.HeadTrailPosition) DeleteChildren(*asset.HeadTrailPosition);  // removes the trails of a previous call
    for (const auto& asset : HeadTrailList)
        for (ParticleSystem* system : asset.LoadPrefab(specialHeadTrail)) mTrails.push_back({system, system->rate});
    Stop();
}

void ShipHeadTrailConfig::SetEmission(bool isOn) {
    for (const Trail& trail : mTrails)
        if (trail.system) trail.system->emission = isOn;
}

void ShipHeadTrailConfig::OnShipMoveSpeedChanged(float speedRate01) {
    const bool isUnderWay = speedRate01 > 0.001f;
    SetEmission(isUnderWay);
    // Scales from the stored full rate and not from the current one, so repeated calls don't add
    // up. A full rate of 40 gives 20 at speed 0.5 and stays 40 at 1.3.
    for (const Trail& trail : mTrails)
        if (trail.system && isUnderWay) trail.system->rate = trail.fullRate * std::min(speedRate01, 1.0f);
}

GATHERED(TextTypes& types) {
    types.AddComponent<ShipParticleWakesController>("ShipParticleWakesController");
    types.AddComponent<ShipWakesController>("ShipWakesController");
}
