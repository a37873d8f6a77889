/*
 * Popup for picking a quantity of one item: call SetItem with a starting number, then read
 * CurrentNum from OnClose.
 */
#pragma once

#include "ui/framework/ui_window.h"

class CrewEnchantItemData;

namespace lobby {
class UI_SelectExpertise_Num;
class UI_SelectExpertise_Num_Transition;
}  // namespace lobby

class UISellExpertiseSelectNumWindow : public WindowOf<lobby::UI_SelectExpertise_Num_Transition> {
public:
    Callback<void()> OnClose;  // also called after a cancellation

    void SetItem(int currentNum, const std::shared_ptr<CrewEnchantItemData>& item);
    int CurrentNum() const { return mCurrentNum; }  // changes only when the player confirms
    void Hide() override;

private:
    void Init() override;
    void OnAddButtonClick();
    void OnMinusButtonClick();
    void OnMaxButtonClick();
    void OnSliderChanged();
    void OnContinueButtonClick();
    void UpdateSelectNum(float num);

    lobby::UI_SelectExpertise_Num* mPanel = nullptr;
    // Starts as the number given to SetItem, capped at the owned amount: 8 with 5 owned gives 5.
    // Cancelling keeps it.
    int mCurrentNum = 0;
};
