// The values of a list of attributes count from what they showed to what they are, green or red, and then lose that
// tint. Show each row, then Play.
#pragma once

#include <vector>

#include "engine/tween.h"
#include "ui/hangar/upgrade/ship_attr_change_effect.h"

class AttrChangeEffects : public Tracked {
public:
    void Show(size_t index, const ShipAttrChangeEffect::Attribute& attribute, ui::Text& text);  // rows in their order
    void Play();
    void Clear();  // the next values count up from 0, without a tint

private:
    void FadeTints();
    void Stop();

    std::vector<ShipAttrChangeEffect> mEffects;
    Ref<Tween> mTween;
};
