/*
 * Keeps one effect per row, found by its index. Show prepares a row and writes its start value,
 * Play counts the prepared rows towards their targets, and FadeTints then takes the tint away.
 */
#include "ui/hangar/attributes/attr_change_effect.h"

#include "config/attribute_text.h"
#include "engine/ui/text.h"

void AttrChangeEffects::Show(size_t index, const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text) {
    // An index equal to the size adds a row; at() throws for a larger one, so first-time rows must
    // come as 0, 1, 2.
    if (index == mEffects.size()) mEffects.emplace_back(text.GetColor());
    ShipAttrChangeEffect& effect = mEffects.at(index);
    effect.Init(attribute, text);
    text.SetText(HotfixUtils::GetAttrValueText(effect.StartValue, attribute.Type, true));
}

void AttrChangeEffects::Play() {
    Stop();
    const auto count = Guard(this, [this](float t) {
        for (ShipAttrChangeEffect& effect : mEffects) effect.UpdateTextWithLerpValue(t);
    });
    // The fade's tween replaces this one in mTween, so Stop reaches whichever phase was started
    // last.
    mTween = &Tweens::Instance().Add(0.5f, count).OnComplete(Guard(this, &AttrChangeEffects::FadeTints));
}

void AttrChangeEffects::FadeTints() {
    const auto fade = Guard(this, [this](float t) {
        for (ShipAttrChangeEffect& effect : mEffects) effect.ResetTextColorWithLerpValue(t);
    });
    mTween = &Tweens::Instance().Add(0.3f, fade).SetDelay(0.3f);
}

void AttrChangeEffects::Clear() {
    Stop();
    for (ShipAttrChangeEffect& effect : mEffects) effect.ResetTextColor();  // a text's own colour is read from it
    mEffects.clear();
}

void AttrChangeEffects::Stop() {
    if (mTween) mTween->Kill();
}
