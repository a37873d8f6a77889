// Handles taps, holds and drags on the stage. Positions are in UI units.
#pragma once

#include <optional>
#include <vector>

#include "base/singleton.h"
#include "engine/ui/object.h"
#include "engine/ui/touch_owner.h"

namespace ui {

constexpr float kDragDistance = 12;  // minimum movement for a drag
constexpr float kHoldDistance = 40;  // maximum movement during a long press
constexpr float kSlipDistance = 50;  // maximum movement for a tap that ends on another part of the object
constexpr float kTapDistance = 80;   // maximum movement of a tap

class Touches : public Singleton<Touches>, public Tracked {
public:
    void Begin(int id, const Vector2& position);
    void Move(int id, const Vector2& position);
    void End(int id, const Vector2& position);
    void SetSeveral(bool several) { mSeveral = several; }  // if false, only one finger at a time is handled
    // Cancels all touches, without clicks, drags or long presses.
    void Reset();
    void CancelClick(int id);  // the touch continues, but ends without a click
    bool MayClick(int id);     // whether lifting the finger now would cause a click
    void GiveTo(TouchOwner* owner, int id);
    void DropOwner(const TouchOwner* owner);  // the touch continues, but ends without a click

    // Returns the target, or the object underneath if the target takes only taps.
    static Object* FindDragged(Object* target, const Vector2& position);
    Object* Target() const { return mLastTarget; }  // object under the last touch
    const Vector2& Position() const { return mLastPosition; }
    bool IsAnyDown() const { return !mTouches.empty(); }

    // Raised after the events of the objects under the finger, unless a listener has stopped the event; also if there
    // is no object.
    TouchEvent onBegin, onMove, onEnd, onClick;

    // --- For the toolkit
    void Click(Object* target, const Vector2& position, int id);

private:
    struct Touch {
        int id;
        Vector2 begin, position;
        std::optional<Vector2> stood;
        Ref<Object> target;   // object under the finger when the touch began
        Ref<Object> dragged;  // object that the finger drags when it moves
        std::vector<Ref<Object>> captors;
        Ref<TouchOwner> owner;
        bool beganOnObject = false;
        bool clicks = true, ending = false;
        bool mayDrag = true;
    };

    Touch* Find(int id);
    void Finish(Touch touch, Object* target, bool cancelled);
    void StopGliding(EventContext& context, Object* target);
    void Offer(int id, const Vector2& position);
    Object* ClickTarget(const Touch& touch, Object* end) const;

    std::vector<Touch> mTouches;
    bool mSeveral = true;
    Vector2 mLastPosition{0, 0};
    Ref<Object> mLastTarget;
};

}  // namespace ui
