/*
 * Passes the events of a ship's life on to its funnel smoke, its trails and its fire and flooding
 * effects. One of the two initialisers has to run first, as both record the ship that the death
 * effect is attached to. Dispose forgets that ship again.
 */
#include "battle/ships/ship_effects.h"

#include "battle/presentation/game_pool_manager.h"
#include "framework/assets/asset_paths.h"

void ShipEffectConfig::Initialize(SceneObject& shipTrans, SceneObject* shipModelTrans, bool skipWave,
                                  const std::string& specialHeadTrail) {
    mShipTrans = &shipTrans;
    FunnelSmokeConfig.Initialize();
    // Skipping the waves leaves both trails without set-up, yet later calls such as Play still
    // reach them.
    if (!skipWave) InitializeTrails(specialHeadTrail);
    OnShipFireEffects.Initialize(shipModelTrans);
    OnShipFloodingEffects.Initialize(shipModelTrans);
}

void ShipEffectConfig::InitializeTempForLobby(AssetLoadKit& loader, SceneObject& shipTrans, bool skipWave,
                                              const std::string& specialHeadTrail) {
    mShipTrans = &shipTrans;
    FunnelSmokeConfig.InitializeTempEmitterForLobby(loader);
    if (!skipWave) InitializeTrails(specialHeadTrail);
}

void ShipEffectConfig::InitializeTrails(const std::string& specialHeadTrail) {
    ShipTrailWaveConfig.Initialize("");
    ShipHeadTrailConfig.Initialize(specialHeadTrail);
}

void ShipEffectConfig::Play() {
    FunnelSmokeConfig.Play();
    ShipTrailWaveConfig.Play();
    ShipHeadTrailConfig.Play();
}

void ShipEffectConfig::Dispose() {
    // Without a ship, SpawnEffectOnShipDie does nothing, so no death effect can appear after this.
    mShipTrans = nullptr;
    FunnelSmokeConfig.Dispose();
    ShipTrailWaveConfig.Dispose();
    ShipHeadTrailConfig.Dispose();
}

void ShipEffectConfig::OnShipMoveSpeedChanged(float speedRate01) {
    FunnelSmokeConfig.OnShipMoveSpeedChanged(speedRate01);
    ShipTrailWaveConfig.OnShipMoveSpeedChanged(speedRate01);
    ShipHeadTrailConfig.OnShipMoveSpeedChanged(speedRate01);
}

void ShipEffectConfig::OnShipDie() {
    SpawnEffectOnShipDie();
    FunnelSmokeConfig.OnShipDie();
    ShipTrailWaveConfig.OnShipDie();
    ShipHeadTrailConfig.OnShipDie();
    // Fires and flooding end with the ship, and OnShipRevive doesn't bring them back.
    OnShipFireEffects.ClearAll();
    OnShipFloodingEffects.ClearAll();
}

void ShipEffectConfig::OnShipRevive() {
    FunnelSmokeConfig.OnShipRevive();
    ShipTrailWaveConfig.OnShipRevive();
    ShipHeadTrailConfig.OnShipRevive();
}

void ShipEffectConfig::SpawnEffectOnShipDie() {
    GamePoolManager* pools = GamePoolManager::Instance();
    if (DeathEffectPath.empty() || !pools || !mShipTrans) return;
    // The effect becomes a child of the ship. Its rotation is then reset in local space, so that
    // it follows the ship's heading instead of the world's axes.
    if (SceneObject* effect = pools->Spawn(GetPathWithoutExt(DeathEffectPath), mShipTrans->Position(), kNoRotation,
                                           mShipTrans, SpawnPoolType::Default))
        effect->SetLocalRotation(kNoRotation);
}
