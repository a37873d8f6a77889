/*
 * Lets the player choose an amount with a slider or with buttons. Their handlers go through
 * Choose, which passes a changed amount to SetCurrent and then to the listener.
 */
#include "ui/common/widgets/amount_slider.h"

#include <algorithm>

#include "engine/ui/graph.h"
#include "engine/ui/slider.h"
#include "ui/common/UI_Button_Small.h"
#include "ui/common/UI_Slider.h"

namespace common {

void UI_AmountSlider::Init(int max, int current, Callback<void(int)> onAmountChanged, bool alwaysStartFrom0) {
    mMax = std::max(max, 1);
    const float top = mMax < 2 ? 1.01f : static_cast<float>(mMax);  // must be above the slider's minimum, 1
    // Measured once, because PlaceBar changes the bar, and a second Init would otherwise shorten
    // the shortened bar again.
    if (mWholeBar.length == 0) mWholeBar = m_Slider->Bar();
    // With a maximum of 5 the share is 4/5: the slider takes the right four fifths of the bar, and
    // the gray fifth stands for the step from 0 to 1.
    PlaceBar(alwaysStartFrom0 ? (top - 1) / top : 1);
    m_Slider->SetMin(1);
    m_Slider->SetMax(top);
    m_Slider->wholeSteps = true;
    SetCurrent(current);
    mOnAmountChangedListener = std::move(onAmountChanged);

    // The button goes down to 0, one below the slider's own minimum.
    m_Button_Minus->onClick.Set(this, [this] { Choose(std::max(mCurrent - 1, 0)); });
    m_Button_Add->onClick.Set(this, [this] { Choose(std::min(mCurrent + 1, mMax)); });
    m_Button_Max->onClick.Set(this, [this] { Choose(mMax); });
    m_Slider->onChanged.Set(this, [this] { Choose(static_cast<int>(m_Slider->Value())); });
}

// A gray part at the left end of the bar represents the values below 1.
void UI_AmountSlider::PlaceBar(float share) {
    const float missing = (1 - share) * mWholeBar.length;
    m_Slider->SetBar({mWholeBar.length * share, mWholeBar.margin + missing, mWholeBar.start + missing});
    m_Slider->m_barBg->SetWidth(missing);
}

void UI_AmountSlider::SetCurrent(int current) {
    mCurrent = current;
    m_Slider->SetValue(static_cast<float>(current));
}

void UI_AmountSlider::Choose(int amount) {
    // A drag within the same whole step, or a button pressed at its limit, doesn't reach the
    // listener.
    if (amount == mCurrent) return;
    SetCurrent(amount);
    mOnAmountChangedListener(amount);
}

}  // namespace common
