// The window of a component onto its content when that is larger: the finger drags it, and it glides on by itself.
#pragma once

#include "engine/tween.h"
#include "engine/ui/object.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class ScrollPane final : public TouchOwner {
public:
    explicit ScrollPane(Component& owner) : mOwner(owner) {}

    bool horizontal = false, vertical = true;  // which ways it scrolls
    bool touchable = true;                     // whether the finger scrolls it
    bool bounces = true;                       // at its ends

    const Vector2& ContentSize() const { return mContentSize; }
    void SetContentSize(const Vector2& size);  // the place is kept
    Vector2 ViewSize() const;

    // Whether a finger moves it anywhere: also one that lies between its rows.
    bool CanScroll() const { return touchable && Range() != Vector2(0, 0); }

    const Vector2& Position() const { return mPosition; }  // of the content that stands in the upper left corner
    void SetPosition(const Vector2& position, bool animated = false);
    // 0 at the start, 1 at the end.
    float ShareY() const { return Share(1); }
    void SetShareX(float share, bool animated = false);
    void SetShareY(float share, bool animated = false);
    // Scrolls no further than needed, or until the place comes first.
    void ScrollToView(const Rect& place, bool animated = false, bool asFirst = false);
    bool IsInView(const Object& child) const;

    Event<> onScroll;

    bool IsGliding() const;  // by itself, and not yet nearly there
    bool IsDragged() const { return mDragged; }
    void CancelDrag();

    // A component whose child "grip" shows the place and can be dragged.
    void SetScrollBar(Component* bar, bool isVertical = true);

    // --- For the toolkit
    bool Takes(const EventContext& context) const;  // a drag in a direction in which there is more to see
    void OnTouchMoved(EventContext& context) override;
    void OnTouchReleased(EventContext& context) override;
    void ContentMoved(const Vector2& distance);  // it goes on showing the same part, even in the middle of a drag
    void OnResized() { MoveTo(Clamped(mPosition)); }

private:
    struct Bar {
        Ref<Component> component;
        int axis;
    };

    float Share(int axis) const;
    Vector2 Range() const;  // how far it can scroll
    Vector2 Clamped(const Vector2& position) const;
    void MoveTo(const Vector2& position);
    void GlideTo(const Vector2& position, float seconds);
    void StopGliding();
    void UpdateBar(const Bar& bar);
    void OnGripMoved(const Bar& bar);

    Component& mOwner;
    Vector2 mContentSize{0, 0}, mPosition{0, 0};
    Ref<Tween> mGlide;
    Vector2 mGlideEnd{0, 0}, mMovedInGlide{0, 0};
    std::vector<Bar> mBars;

    bool mDragged = false;
    Vector2 mGrip{0, 0};   // the content's point under the finger
    Vector2 mSpeed{0, 0};  // units a second
    Vector2 mLastPosition{0, 0};
    double mLastTime = 0;
};

}  // namespace ui
