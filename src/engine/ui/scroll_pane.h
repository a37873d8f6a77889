// Scrolls content that is larger than its component.
#pragma once

#include "engine/tween.h"
#include "engine/ui/object.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class ScrollPane final : public TouchOwner {
public:
    explicit ScrollPane(Component& owner) : mOwner(owner) {}

    bool horizontal = false, vertical = true;
    bool touchable = true;
    bool bounces = true;  // the content can be pulled a little beyond its ends

    const Vector2& ContentSize() const { return mContentSize; }
    void SetContentSize(const Vector2& size);  // keeps the scroll position
    Vector2 ViewSize() const;

    bool CanScroll() const { return touchable && Range() != Vector2(0, 0); }

    const Vector2& Position() const { return mPosition; }  // point of the content in the pane's upper left corner
    void SetPosition(const Vector2& position, bool animated = false);
    // Scroll position from 0 at the start to 1 at the end.
    float ShareY() const { return Share(1); }
    void SetShareX(float share, bool animated = false);
    void SetShareY(float share, bool animated = false);
    // Scrolls only until the place is visible, or with asFirst until it is at the start of the view.
    void ScrollToView(const Rect& place, bool animated = false, bool asFirst = false);
    bool IsInView(const Object& child) const;

    Event<> onScroll;

    bool IsGliding() const;  // false when it has nearly stopped
    bool IsDragged() const { return mDragged; }
    void CancelDrag();

    // The component's child "grip" shows the position and can be dragged.
    void SetScrollBar(Component* bar, bool isVertical = true);

    // --- For the toolkit
    bool Takes(const EventContext& context) const;  // whether the drag goes in a direction that can be scrolled
    void OnTouchMoved(EventContext& context) override;
    void OnTouchReleased(EventContext& context) override;
    void ContentMoved(const Vector2& distance);
    void OnResized() { MoveTo(Clamped(mPosition)); }

private:
    struct Bar {
        Ref<Component> component;
        int axis;
    };

    float Share(int axis) const;
    Vector2 Range() const;  // the maximum scroll position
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
    Vector2 mGrip{0, 0};   // point of the content under the finger
    Vector2 mSpeed{0, 0};  // units per second
    Vector2 mLastPosition{0, 0};
    double mLastTime = 0;
};

}  // namespace ui
