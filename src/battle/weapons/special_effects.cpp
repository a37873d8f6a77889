/*
 * Runs the energy shield effect of a ship by animating two shader values of its material: one
 * raises and lowers the shield, the other shows its cracks. SetEffectObj binds the effect object,
 * enters the shield in the shared list sShields, shows it and subscribes to hits. Covers searches
 * that list for a point, and Release undoes the binding. Methods that touch the material do
 * nothing to it when the object has no renderer.
 */
#include "battle/weapons/special_effects.h"

#include "base/gathered.h"
#include "battle/rules/battle_event_controller.h"
#include "battle/rules/battle_manager.h"
#include "battle/weapons/pooled_effects.h"
#include "engine/audio/sound_group.h"
#include "engine/render/renderer.h"

namespace {

constexpr float kShieldChangeTime = 1;

int BornId() { return ShaderPropertyId("_born"); }
int BreakVolumId() { return ShaderPropertyId("_break_volum"); }

}  // namespace

void HuoQiShiHuDunEffectObjController::SetEffectObj(SceneObject& object) {
    // Drops the previous binding first; otherwise a second call would list this shield twice and
    // leave old tweens running.
    Release();
    effectObj = &object;
    auto* renderer = object.GetComponentInChildren<MeshRenderer>(Inactive::Include);
    effectMainMat = renderer ? &renderer->OwnMaterial() : nullptr;
    particele_9_6 = object.FindChild("fbx_vfx_energyshield/broken_9_6");
    particele_5_0 = object.FindChild("fbx_vfx_energyshield/broken_5_0");
    object.SetActive(false);
    sShields.push_back(this);
    // Starting from 0 makes ShowSpecialEffect raise the shield at once instead of treating it as a
    // renewal.
    if (effectMainMat) effectMainMat->Set(BornId(), 0.0f);
    ShowSpecialEffect();

    if (!BattleManager::sInstance) return;
    // The subscription is tied to this token, not to the component, so Release can end it by
    // resetting the token.
    mListener = std::make_unique<Tracked>();
    BattleManager::sInstance->EventController().OnSpecialPointHitListener.Add(
        mListener.get(), [this](const Vector3& point) { OnSpecialPointHit(point); });
}

void HuoQiShiHuDunEffectObjController::Release() {
    for (Tween* tween : {mRising, mCracking})
        if (tween) tween->Kill();
    mListener.reset();
    mIsStanding = false;
    std::erase(sShields, this);
}

bool HuoQiShiHuDunEffectObjController::Covers(const Vector3& point) {
    return std::ranges::any_of(sShields, [&](HuoQiShiHuDunEffectObjController* shield) {
        // A shield based on the ship's own shield covers its ship for as long as it is listed,
        // even when it isn't standing.
        return shield && (shield->mIsStanding || shield->IsShieldBased) && shield->IsOnShipAt(point);
    });
}

bool HuoQiShiHuDunEffectObjController::IsOnShipAt(const Vector3& point) const {
    constexpr float kReach = 18;  // distance from the middle of a ship to its ends
    return glm::distance(Owner().Position(), point) < kReach;
}

void HuoQiShiHuDunEffectObjController::OnSpecialPointHit(const Vector3& point) const {
    if (!IsOnShipAt(point)) return;
    Sounds::Instance().Play(hasBoom ? "Hit_NoShield" : "Hit");
    if (!hasBoom) PooledEffects::Spawn(HitEffectPrefabPath + HitShipEffectPrefabPath, point);
}

// Needs a material; the callers check it. The old tween is stopped so that two don't write the
// same property, and the new one starts from the current value, so an interrupted change goes on
// without a jump.
Tween& HuoQiShiHuDunEffectObjController::Change(Ref<Tween>& running, int property, float to) {
    if (running) running->Kill();
    Material* const material = effectMainMat;
    running = &TweenValue(material->GetFloat(property), to, kShieldChangeTime,
                          Guard(material, [=](float value) { material->Set(property, value); }));
    return *running;
}

void HuoQiShiHuDunEffectObjController::PlayOnce(const std::shared_ptr<Prefab>& effect) const {
    if (effect) SceneObject::Instantiate(*effect->root, Owner().Position(), kNoRotation).DestroyAfter(3);
}

void HuoQiShiHuDunEffectObjController::SetSpecialEffectValue(int value, int maxValue) {
    if (!effectMainMat || maxValue <= 0) return;
    // The level counts full tenths: 37 of 60 gives 6 and picks particele_9_6, while 59 of 100
    // gives 5 and picks particele_5_0.
    const float level = std::floor(static_cast<float>(value) / static_cast<float>(maxValue) * 10);
    SetShown(level > 5 ? particele_9_6 : particele_5_0, true);
    Change(mCracking, BreakVolumId(), level);
}

void HuoQiShiHuDunEffectObjController::HideSpecialEffect(Callback<void()> callback) {
    if (!effectMainMat) return callback();
    // hasBoom keeps the break effect from playing again until ShowSpecialEffect clears it.
    if (boomEffect && !std::exchange(hasBoom, true)) {
        Sounds::Instance().Play("ShieldBreak");
        PlayOnce(boomEffect);
    }
    Change(mRising, BornId(), 0).OnComplete(Guard(this, [this] {
        // Set only when the shield has sunk, so Covers still counts it during the animation.
        mIsStanding = false;
        SetShown(effectObj, false);
    }));
    // Don't call this in OnComplete, which is never called if the shield is shown again during the animation.
    if (callback) DelayedCall(kShieldChangeTime, std::move(callback));
}

void HuoQiShiHuDunEffectObjController::ShowSpecialEffect() {
    hasBoom = false;
    if (!effectMainMat) return;
    mIsStanding = true;
    SetShown(effectObj, true);
    SetShown(particele_9_6, false);
    SetShown(particele_5_0, false);
    const auto rise = [this] { Change(mRising, BornId(), 1); };
    // A shield that is still visible is renewed: it sinks to 0 and then rises again, which takes
    // two changes of a second each.
    if (effectMainMat->GetFloat(BornId()) <= 0) return rise();
    PlayOnce(xiShouEffect);
    Change(mRising, BornId(), 0).OnComplete(Guard(this, rise));
}

GATHERED(TextTypes& types) {
    types.AddComponent<EffectObjControllerBase>("EffectObjControllerBase");
    types.AddComponent<HuoQiShiHuDunEffectObjController>("HuoQiShiHuDunEffectObjController");
}
