// Effects that depend on a ship's speed (from 0 to 1): smoke from its funnels, the bow wave, its wake.
#pragma once

#include "battle/presentation/particle_loops.h"

class IEffectAffectByShipSpeed {
public:
    virtual void OnShipMoveSpeedChanged(float speedRate01) = 0;
    virtual void OnShipDie() = 0;

protected:
    // Protected and not virtual, so an effect can't be deleted through a pointer to this
    // interface; its owner destroys it by its real type.
    ~IEffectAffectByShipSpeed() = default;
};

// Emits more particles at higher speed.
class SpeedDrivenEmitters : public Tracked, public IEffectAffectByShipSpeed {
public:
    Vector2 EmitRateMinMax{0, 10};  // particles per second; x: at rest, y: at full speed

    void Dispose();
    void Play();
    void Stop();
    void Pause();
    void Resume();
    void Update(float deltaTime);
    float GetCurrentEmitRate() const;

    void OnShipMoveSpeedChanged(float speedRate01) override;
    void OnShipDie() override { Pause(); }
    void OnShipRevive() { Resume(); }

protected:
    std::vector<ParticleLoopEmitter> mEmitters;

private:
    // A share of full speed as last reported, not particles per second; GetCurrentEmitRate clamps
    // and converts it. It starts at 1, so Play before the first speed report emits at the full
    // rate.
    float mCurrentEmitRate = 1;
    // While false, Update does nothing. Play leaves it false if there are no emitters.
    bool mIsPlaying = false;
};

struct FunnelSmokeConfig : SpeedDrivenEmitters {
    // The upper limit of 20 holds until a loaded emitter reports its own maximum. The limits are
    // not among the FIELDS.
    FunnelSmokeConfig() { EmitRateMinMax = {0, 20}; }

    std::string FunnelSmokePrefabPath;
    // Each point gets one emitter with the same index.
    std::vector<Ref<SceneObject>> FunnelPoints;
    FIELDS(FunnelSmokePrefabPath, FunnelPoints)

    void Initialize() { MakeEmitters(nullptr); }
    // Same as Initialize, except that the emitters load through the caller's loader.
    void InitializeTempEmitterForLobby(AssetLoadKit& loader) { MakeEmitters(&loader); }

private:
    void MakeEmitters(AssetLoadKit* ownLoader);
};

struct ShipEffectAssetsConfig {
    std::string HeadTrailPrefabPath;
    Ref<SceneObject> HeadTrailPosition;
    FIELDS(HeadTrailPrefabPath, HeadTrailPosition)

    std::vector<ParticleSystem*> LoadPrefab(const std::string& specialHeadTrail) const;
};

struct ShipHeadTrailConfig : IEffectAffectByShipSpeed {
    std::vector<ShipEffectAssetsConfig> HeadTrailList;
    FIELDS(HeadTrailList)

    void Initialize(const std::string& specialHeadTrail);  // if not empty, specialHeadTrail replaces all trails
    void Dispose() { mTrails.clear(); }
    void Play() { SetEmission(true); }
    void Stop() { SetEmission(false); }
    // Pausing only turns emission off, so there is no separate paused state and Resume is the same
    // as Play.
    void Pause() { Stop(); }
    void Resume() { Play(); }

    void OnShipMoveSpeedChanged(float speedRate01) override;
    void OnShipDie() override { Pause(); }
    void OnShipRevive() { Resume(); }

private:
    struct Trail {
        Ref<ParticleSystem> system;
        // The rate read right after the trail was created, before any scaling by speed; it is the
        // rate at full speed.
        float fullRate;
    };
    void SetEmission(bool isOn);

    std::vector<Trail> mTrails;
};

class ShipParticleWakesController : public Component {};
class ShipWakesController : public Component {};
