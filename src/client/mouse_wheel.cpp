#include "client/mouse_wheel.h"

#include <algorithm>
#include <cmath>

#include "base/under_way.h"
#include "engine/screen.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/slider.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"
#include "engine/waits.h"

namespace {

constexpr float kScrollOfANotch = 120;  // for each notch of the wheel, in units of the UI
constexpr float kSpreadOfANotch = 1.25f;
constexpr int kWheelFingers[] = {-2, -3};

ui::Object* ObjectUnder(const Vector2& pointer) {
    ui::Stage& stage = ui::Stage::Instance();
    return stage.Root().HitTest(
        stage.FromPixels({pointer.x, static_cast<float>(Screen::Instance().height) - pointer.y}));
}

// Returns the innermost scroll pane around the object that touches could scroll, or null.
ui::ScrollPane* PaneAround(ui::Object* object) {
    for (; object; object = object->Parent()) {
        const auto* component = dynamic_cast<ui::Component*>(object);
        ui::ScrollPane* pane = component ? component->GetScrollPane() : nullptr;
        if (pane && pane->CanScroll()) return pane;
    }
    return nullptr;
}

bool IsOnSlider(const ui::Object* object) {
    while (object && !dynamic_cast<const ui::Slider*>(object)) object = object->Parent();
    return object != nullptr;
}

}  // namespace

void MouseWheel::Turn(const Vector2& pointer, float notches) {
    if (!mIsPinching && ui::Touches::Instance().IsAnyDown()) return;
    ui::TapRest::Instance().LiftFinger();
    ui::Object* const object = ObjectUnder(pointer);
    // Scroll only lists. Maps, which scroll in both directions, are zoomed below.
    if (ui::ScrollPane* pane = PaneAround(object); pane && pane->vertical != pane->horizontal) {
        pane->SetPosition(pane->Position() -
                          (pane->vertical ? Vector2(0, 1) : Vector2(1, 0)) * notches * kScrollOfANotch);
        return;
    }
    if (IsOnSlider(object)) return;  // touches would move the slider to the pointer
    mNotchesToPinch = std::clamp(mNotchesToPinch + notches, -8.0f, 8.0f);
    if (!mIsPinching) Pinch(pointer);
}

void MouseWheel::GiveWay() {
    if (!mIsPinching) return;
    Tasks::Instance().StopAllOf(*this);
    Lift();
}

// Simulates two fingers close to the pointer, so that both touch the same object. They move between two frames, because
// scenes miss movements that happen after their update.
Task<> MouseWheel::Pinch(Vector2 pointer) {
    mIsPinching = true;
    mCenter = pointer;
    mReach = {4, 0};
    Both(&Fingers::Down);
    // The simulated fingers hardly move, so lifting them could count as a click.
    for (const int finger : kWheelFingers) ui::Touches::Instance().CancelClick(finger);
    co_await EndOfFrame();
    while (mNotchesToPinch != 0) {
        const float notches = std::clamp(mNotchesToPinch, -0.5f, 0.5f);
        mNotchesToPinch -= notches;
        mReach *= std::pow(kSpreadOfANotch, notches);
        Both(&Fingers::Move);
        co_await EndOfFrame();
    }
    Lift();
}

void MouseWheel::Both(void (Fingers::*act)(int, const Vector2&)) {
    (Fingers::Instance().*act)(kWheelFingers[0], mCenter - mReach);
    (Fingers::Instance().*act)(kWheelFingers[1], mCenter + mReach);
    underWay.work = "a pinch";
}

void MouseWheel::Lift() {
    Both(&Fingers::Up);
    mNotchesToPinch = 0;
    mIsPinching = false;
}
