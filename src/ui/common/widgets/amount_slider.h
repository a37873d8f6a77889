// An amount that the player slides or steps to.
#pragma once

#include "engine/ui/progress_bar.h"
#include "ui/common/UI_AmountSlider_Layout.h"

namespace common {

class UI_AmountSlider : public UI_AmountSlider_Layout {
public:
    // The slider's left end stands for 1, or with alwaysStartFrom0 for nothing at all.
    void Init(int max, int current, Callback<void(int)> onAmountChanged, bool alwaysStartFrom0);
    void SetCurrent(int current);  // tells nobody

private:
    void Choose(int amount);
    void PlaceBar(float share);

    int mMax = 1, mCurrent = 1;
    Callback<void(int)> mOnAmountChangedListener;
    ui::ProgressBar::BarPlace mWholeBar;
};

}  // namespace common
