// A visual effect on a ship that has a shield, or a passive skill with a counter.
#pragma once

#include <vector>

#include "engine/render/material.h"
#include "engine/scene/prefab.h"
#include "engine/tween.h"

class EffectObjControllerBase : public Component {
public:
    Ref<SceneObject> effectObj;

    virtual void SetEffectObj(SceneObject& object) { effectObj = &object; }
    virtual void SetSpecialEffectValue(int /*value*/, int /*maxValue*/) {}
    virtual void HideSpecialEffect(Callback<void()> callback) { callback(); }
    virtual void ShowSpecialEffect() {}
};

// An energy shield around a ship. While it stands, hits play its sounds instead of their own.
class HuoQiShiHuDunEffectObjController : public EffectObjControllerBase {
public:
    std::shared_ptr<Prefab> boomEffect;    // shown when the shield breaks
    std::shared_ptr<Prefab> xiShouEffect;  // shown when the shield is renewed
    bool IsShieldBased = false;            // whether the effect depends on the ship's shield, not on a skill's counter
    std::string HitShipEffectPrefabPath = "/Battle/Effects/SkillEffect/FX_tb100_skill_energyshield_hit";
    std::string HitEffectPrefabPath = "Assets/InnerResources/Prefab";  // prepended to HitShipEffectPrefabPath
    FIELDS(boomEffect, xiShouEffect, IsShieldBased, HitShipEffectPrefabPath, HitEffectPrefabPath)

    void SetEffectObj(SceneObject& object) override;
    void SetSpecialEffectValue(int value, int maxValue) override;
    void HideSpecialEffect(Callback<void()> callback) override;
    void ShowSpecialEffect() override;
    void Release();  // call before returning the effect to the pool
    static bool Covers(const Vector3& point);

    void OnDestroy() override { Release(); }

private:
    bool IsOnShipAt(const Vector3& point) const;
    void OnSpecialPointHit(const Vector3& point) const;
    void PlayOnce(const std::shared_ptr<Prefab>& effect) const;
    Tween& Change(Ref<Tween>& running, int property, float to);

    Ref<Material> effectMainMat;
    Ref<SceneObject> particele_9_6, particele_5_0;  // cracks of a slightly and of a badly damaged shield
    bool hasBoom = false;
    Ref<Tween> mRising, mCracking;
    std::unique_ptr<Tracked> mListener;
    bool mIsStanding = false;
    static inline std::vector<Ref<HuoQiShiHuDunEffectObjController>> sShields;
};
