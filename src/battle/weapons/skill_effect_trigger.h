// Shows effects for the events of a ship's skill animations, which refer to effects by name.
#pragma once

#include "battle/weapons/beam_controller.h"

class IAnimationEventListener {
public:
    virtual void TriggerEffectStart(const std::string& effectConfigName) = 0;
    virtual void TriggerEffectEnd(const std::string& effectConfigName) = 0;
    virtual void TriggerEffectOnce(const std::string& effectConfigName) = 0;
    virtual void OnSkillAnimationEnd() = 0;

protected:
    // Protected and not virtual, so no one can delete a listener through this interface; ownership
    // stays with code that knows the full type.
    ~IAnimationEventListener() = default;
};

// Pairs the name used by animations with the prefab to show. The settings are listed in FIELDS,
// while the private references to the running effect and its controller are not.
class EffectSpawnerConfig : public Tracked {
public:
    std::string ConfigName, EffectPrefabPath;
    Ref<SceneObject> EffectParent;
    bool AttachUnderParent = true;
    bool FollowParentPosition = false;  // only used if WithEffectController is true
    // Only used if AttachUnderParent is false.
    bool FollowParentRotation = false, OverridePosY = false;
    float PosY = 0;
    bool WithEffectController = false;
    FIELDS(ConfigName, EffectPrefabPath, EffectParent, AttachUnderParent, FollowParentPosition, FollowParentRotation,
           OverridePosY, PosY, WithEffectController)

    SkillEffectControllerBase* SkillEffectController() const { return mSkillEffectController; }

    void PreloadSkillEffect();
    void TriggerEffectStart();
    void TriggerEffectEnd();
    void TriggerEffectOnce();

private:
    void Keep(SceneObject* effect);

    Ref<SceneObject> mSkillEffectObj;
    Ref<SkillEffectControllerBase> mSkillEffectController;
};

// Is a Component as well as a listener, so the object that holds the configs can take the
// animation events itself.
class SkillEffectTriggerBase : public Component, public IAnimationEventListener {
public:
    // The configs are held by value, so adding or removing entries can invalidate pointers to
    // them.
    std::vector<EffectSpawnerConfig> EffectConfigs;
    FIELDS(EffectConfigs)

    void TriggerEffectStart(const std::string& effectConfigName) override;
    void TriggerEffectEnd(const std::string& effectConfigName) override;
    void TriggerEffectOnce(const std::string& effectConfigName) override;
    // Neither virtual nor part of IAnimationEventListener, so code that holds only the interface
    // can't call it.
    void OnSkillAnimationBegin() {}
    void OnSkillAnimationEnd() override {}

    void Awake() override;

private:
    EffectSpawnerConfig* FindEffect(const std::string& name);
};
