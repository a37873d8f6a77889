// The pointing hand. Its target gets all taps within the ring and on the highlighted shape, even if another object
// covers them.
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
