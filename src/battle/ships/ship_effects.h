/*
 * Groups the visual effects of one ship so that its owner can start, update and end them together.
 * Call Initialize for battle or InitializeTempForLobby for the lobby, then Play, and Dispose at
 * the end. Speed changes, death and revival are passed on in between.
 */
#pragma once

#include "battle/ships/on_ship_effects.h"
#include "battle/ships/ship_trails.h"

struct ShipEffectConfig : IEffectAffectByShipSpeed {
    std::string DeathEffectPath;
    ::FunnelSmokeConfig FunnelSmokeConfig;
    ::ShipHeadTrailConfig ShipHeadTrailConfig, ShipTrailWaveConfig;  // trails at the bow and at the stern
    OnShipFireEffectGroup OnShipFireEffects;
    OnShipFloodingEffectGroup OnShipFloodingEffects;
    FIELDS(DeathEffectPath, FunnelSmokeConfig, ShipHeadTrailConfig, ShipTrailWaveConfig, OnShipFireEffects,
           OnShipFloodingEffects)

    void Initialize(SceneObject& shipTrans, SceneObject* shipModelTrans, bool skipWave,
                    const std::string& specialHeadTrail);
    // Leaves out the fire and flooding effects, which only Initialize sets up.
    void InitializeTempForLobby(AssetLoadKit& loader, SceneObject& shipTrans, bool skipWave,
                                const std::string& specialHeadTrail);
    void Play();
    // The funnel smoke is the only part that is given the time of each frame.
    void Update(float deltaTime) { FunnelSmokeConfig.Update(deltaTime); }
    void Dispose();

    void OnShipMoveSpeedChanged(float speedRate01) override;
    void OnShipDie() override;
    void OnShipRevive();

    void AddShipOnFireEffect() { OnShipFireEffects.EnableRandomEffect(); }
    void RemoveShipOnFireEffect() { OnShipFireEffects.DisableRandomEffect(); }
    void AddShipFloodingEffect() { OnShipFloodingEffects.EnableMoreEffect(); }
    void RemoveShipFloodingEffect() { OnShipFloodingEffects.DisableLatestEffect(); }

private:
    void InitializeTrails(const std::string& specialHeadTrail);
    void SpawnEffectOnShipDie();

    // Set by both initialisers and cleared by Dispose. The death effect needs it for its position
    // and parent.
    Ref<SceneObject> mShipTrans;
};
