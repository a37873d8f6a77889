/*
 * Lets the player choose a whole number with a slider or buttons. The choices end in UpdateValue,
 * which stores the number, moves the slider, picks the page for a limit or the values between, and
 * tells the listener.
 */
#include "ui/common/widgets/ascend_filter_item.h"

#include "engine/ui/controller.h"
#include "engine/ui/slider.h"
#include "ui/common/UI_Button_Small.h"
#include "ui/common/UI_Slider.h"

namespace common {

void UI_AscendFilter_Item::InitData(int min, int max, int cur, Callback<void(int)> valueChanged) {
    mMinValue = min;
    mMaxValue = max;
    mOnValueChanged = std::move(valueChanged);
    SetVisible(max > min);
    // A range such as 3 to 3 leaves no choice, so 3 is reported right away. If max is below min,
    // nothing is reported.
    if (min == max) mOnValueChanged(max);
    if (max <= min) return;
    m_Slider->SetMin(static_cast<float>(min));
    m_Slider->SetMax(static_cast<float>(max));
    m_Slider->wholeSteps = true;
    m_Slider->onChanged.Set(this, [this] { UpdateValue(static_cast<int>(m_Slider->Value())); });
    m_Button_Add->onClick.Set(this, [this] { AddValue(); });
    m_Button_Minus->onClick.Set(this, [this] { MinusValue(); });
    m_Button_Max->onClick.Set(this, [this] { SetMaxValue(); });
    // Comes last because it needs the limits and the listener, which is called with the starting
    // value during InitData.
    UpdateValue(cur);
}

bool UI_AscendFilter_Item::Choose(int value) {
    // At 5 in a range of 1 to 5, adding asks for 6, which is refused without a call to the
    // listener.
    if (value < mMinValue || value > mMaxValue) return false;
    UpdateValue(value);
    return true;
}

void UI_AscendFilter_Item::UpdateValue(int value) {
    mCurValue = value;
    m_Slider->SetValue(static_cast<float>(value));
    m_c1->SetSelectedPage(value == mMinValue ? Page_c1::least : value == mMaxValue ? Page_c1::most : Page_c1::between);
    mOnValueChanged(value);
}

}  // namespace common
