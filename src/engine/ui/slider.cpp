/*
 * Turns the horizontal position of a finger into a value between Min and Max, and puts the grip at
 * the matching point of the bar. After a touch begins, mFinger passes its moves to MoveTo, so
 * pressing and dragging share one path.
 */
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/touches.h"

namespace ui {

Slider::Slider() {
    SetCatchesTouches(true);
    onTouchBegin.Add(this, [this](EventContext& context) {
        // Takes the touch, so that a list around the slider does not scroll.
        Touches::Instance().GiveTo(&mFinger, context.touchId);
        MoveTo(context.position);
    });
}

void Slider::BindMembers() {
    mGrip = GetChild("grip");
    ProgressBar::BindMembers();
}

void Slider::MoveTo(const Vector2& finger) {
    const float length = Bar().length;
    // With Min 0, Max 10, start 20 and length 200, a finger at local x 70 gives share 0.25 and
    // value 2.5, or 3 with wholeSteps.
    const float share = length > 0 ? std::clamp((StageToLocal(finger).x - Bar().start) / length, 0.0f, 1.0f) : 0;
    float value = Min() + (Max() - Min()) * share;
    if (wholeSteps) value = std::round(value);
    if (value == Value()) return;
    SetValue(value);
    onChanged.Raise();
}

void Slider::ShowValue() {
    ProgressBar::ShowValue();
    if (mGrip) mGrip->SetX(Bar().start + Bar().length * Share() - (mGrip->PivotIsAnchor() ? 0 : mGrip->Width() / 2));
}

}  // namespace ui
