#include "client/mouse_wheel.h"

#include <algorithm>
#include <cmath>

#include "base/under_way.h"
#include "engine/fingers.h"
#include "engine/screen.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "engine/waits.h"

namespace {

constexpr float kScrollOfANotch = 120;  // units of the UI
constexpr float kSpreadOfANotch = 1.25f;
constexpr int kWheelFingers[] = {-2, -3};

// The innermost one that a finger could move.
ui::ScrollPane* PaneUnder(const Vector2& pointer) {
    ui::Stage& stage = ui::Stage::Instance();
    const Vector2 point = stage.FromPixels({pointer.x, static_cast<float>(Screen::Instance().height) - pointer.y});
    for (ui::Object* object = stage.Root().HitTest(point); object; object = object->Parent()) {
        const auto* component = dynamic_cast<ui::Component*>(object);
        ui::ScrollPane* pane = component ? component->GetScrollPane() : nullptr;
        if (!pane || !pane->touchable) continue;
        const Vector2 hidden = pane->ContentSize() - pane->ViewSize();
        if ((pane->vertical && hidden.y > 0) || (pane->horizontal && hidden.x > 0)) return pane;
    }
    return nullptr;
}

}  // namespace

void MouseWheel::Turn(const Vector2& pointer, float notches) {
    if (!mIsPinching && ui::Touches::Instance().IsAnyDown()) return;
    // A map that scrolls both ways is dragged, and the wheel zooms it.
    if (ui::ScrollPane* pane = PaneUnder(pointer); pane && pane->vertical != pane->horizontal) {
        pane->SetPosition(pane->Position() -
                          (pane->vertical ? Vector2(0, 1) : Vector2(1, 0)) * notches * kScrollOfANotch);
        return;
    }
    mNotchesToPinch = std::clamp(mNotchesToPinch + notches, -8.0f, 8.0f);
    if (!mIsPinching) Pinch(pointer);
}

// The fingers stay close to the pointer, so that both are on what it points at. They move between two frames, as real
// ones do: a scene would not see what they did after its update.
Task<> MouseWheel::Pinch(Vector2 center) {
    mIsPinching = true;
    Fingers& fingers = Fingers::Instance();
    Vector2 reach(4, 0);
    const auto both = [&](void (Fingers::*act)(int, const Vector2&)) {
        (fingers.*act)(kWheelFingers[0], center - reach);
        (fingers.*act)(kWheelFingers[1], center + reach);
        underWay.work = "a pinch";
    };
    both(&Fingers::Down);
    for (const int finger : kWheelFingers) ui::Touches::Instance().CancelClick(finger);
    co_await EndOfFrame();
    while (mNotchesToPinch != 0) {
        const float notches = std::clamp(mNotchesToPinch, -0.5f, 0.5f);
        mNotchesToPinch -= notches;
        reach *= std::pow(kSpreadOfANotch, notches);
        both(&Fingers::Move);
        co_await EndOfFrame();
    }
    both(&Fingers::Up);
    mIsPinching = false;
}
