// States that change a ship's materials: invisible, damaged by acid, ghost and selected.
#pragma once

#include "battle/rules/ship_view.h"
#include "battle/ships/ship_paint.h"
#include "engine/tween.h"

class AssetLoadKit;
class ShipConfig;

struct ShipStateMaterialConfig {
    ShipStateEffectType EffectType = ShipStateEffectType::None;
    MaterialPtr ShipMaterial;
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

// Only the latest state is visible.
class ShipStateMaterialController : public Tracked {
public:
    void Initialize(ShipConfig& shipConfig, const ShipMaterialMap& matCollector,
                    const ShipStateMaterialConfigAsset* matConfigs);

    // needFadeBasicMat: the ship's own materials dissolve while the state is shown.
    void AddState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime);
    void RemoveState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime);
    void RemoveAllState(float fadeTime);

    bool TryAddState(ShipStateEffectType effectType);  // adds the state to the list, but doesn't show it
    bool TryRemoveState(ShipStateEffectType effectType);
    const ShipStateMaterialConfig* GetStateEffectConfig(ShipStateEffectType effectType) const;  // null if there is none
    void FadeShipEffectMaterial(bool isFadeInEffectMat, bool needFadeBasicMat, const MaterialPtr& effectMat,
                                float time);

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
    std::vector<ShipStateMaterialConfig> mMaterialConfigs;
    std::vector<ShipStateEffectType> mStates;  // contains only None if the ship has no special state
    std::vector<MaterialPtr> mAllBasicMaterials;
    Ref<Tween> mFadeTween;
};
