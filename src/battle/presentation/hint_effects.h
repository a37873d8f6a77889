// The marks on the water under the ship that acts and under the one that the player has picked out.
#pragma once

#include "engine/scene/scene_object.h"

class HintEffectBase : public Component {
public:
    Ref<SceneObject> AnimRoot;  // its moving part
    FIELDS(AnimRoot)

    SceneObject* TargetTrans() const { return mTargetTrans; }
    void SetTargetTrans(SceneObject* target);  // it follows that; without one it stays where it is

    void Update() override;

private:
    Ref<SceneObject> mTargetTrans;
};

enum class AttackEffectiveType { Normal, Effective, Weak };

// Also shows how well the colours stand for an attack.
class TargetHintEffect : public HintEffectBase {
public:
    Ref<SceneObject> EffectiveObj, NormalObj, WeakObj;
    FIELDS_AND_BASE(HintEffectBase, EffectiveObj, NormalObj, WeakObj)

    AttackEffectiveType EffectType() const { return mEffectType; }
    void SetEffectType(AttackEffectiveType type);

private:
    AttackEffectiveType mEffectType = AttackEffectiveType::Normal;
};
