/*
 * Gives a tap in the ring or on the lit shape to the target, or keeps it if the target is inactive
 * or disabled; other taps pass by.
 */
#include "ui/tutorial/guide_finger.h"

#include "engine/ui/mask.h"

namespace common {

ui::Object* UI_Guide_Finger::HitTest(const Vector2& stagePoint) {
    if (!Target || !IsShownInParent()) return nullptr;
    const bool isInRing = glm::distance(StageToLocal(stagePoint), Size() / 2.0f) <= Width() / 2;
    const bool isLit = Light && ui::Mask(*Light).Contains(Light->Parent()->StageToLocal(stagePoint));
    if (!isInRing && !isLit) return nullptr;
    // A target that is only grayed still gets its taps.
    const bool isDisabled = Target->Grayed() && !Target->Touchable();
    return Target->IsActiveInHierarchy() && !isDisabled ? &*Target : this;
}

}  // namespace common
