// Animates the texts of several attributes together: they count up to their new values in green, or down in red, and
// then return to their normal colour.
#pragma once

#include <map>

#include "engine/tween.h"
#include "ui/hangar/upgrade/ship_attr_change_effect.h"

class AttrChangeEffects : public Tracked {
public:
    // Counts from the previously shown value.
    void Show(const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text);
    void Play();   // call after all Show calls
    void Clear();  // the next values count from 0, in the normal colour

private:
    Tween& Animate(float seconds, void (ShipAttrChangeEffect::*step)(float));

    std::map<EnumShipInfoAttr, ShipAttrChangeEffect> mEffects;
    Ref<Tween> mTween;
};
