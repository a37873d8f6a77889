/*
 * Lets the player choose a quantity of one item, from 0 to the owned amount. The slider holds the
 * number being edited; the buttons and the slider itself go through UpdateSelectNum, which keeps
 * the value in range and refreshes the label. Continue copies the slider into mCurrentNum before
 * hiding, whereas the other ways of closing leave it alone.
 */
#include "ui/crews/sell_expertise_select_num_window.h"

#include <algorithm>

#include "items/item_kinds.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SelectExpertise_Num_Transition.h"

void UISellExpertiseSelectNumWindow::Init() {
    using Self = UISellExpertiseSelectNumWindow;
    UIWindow::Init();
    mPanel = mMain->m_SelectExpertise_Num;
    HideOnClick({mMain->m_Bg, mPanel->m_Bg->m_Button_Close, mPanel->m_Button_Cancel});
    mPanel->m_Slider->wholeSteps = true;
    mPanel->m_Slider->onChanged.Add(this, &Self::OnSliderChanged);
    mPanel->m_Button_Add->onClick.Add(this, &Self::OnAddButtonClick);
    mPanel->m_Button_Minus->onClick.Add(this, &Self::OnMinusButtonClick);
    mPanel->m_Button_Max->onClick.Add(this, &Self::OnMaxButtonClick);
    mPanel->m_Button_Continue->onClick.Add(this, &Self::OnContinueButtonClick);
}

void UISellExpertiseSelectNumWindow::SetItem(int currentNum, const std::shared_ptr<CrewEnchantItemData>& item) {
    mPanel->m_Item->SetCommonItemData(item);
    mPanel->m_Item->SetCommonItemTipsType(CommonItemTipsType::None);
    mCurrentNum = static_cast<int>(std::min<int64_t>(item->Amount, currentNum));
    // The maximum must be set before the value, because UpdateSelectNum clamps to it; a maximum
    // left from an earlier item could cut the new number.
    mPanel->m_Slider->SetMax(static_cast<float>(item->Amount));
    UpdateSelectNum(static_cast<float>(mCurrentNum));
}

void UISellExpertiseSelectNumWindow::UpdateSelectNum(float num) {
    ui::Slider& slider = *mPanel->m_Slider;
    slider.SetValue(std::clamp(num, 0.0f, slider.Max()));
    mPanel->m_Num->SetText(fmt::format("{:.0f}/{:.0f}", slider.Value(), slider.Max()));
}

void UISellExpertiseSelectNumWindow::OnAddButtonClick() { UpdateSelectNum(mPanel->m_Slider->Value() + 1); }

void UISellExpertiseSelectNumWindow::OnMinusButtonClick() { UpdateSelectNum(mPanel->m_Slider->Value() - 1); }

void UISellExpertiseSelectNumWindow::OnMaxButtonClick() { UpdateSelectNum(mPanel->m_Slider->Max()); }

void UISellExpertiseSelectNumWindow::OnSliderChanged() { UpdateSelectNum(mPanel->m_Slider->Value()); }

void UISellExpertiseSelectNumWindow::OnContinueButtonClick() {
    mCurrentNum = static_cast<int>(mPanel->m_Slider->Value());
    Hide();
}

// Cancelling and confirming both end here, so OnClose runs after either and can read CurrentNum
// for the result.
void UISellExpertiseSelectNumWindow::Hide() {
    UIWindow::Hide();
    OnClose();
}

WINDOW(UISellExpertiseSelectNumWindow, .blurred = true)
