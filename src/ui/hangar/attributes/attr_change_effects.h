// Animates the texts of several attributes together: they count up to their new values in green, or down in red.
#pragma once

#include <map>

#include "engine/tween.h"
#include "ui/hangar/upgrade/ship_attr_change_effect.h"

class AttrChangeEffects : public Tracked {
public:
    void Show(const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text);
    void Play();  // call after all calls of Show
    void Clear();

private:
    Tween& Animate(float seconds, void (ShipAttrChangeEffect::*step)(float));

    std::map<EnumShipInfoAttr, ShipAttrChangeEffect> mEffects;
    Ref<Tween> mTween;
};
