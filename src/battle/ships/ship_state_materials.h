// States that show in a ship's materials: invisible, eaten by acid, a ghost, picked out.
#pragma once

#include "battle/rules/ship_view.h"
#include "battle/ships/ship_paint.h"
#include "engine/tween.h"

class AssetLoadKit;
class ShipConfig;

struct ShipStateMaterialConfig {
    ShipStateEffectType EffectType = ShipStateEffectType::None;
    MaterialPtr ShipMaterial;  // its shader knows _Fade
    FIELDS(EffectType, ShipMaterial)
};

struct ShipStateMaterialConfigAsset : DataAsset {
    std::vector<ShipStateMaterialConfig> MaterialConfigs;
    FIELDS(MaterialConfigs)
};

class ShipStateMaterialConfigManager {
public:
    void Initialize(AssetLoadKit& loader);
    void Dispose() { mShipMaterialConfig = nullptr; }
    const ShipStateMaterialConfigAsset* ShipMaterialConfig() const { return mShipMaterialConfig; }  // may be null

private:
    Ref<ShipStateMaterialConfigAsset> mShipMaterialConfig;
};

// Of one ship. Only the state that came last is seen.
class ShipStateMaterialController : public Tracked {
public:
    void Initialize(ShipConfig& shipConfig, const ShipMaterialMap& matCollector,
                    const ShipStateMaterialConfigAsset* matConfigs);

    // With needFadeBasicMat the ship's own look dissolves under the state's, else it stays.
    void AddState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime);
    void RemoveState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime);
    void RemoveAllState(float fadeTime);

    bool TryAddState(ShipStateEffectType effectType);  // these two only keep the list
    bool TryRemoveState(ShipStateEffectType effectType);
    const ShipStateMaterialConfig* GetStateEffectConfig(ShipStateEffectType effectType) const;  // null without one
    void FadeShipEffectMaterial(bool isFadeInEffectMat, bool needFadeBasicMat, const MaterialPtr& effectMat,
                                float time);

    // To try a state out
    ShipStateEffectType TestType = ShipStateEffectType::None;
    bool KeepBasicShipMaterial = false;
    float TestFadeTime = 1;
    void AddState() { AddState(TestType, !KeepBasicShipMaterial, TestFadeTime); }
    void RemoveState() { RemoveState(TestType, !KeepBasicShipMaterial, TestFadeTime); }

private:
    bool IsListed(ShipStateEffectType type) const;
    void ShowFade(bool fadeBasic, Material& effectMat, float basicShare, bool isDissolving);
    std::vector<ShipMaterialCollector*> AllMaterialCollectors() const;

    Ref<ShipConfig> mShip;
    std::vector<ShipStateMaterialConfig> mMaterialConfigs;  // with this ship's own materials
    std::vector<ShipStateEffectType> mStates;               // None when there is no other
    std::vector<MaterialPtr> mAllBasicMaterials;
    Ref<Tween> mFadeTween;
};
