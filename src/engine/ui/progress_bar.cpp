/*
 * Keeps the child "bar" in step with the value, the range and the component's size. BindMembers
 * measures the bar as laid out, which counts as its place at the maximum; each later change ends
 * in ShowValue, which does nothing without a bar.
 */
#include "engine/ui/progress_bar.h"

#include <algorithm>

#include "engine/ui/image.h"

namespace ui {

void ProgressBar::BindMembers() {
    mBar = GetChild("bar");
    if (mBar) mPlace = {mBar->Width(), Width() - mBar->Width(), mBar->X()};
    // Not in OnSized, because the child is only resized after it.
    onSizeChanged.Add(this, &ProgressBar::ShowValue);
    ShowValue();
}

// An empty or reversed range gives 0 instead of dividing by zero.
float ProgressBar::Share() const { return mMax > mMin ? std::clamp((mValue - mMin) / (mMax - mMin), 0.0f, 1.0f) : 0; }

void ProgressBar::SetTo(float& field, float value) {
    if (field == value) return;
    field = value;
    ShowValue();
}

void ProgressBar::SetMin(float min) { SetTo(mMin, min); }
void ProgressBar::SetMax(float max) { SetTo(mMax, max); }
void ProgressBar::SetValue(float value) { SetTo(mValue, value); }

void ProgressBar::SetBar(const BarPlace& place) {
    mPlace = place;
    ShowValue();
}

void ProgressBar::OnSized() {
    Component::OnSized();
    // The margin stays fixed: a bar of 180 in a component of 200 has margin 20, so at width 300
    // its full length is 280.
    mPlace.length = Width() - mPlace.margin;
}

void ProgressBar::ShowValue() {
    if (!mBar) return;
    mBar->SetX(mPlace.start);
    if (auto* image = dynamic_cast<Image*>(mBar)) {
        image->SetWidth(mPlace.length);
        image->SetAmount(Share());
    } else {
        mBar->SetWidth(mPlace.length * Share());
    }
}

}  // namespace ui
