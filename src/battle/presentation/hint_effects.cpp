/*
 * Keeps a mark at the position and rotation of its target by copying both in each Update, and
 * shows the one of three objects that fits the attack's effectiveness.
 */
#include "battle/presentation/hint_effects.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void HintEffectBase::SetTargetTrans(SceneObject* target) {
    mTargetTrans = target;
    // Moves the mark at once, so it does not stay at its old place until the next update.
    Update();
}

void HintEffectBase::Update() {
    if (!mTargetTrans) return;
    Owner().SetPosition(mTargetTrans->Position());
    Owner().SetRotation(mTargetTrans->Rotation());
}

void TargetHintEffect::SetEffectType(AttackEffectiveType type) {
    mEffectType = type;
    const auto show = [&](SceneObject* object, AttackEffectiveType own) {
        if (!object) return;
        object->SetActive(false);  // restarts the effects of an object that is already active
        object->SetActive(type == own);
    };
    show(NormalObj, AttackEffectiveType::Normal);
    show(EffectiveObj, AttackEffectiveType::Effective);
    show(WeakObj, AttackEffectiveType::Weak);
}

GATHERED(TextTypes& types) {
    types.AddComponent<HintEffectBase>("HintEffectBase");
    types.AddComponent<TargetHintEffect>("TargetHintEffect");
}
