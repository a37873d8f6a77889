#include "ui/hangar/upgrade/ship_attr_change_effect.h"

#include <algorithm>
#include <cmath>

#include "config/attribute_text.h"
#include "engine/ui/text.h"

namespace {

constexpr float kEndOfChange = 0.9999f;

}  // namespace

void ShipAttrChangeEffect::Init(const Attribute& targetAttrItem, ui::Text& uiText) {
    TargetAttrItem = targetAttrItem;
    EffectColor = OriginColor;
    StartValue = CurrentValue;
    EndValue = targetAttrItem.Value;
    mNeedUpdateValue = std::abs(CurrentValue - EndValue) > 0.00001f;
    if (mNeedUpdateValue && !mIsInitValue)
        EffectColor = PreviousValue > EndValue ? Color{1, 0, 0, 1} : Color{0, 1, 0, 1};
    PreviousValue = EndValue;
    TargetUiText = &uiText;
    uiText.SetColor(EffectColor);
    mIsInitValue = false;
}

void ShipAttrChangeEffect::UpdateTextWithLerpValue(float t) {
    if (!mNeedUpdateValue || !TargetUiText) return;
    CurrentValue = t > kEndOfChange ? EndValue : StartValue + std::clamp(t, 0.0f, 1.0f) * (EndValue - StartValue);
    TargetUiText->SetText(HotfixUtils::GetAttrValueText(CurrentValue, TargetAttrItem.Type, true));
}

void ShipAttrChangeEffect::ResetTextColorWithLerpValue(float t) {
    if (!mNeedUpdateValue || !TargetUiText) return;
    if (t > kEndOfChange) return ResetTextColor();
    const auto mixed = [&](float Color::*part) {
        return std::lerp(EffectColor.*part, OriginColor.*part, std::clamp(t, 0.0f, 1.0f));
    };
    TargetUiText->SetColor({mixed(&Color::r), mixed(&Color::g), mixed(&Color::b), mixed(&Color::a)});
}

void ShipAttrChangeEffect::ResetTextColor() {
    if (TargetUiText) TargetUiText->SetColor(OriginColor);
}

void ShipAttrChangeEffect::Clear() {
    StartValue = EndValue = CurrentValue = PreviousValue = 0;
    TargetAttrItem = {};
    TargetUiText = nullptr;
}
