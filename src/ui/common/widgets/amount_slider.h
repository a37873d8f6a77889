/*
 * An amount picker made of a slider and three buttons, which needs Init for its range and its
 * listener.
 */
#pragma once

#include "engine/ui/progress_bar.h"
#include "ui/common/UI_AmountSlider_Layout.h"

namespace common {

class UI_AmountSlider : public UI_AmountSlider_Layout {
public:
    void Init(int max, int current, Callback<void(int)> onAmountChanged, bool alwaysStartFrom0);
    void SetCurrent(int current);  // doesn't call onAmountChanged

private:
    void Choose(int amount);
    void PlaceBar(float share);

    int mMax = 1, mCurrent = 1;
    Callback<void(int)> mOnAmountChangedListener;
    // The bar's place before PlaceBar first changed it. A length of 0 means that it has not been
    // measured.
    ui::ProgressBar::BarPlace mWholeBar;
};

}  // namespace common
