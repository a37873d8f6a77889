/*
 * Shows a ship's special states by fading an effect material in or out over its own materials. The
 * config manager loads the asset that pairs states with materials, and each controller copies
 * those materials in Initialize, which must run before a state is added. AddState and RemoveState
 * first change the list of states, then look up the material and start a fade, which runs as a
 * tween through ShowFade. Whether None is still in the list during that call decides if the ship's
 * own materials fade too, so the order of the list changes matters.
 */
#include "battle/ships/ship_state_materials.h"

#include <algorithm>

#include "base/gathered.h"
#include "battle/ships/ship_config.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"

void ShipStateMaterialConfigManager::Initialize(AssetLoadKit& loader) {
    mShipMaterialConfig = loader.Load<ShipStateMaterialConfigAsset>(
        fmt::format("Assets/InnerResources/Prefab/Battle/Effects/{}.asset", GlobalDefine::BATTLE_SHIP_MATERIAL_CONFIG));
}

void ShipStateMaterialController::Initialize(ShipConfig& shipConfig, const ShipMaterialMap& matCollector,
                                             const ShipStateMaterialConfigAsset* matConfigs) {
    mShip = &shipConfig;
    mStates = {ShipStateEffectType::None};
    mMaterialConfigs.clear();
    // Copies each material, because ShowFade writes the fade value into it and would otherwise
    // change the one in the shared asset. Entries without a material are left out, so a config
    // found later has a material to fade.
    if (matConfigs)
        for (const auto& [type, material] : matConfigs->MaterialConfigs)
            if (material) mMaterialConfigs.push_back({type, std::make_shared<Material>(*material)});
    mAllBasicMaterials.clear();
    for (const auto& [made, own] : matCollector) mAllBasicMaterials.push_back(own);
}

// The collectors are gathered again at each call, so the end of a fade works with the parts the
// ship has then. Without a ship the result is empty and a fade touches no collectors.
std::vector<ShipMaterialCollector*> ShipStateMaterialController::AllMaterialCollectors() const {
    std::vector<ShipMaterialCollector*> all;
    if (mShip)
        for (IShipMeshRenderCollector* part : mShip->PaintedParts())
            for (ShipMaterialCollector& group : part->GetShipMaterialCollectors()) all.push_back(&group);
    return all;
}

bool ShipStateMaterialController::IsListed(ShipStateEffectType type) const { return std::ranges::count(mStates, type); }

bool ShipStateMaterialController::TryAddState(ShipStateEffectType effectType) {
    // A state is listed at most once, so adding it again returns false and AddState starts no
    // second fade.
    if (IsListed(effectType)) return false;
    mStates.push_back(effectType);
    return true;
}

bool ShipStateMaterialController::TryRemoveState(ShipStateEffectType effectType) {
    return std::erase(mStates, effectType);
}

// Returns the first match. The pointer refers to an element of mMaterialConfigs, so it is valid
// only until the next Initialize.
const ShipStateMaterialConfig* ShipStateMaterialController::GetStateEffectConfig(ShipStateEffectType effectType) const {
    const auto found = std::ranges::find(mMaterialConfigs, effectType, &ShipStateMaterialConfig::EffectType);
    return found == mMaterialConfigs.end() ? nullptr : &*found;
}

void ShipStateMaterialController::AddState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime) {
    const auto* config = TryAddState(stateType) ? GetStateEffectConfig(stateType) : nullptr;
    if (!config) return;
    FadeShipEffectMaterial(true, needFadeBasicMat, config->ShipMaterial, fadeTime);
    // None leaves the list only after the fade has started, because FadeShipEffectMaterial reads
    // it to see that the ship had no special state before.
    TryRemoveState(ShipStateEffectType::None);
}

void ShipStateMaterialController::RemoveState(ShipStateEffectType stateType, bool needFadeBasicMat, float fadeTime) {
    const auto* config = TryRemoveState(stateType) ? GetStateEffectConfig(stateType) : nullptr;
    if (!config) return;
    FadeShipEffectMaterial(false, needFadeBasicMat, config->ShipMaterial, fadeTime);
    // None returns after the fade has started. If it were listed earlier, the fade-out would not
    // bring back the ship's own materials.
    if (mStates.empty()) mStates = {ShipStateEffectType::None};
}

void ShipStateMaterialController::RemoveAllState(float fadeTime) {
    // Searches from the back, because new states are appended and the latest is the one to fade
    // out. With {A, B} only B fades, then both are dropped.
    const auto latest =
        std::find_if(mStates.rbegin(), mStates.rend(), [](auto state) { return state != ShipStateEffectType::None; });
    if (latest == mStates.rend()) return;
    if (const auto* config = GetStateEffectConfig(*latest))
        FadeShipEffectMaterial(false, true, config->ShipMaterial, fadeTime);
    mStates = {ShipStateEffectType::None};
}

void ShipStateMaterialController::FadeShipEffectMaterial(bool isFadeInEffectMat, bool needFadeBasicMat,
                                                         const MaterialPtr& effectMat, float time) {
    if (mFadeTween) mFadeTween->Complete();  // ends the previous fade first, because its end changes the materials
    // The value is the share of the ship's own look: it runs from 1 to 0 when the effect appears
    // and from 0 to 1 when it goes.
    const float startValue = isFadeInEffectMat ? 1 : 0, endValue = 1 - startValue;
    // The ship's own materials fade in only two cases: the effect appears while None is listed, or
    // it goes while None is not listed. Adding a second state therefore leaves them as they are.
    const bool fadeBasic = needFadeBasicMat && isFadeInEffectMat == IsListed(ShipStateEffectType::None);

    for (ShipMaterialCollector* group : AllMaterialCollectors()) {
        // Materials are added before the first step and removed only at the end, so both are
        // present while they blend.
        if (isFadeInEffectMat) group->SetEffectMaterial(effectMat);
        else if (fadeBasic) group->AddBasicMaterial();
    }
    // The capture by value copies the shared pointer, although effectMat is a reference, so the
    // material lives as long as the tween's callbacks.
    const auto step = Guard(this, [=, this](float value) { ShowFade(fadeBasic, *effectMat, value, true); });
    ShowFade(fadeBasic, *effectMat, startValue, true);
    mFadeTween = &TweenValue(startValue, endValue, time, step).OnComplete(Guard(this, [=, this] {
        ShowFade(fadeBasic, *effectMat, endValue, false);
        for (ShipMaterialCollector* group : AllMaterialCollectors()) {
            if (!isFadeInEffectMat) group->RemoveEffectMaterial();
            else if (fadeBasic) group->RemoveBasicMaterial();
        }
        mFadeTween = nullptr;
    }));
}

void ShipStateMaterialController::ShowFade(bool fadeBasic, Material& effectMat, float basicShare, bool isDissolving) {
    static const int DISSOLVE_VALUE_HASH = ShaderPropertyId("_Dissolve"), ALPHA_VALUE_HASH = ShaderPropertyId("_Fade");
    // The two values run against each other: a basicShare of 0.25 gives _Fade 0.75 on the effect
    // and _Dissolve 0.25 on the ship's own materials.
    effectMat.Set(ALPHA_VALUE_HASH, 1 - basicShare);
    if (!fadeBasic) return;
    for (const MaterialPtr& basic : mAllBasicMaterials) {
        basic->SetKeyword("_DISSOLVE_ON", isDissolving);
        basic->Set(DISSOLVE_VALUE_HASH, basicShare);
    }
}

GATHERED(TextTypes& types) { types.AddRecord<ShipStateMaterialConfigAsset>("ShipStateMaterialConfigAsset"); }
