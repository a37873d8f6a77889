// The marks on the water under the acting ship and the player's focus target.
#pragma once

#include "engine/scene/scene_object.h"

class HintEffectBase : public Component {
public:
    Ref<SceneObject> AnimRoot;
    FIELDS(AnimRoot)

    SceneObject* TargetTrans() const { return mTargetTrans; }
    void SetTargetTrans(SceneObject* target);  // follows the target; if null, stays in place

    void Update() override;

private:
    Ref<SceneObject> mTargetTrans;
};

enum class AttackEffectiveType { Normal, Effective, Weak };

// Marks a target, and shows how effective an attack is, depending on the ships' colours.
class TargetHintEffect : public HintEffectBase {
public:
    Ref<SceneObject> EffectiveObj, NormalObj, WeakObj;
    FIELDS_AND_BASE(HintEffectBase, EffectiveObj, NormalObj, WeakObj)

    AttackEffectiveType EffectType() const { return mEffectType; }
    void SetEffectType(AttackEffectiveType type);

private:
    AttackEffectiveType mEffectType = AttackEffectiveType::Normal;
};
