// The hand that points. What it shows hears all taps within its ring and on what is lit, whatever lies in the way.
#pragma once

#include "ui/common/UI_Guide_Finger_Layout.h"

namespace common {

class UI_Guide_Finger : public UI_Guide_Finger_Layout {
public:
    ui::Object* HitTest(const Vector2& stagePoint) override;

    Ref<ui::Object> Target;  // none: taps go to what lies underneath
    Ref<ui::Object> Light;   // the shape that is lit, beside the ring
};

}  // namespace common
