#pragma once

#include "engine/ui/object.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class ObjectDrag final : public TouchOwner {
public:
    ObjectDrag(Object& object, const Vector2& finger);  // `finger` is a position on the stage

    void OnTouchMoved(EventContext& context) override;
    void OnTouchReleased(EventContext& context) override;

private:
    Object& mObject;
    Vector2 mGrip;  // from the object's position to the finger, in its parent's units
};

}  // namespace ui
