// Selects a value within a range, for filters of ascended ships. Hidden if there is only one value.
#pragma once

#include "ui/common/UI_AscendFilter_Item_Layout.h"

namespace common {

class UI_AscendFilter_Item : public UI_AscendFilter_Item_Layout {
public:
    void InitData(int min, int max, int cur, Callback<void(int)> valueChanged);

    // Returns false if the value is already at its limit.
    bool AddValue() { return Choose(mCurValue + 1); }
    bool MinusValue() { return Choose(mCurValue - 1); }
    bool SetMaxValue() { return mCurValue < mMaxValue && Choose(mMaxValue); }

private:
    bool Choose(int value);
    void UpdateValue(int value);

    int mMinValue = 0, mMaxValue = 0, mCurValue = 0;
    Callback<void(int)> mOnValueChanged;
};

}  // namespace common
