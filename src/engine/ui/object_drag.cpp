/*
 * Moves an object so that the point gripped at the start stays under the finger, and raises its
 * onDragMove and onDragEnd.
 */
#include "engine/ui/object_drag.h"

#include "engine/ui/component.h"

namespace ui {

namespace {

Vector2 InParent(const Object& object, const Vector2& finger) {
    return object.Parent() ? object.Parent()->StageToLocal(finger) : finger;
}

}  // namespace

ObjectDrag::ObjectDrag(Object& object, const Vector2& finger)
    : mObject(object), mGrip(InParent(object, finger) - object.Position()) {}

void ObjectDrag::OnTouchMoved(EventContext& context) {
    // Finger (30, 20) in the parent and grip (5, 5) give the position (25, 15).
    mObject.SetPosition(InParent(mObject, context.position) - mGrip);
    context.sender = &mObject;
    mObject.onDragMove.Raise(context);
}

void ObjectDrag::OnTouchReleased(EventContext& context) {
    context.sender = &mObject;
    mObject.onDragEnd.Raise(context);
}

}  // namespace ui
