/*
 * Makes a ship touchable through a capsule around its hull on the screen. Follow projects the hull
 * and stores the capsule and its bounding box; HitTest tries the box, then the exact shape.
 */
#include "ui/battle/hull_touch_area.h"

#include <algorithm>

#include "engine/ui/component.h"
#include "ui/battle/over_the_sea.h"

void HullTouchArea::Follow(const ShipView::Hull& hull) {
    constexpr float kLeastReach = 34;  // large enough for a finger
    const Vector3 up(0, hull.height, 0);
    const auto bow = PlaceInParent(*this, hull.bow + up * 0.3f), stern = PlaceInParent(*this, hull.stern + up * 0.3f);
    const auto keel = PlaceInParent(*this, (hull.bow + hull.stern) * 0.5f);
    const auto top = PlaceInParent(*this, (hull.bow + hull.stern) * 0.5f + up);
    if (!bow || !stern || !keel || !top) return SetSize(0, 0);
    mBow = *bow;
    mStern = *stern;
    mReach = std::max(kLeastReach, glm::distance(*keel, *top) / 2);
    const Vector2 least = glm::min(mBow, mStern) - mReach, most = glm::max(mBow, mStern) + mReach;
    SetPosition(least);
    SetSize(most - least);
}

ui::Object* HullTouchArea::HitTest(const Vector2& stagePoint) {
    if (!ui::Object::HitTest(stagePoint)) return nullptr;
    const Vector2 point = Parent()->StageToLocal(stagePoint), way = mStern - mBow;
    // The nearest point of the line from bow to stern. With ends (0,0) and (100,0), touch (120,10)
    // gives 1.2, clamped to 1. The 1.0f prevents division by zero.
    const float share = std::clamp(glm::dot(point - mBow, way) / std::max(glm::dot(way, way), 1.0f), 0.0f, 1.0f);
    return glm::distance(point, mBow + way * share) <= mReach ? this : nullptr;
}
