// The pointing hand of a guide. Taps on it reach the object that it points at.
#pragma once

#include "ui/common/UI_Guide_Finger_Layout.h"

namespace common {

class UI_Guide_Finger : public UI_Guide_Finger_Layout {
public:
    ui::Object* HitTest(const Vector2& stagePoint) override;

    Ref<ui::Object> Target;
    Ref<ui::Object> Light;  // the highlighted shape around the target; may be null
};

}  // namespace common
