#pragma once

#include "ui/common/UI_AmountSetting_Layout.h"

namespace common {

class UI_AmountSetting : public UI_AmountSetting_Layout {
public:
    // If currentAmount is below the minimum, the maximum is selected.
    void Init(int maxAmount, int minAmount, int currentAmount);
    int CurrentAmount() const { return mCurrentAmount; }

private:
    void OnTyped();
    void SetAmount(int amount);

    int mMaxAmount = 0, mMinAmount = 0, mCurrentAmount = 0;
};

}  // namespace common
