// Counts the text of an attribute to its new value, in green or red, and lets that tint fade. Its owner drives both
// from 0 to 1.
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
        int Type = 0;  // 0 a number, else a percentage
        float Value = 0;
    };

    explicit ShipAttrChangeEffect(const Color& originColor) : OriginColor(originColor) {}

    void Init(const Attribute& targetAttrItem, ui::Text& uiText);  // from the value shown now; the first has no tint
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
