// Animates an attribute's text: it counts up to its new value in green, or down in red, and then returns to its normal
// colour. The owner calls UpdateTextWithLerpValue for each frame of the first part and ResetTextColorWithLerpValue for
// each frame of the second, with the part's progress from 0 to 1.
#pragma once

#include "base/tracked.h"
#include "config/attributes.h"
#include "engine/math.h"

namespace ui {
class Text;
}

class ShipAttrChangeEffect {
public:
    struct Attribute {
        EnumShipInfoAttr AttrType{};
        int Type = 0;  // 0 for a number, otherwise a percentage
        float Value = 0;
    };

    explicit ShipAttrChangeEffect(const Color& originColor) : OriginColor(originColor) {}

    // Prepares the animation from the displayed value to the new one.
    void Init(const Attribute& targetAttrItem, ui::Text& uiText);
    void UpdateTextWithLerpValue(float t);
    void ResetTextColorWithLerpValue(float t);
    void ResetTextColor();
    void Clear();

    Attribute TargetAttrItem;
    Ref<ui::Text> TargetUiText;
    Color OriginColor, EffectColor{};
    float StartValue = 0, EndValue = 0, CurrentValue = 0, PreviousValue = 0;

private:
    bool mNeedUpdateValue = false;
    bool mIsInitValue = true;
};
