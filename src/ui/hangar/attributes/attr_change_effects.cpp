/*
 * Keeps one effect per attribute type and drives them together with a single tween. Show prepares
 * an effect and writes its start value; Play then runs the count, a pause and the fade.
 */
#include "ui/hangar/attributes/attr_change_effects.h"

#include "config/attribute_text.h"
#include "engine/ui/text.h"

void AttrChangeEffects::Show(const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text) {
    // The text's colour counts as the original only when the type is new. Later calls restore that
    // colour, so a tint left by an interrupted animation isn't taken for it.
    ShipAttrChangeEffect& effect = mEffects.try_emplace(attribute.AttrType, text.GetColor()).first->second;
    text.SetColor(effect.OriginColor);
    effect.Init(attribute, text);
    text.SetText(HotfixUtils::GetAttrValueText(effect.StartValue, attribute.Type, true));
}

void AttrChangeEffects::Play() {
    constexpr float kCounting = 0.5f, kPause = 0.3f, kFading = 0.3f;
    if (mTween) mTween->Kill();
    Animate(kCounting, &ShipAttrChangeEffect::UpdateTextWithLerpValue).OnComplete(Guard(this, [this] {
        Animate(kFading, &ShipAttrChangeEffect::ResetTextColorWithLerpValue).SetDelay(kPause);
    }));
}

Tween& AttrChangeEffects::Animate(float seconds, void (ShipAttrChangeEffect::*step)(float)) {
    mTween = &TweenValue(0.0f, 1.0f, seconds, Guard(this, [this, step](float progress) {
                             for (auto& [type, effect] : mEffects) (effect.*step)(progress);
                         }));
    return *mTween;
}

void AttrChangeEffects::Clear() {
    // Stop the tween first, or a later step could tint the texts again.
    if (mTween) mTween->Kill();
    for (auto& [type, effect] : mEffects)
        if (effect.TargetUiText) effect.TargetUiText->SetColor(effect.OriginColor);
    mEffects.clear();
}
