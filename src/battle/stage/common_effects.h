// Effects that any ship may show: a healing, a revival, a change of her action bar, a buff, sparks on her shield.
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
    void InitializeBattleEffect();  // without its asset, none is shown
    void ReleaseBattleEffect() {}   // all go with the pool and the stage

    // From the pool; the caller may give it back. Null when there is none.
    SceneObject* SpawnBattleCommonEffect(SceneObject* parent, CommonEffectType effectType);
    void SpawnBattleBuffEffect(const ShipObject* targetShip, const BattleBuff& buff);
    void DespawnEffect(SceneObject* effectTrans);

    void SpawnHitOnShieldEffect(const ShipObject& targetShip);
    void SpawnHitOnBlockDamageEffect(const ShipObject& targetShip);

private:
    std::string PathOf(CommonEffectType effectType) const;
    SceneObject* SpawnOn(SceneObject* parent, const std::string& path);

    BattleSceneStage& mStage;
    const CommonEffectConfig* mCommonBattleEffectConfig = nullptr;  // the stage's loader holds it
    Ref<ParticleEffectsEmitter> mHitOnShieldEffectEmitter, mHitOnBlockDamageEffectEmitter;
};
