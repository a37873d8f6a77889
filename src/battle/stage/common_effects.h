// Effects that all ships share, for example for heals and buffs.
#pragma once

#include "battle/presentation/battle_loader.h"
#include "battle/presentation/shared_emitters.h"
#include "battle/rules/ship_view.h"

class BattleSceneStage;
struct CommonEffectConfig;

class CommonEffectManager : public Tracked {
public:
    static constexpr const char* BATTLE_COMMON_EFFECT_CONFIG = "BattleCommonEffectConfig";

    explicit CommonEffectManager(BattleSceneStage& stage) : mStage(stage) {}
    void InitializeBattleEffect();  // loads the effects; if their asset is missing, none are shown
    void ReleaseBattleEffect() {}   // does nothing, because the pool and the stage release the effects

    // The caller may despawn the effect. Returns null if there is no such effect.
    SceneObject* SpawnBattleCommonEffect(SceneObject* parent, CommonEffectType effectType);
    void SpawnBattleBuffEffect(const ShipObject* targetShip, const BattleBuff& buff);
    void DespawnEffect(SceneObject* effectTrans);

    void SpawnHitOnShieldEffect(const ShipObject& targetShip);
    void SpawnHitOnBlockDamageEffect(const ShipObject& targetShip);

private:
    std::string PathOf(CommonEffectType effectType) const;
    SceneObject* SpawnOn(SceneObject* parent, const std::string& path);

    BattleSceneStage& mStage;
    const CommonEffectConfig* mCommonBattleEffectConfig = nullptr;  // owned by the stage's loader
    Ref<ParticleEffectsEmitter> mHitOnShieldEffectEmitter, mHitOnBlockDamageEffectEmitter;
};
