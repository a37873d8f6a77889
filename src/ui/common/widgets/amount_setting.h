// A number that the player types or steps up and down.
#pragma once

#include "ui/common/UI_AmountSetting_Layout.h"

namespace common {

class UI_AmountSetting : public UI_AmountSetting_Layout {
public:
    void Init(int maxAmount, int minAmount,
              int currentAmount);  // a current amount below the least one stands for the most
    int CurrentAmount() const { return mCurrentAmount; }

private:
    void OnTyped();
    void SetAmount(int amount);

    int mMaxAmount = 0, mMinAmount = 0, mCurrentAmount = 0;
};

}  // namespace common
