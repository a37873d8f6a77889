// Takes the taps on a ship's hull, as the player sees it: an unseen band from bow to stern.
#pragma once

#include "battle/rules/ship_view.h"
#include "engine/ui/object.h"

class HullTouchArea : public ui::Object {
public:
    void Follow(const ShipView::Hull& hull);  // in each frame

    ui::Object* HitTest(const Vector2& stagePoint) override;

private:
    Vector2 mBow{0, 0}, mStern{0, 0};  // in the parent
    float mReach = 0;                  // to both sides of the line between them
};
