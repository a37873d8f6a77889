// Counts the values of a list of attributes to their new ones together, and then lets their tints fade.
#pragma once

#include <map>

#include "engine/tween.h"
#include "ui/hangar/upgrade/ship_attr_change_effect.h"

class AttrChangeEffects : public Tracked {
public:
    void Show(const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text);  // as it was shown last
    void Play();                                                                  // after all were shown
    void Clear();  // the next values count from 0, without a tint

private:
    Tween& Animate(float seconds, void (ShipAttrChangeEffect::*step)(float));

    std::map<EnumShipInfoAttr, ShipAttrChangeEffect> mEffects;
    Ref<Tween> mTween;
};
