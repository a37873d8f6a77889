/*
 * Preloads and plays the named effects of a skill. Awake starts loading for each config, and the
 * trigger methods then find a config by name. An effect with a controller is a single instance
 * that is kept and switched on and off, while other effects come from the pool at each start.
 */
#include "battle/weapons/skill_effect_trigger.h"

#include "base/gathered.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_paths.h"

void EffectSpawnerConfig::PreloadSkillEffect() {
    AssetLoaderSingleton* const loader = AssetLoaderSingleton::Instance();
    if (EffectPrefabPath.empty() || !loader) return;
    const std::string path = GetPathWithoutExt(EffectPrefabPath);
    // The pooled branch spawns one object and returns it right away, so that the first real start
    // finds a spare.
    if (WithEffectController) loader->Loader.LoadGameObject(path, Guard(this, &EffectSpawnerConfig::Keep));
    else if (GamePoolManager* pools = GamePoolManager::Instance())
        pools->SpawnAsync(path, SpawnPoolType::Default, [](SceneObject* spare) { PooledEffects::Despawn(spare); });
}

// Stores the loaded instance and hides it until a trigger shows it. The controller also learns its
// parent when the effect isn't attached, so that it can follow it.
void EffectSpawnerConfig::Keep(SceneObject* effect) {
    if (!effect) return;
    mSkillEffectObj = effect;
    if (AttachUnderParent) SetParentAndResetTrans(*effect, EffectParent);
    mSkillEffectController = effect->GetComponent<SkillEffectControllerBase>();
    effect->SetActive(false);
    if (!mSkillEffectController) return;
    mSkillEffectController->UnderParent = AttachUnderParent;
    mSkillEffectController->Parent = EffectParent;
    mSkillEffectController->FollowParent = FollowParentPosition;
}

void EffectSpawnerConfig::TriggerEffectStart() {
    if (WithEffectController) {
        // Nothing plays until loading has finished. The controller belongs to mSkillEffectObj, so
        // if it exists, the object does too.
        if (!mSkillEffectController) return;
        mSkillEffectObj->SetActive(true);
        return mSkillEffectController->TriggerEffectStart();
    }
    SceneObject* const effect = PooledEffects::Spawn(GetPathWithoutExt(EffectPrefabPath), Vector3(0));
    if (!effect) return;
    // An attached effect takes its place from the parent. Otherwise it only copies the parent's
    // pose at this moment, or stays at the origin if there is no parent.
    if (AttachUnderParent) return SetParentAndResetTrans(*effect, EffectParent);
    if (!EffectParent) return;
    effect->SetRotation(FollowParentRotation ? EffectParent->Rotation() : kNoRotation);
    effect->SetPosition(OverridePosY ? Flattened(EffectParent->Position()) : EffectParent->Position());
}

void EffectSpawnerConfig::TriggerEffectEnd() {
    // With a controller, hiding the object is left to it, so that the effect can end in its own
    // way.
    mSkillEffectController ? mSkillEffectController->TriggerEffectEnd() : SetShown(mSkillEffectObj, false);
}

void EffectSpawnerConfig::TriggerEffectOnce() {
    SetShown(mSkillEffectObj, true);
    if (mSkillEffectController) mSkillEffectController->TriggerEffectOnce();
}

void SkillEffectTriggerBase::Awake() {
    for (EffectSpawnerConfig& config : EffectConfigs) config.PreloadSkillEffect();
}

// If names repeat, the first config wins. An unknown name gives null, and the trigger methods
// ignore it.
EffectSpawnerConfig* SkillEffectTriggerBase::FindEffect(const std::string& name) {
    const auto found = std::ranges::find(EffectConfigs, name, &EffectSpawnerConfig::ConfigName);
    return found == EffectConfigs.end() ? nullptr : &*found;
}

void SkillEffectTriggerBase::TriggerEffectStart(const std::string& effectConfigName) {
    if (EffectSpawnerConfig* effect = FindEffect(effectConfigName)) effect->TriggerEffectStart();
}

void SkillEffectTriggerBase::TriggerEffectEnd(const std::string& effectConfigName) {
    if (EffectSpawnerConfig* effect = FindEffect(effectConfigName)) effect->TriggerEffectEnd();
}

void SkillEffectTriggerBase::TriggerEffectOnce(const std::string& effectConfigName) {
    if (EffectSpawnerConfig* effect = FindEffect(effectConfigName)) effect->TriggerEffectOnce();
}

GATHERED(TextTypes& types) { types.AddComponent<SkillEffectTriggerBase>("SkillEffectTriggerBase"); }
