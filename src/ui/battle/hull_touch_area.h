#pragma once

#include "battle/rules/ship_view.h"
#include "engine/ui/object.h"

class HullTouchArea : public ui::Object {
public:
    void Follow(const ShipView::Hull& hull);  // call every frame

    ui::Object* HitTest(const Vector2& stagePoint) override;

private:
    Vector2 mBow{0, 0}, mStern{0, 0};  // the hull's ends, in the parent's coordinates
    float mReach = 0;                  // half the area's width
};
