#pragma once

#include "ui/common/UI_AmountSetting_Layout.h"

namespace common {

class UI_AmountSetting : public UI_AmountSetting_Layout {
public:
    void Init(int maxAmount, int minAmount,
              int currentAmount);  // if below the minimum, the maximum is selected
    int CurrentAmount() const { return mCurrentAmount; }

private:
    void OnTyped();
    void SetAmount(int amount);

    int mMaxAmount = 0, mMinAmount = 0, mCurrentAmount = 0;
};

}  // namespace common
