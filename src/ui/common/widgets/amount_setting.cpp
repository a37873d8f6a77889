/*
 * Keeps an amount between two limits and the text box in step with it. The buttons and the loss of
 * focus go through SetAmount, which clamps the amount and rewrites the text. Typing goes through
 * OnTyped, which can leave the text alone.
 */
#include "ui/common/widgets/amount_setting.h"

#include <algorithm>

#include "base/text.h"
#include "ui/common/UI_Button_Small.h"
#include "ui/common/widgets/input_box.h"

namespace common {

void UI_AmountSetting::Init(int maxAmount, int minAmount, int currentAmount) {
    mMaxAmount = maxAmount;
    mMinAmount = minAmount;
    SetAmount(currentAmount >= minAmount ? currentAmount : maxAmount);
    m_AmountInput->m_InputText->numbersOnly = true;
    m_AmountInput->m_InputText->onChanged.Set(this, &UI_AmountSetting::OnTyped);
    m_AmountInput->m_InputText->onFocusLost.Set(this, [this] { SetAmount(mCurrentAmount); });
    m_Button_Add->onClick.Set(this, [this] { SetAmount(mCurrentAmount + 1); });
    m_Button_Minus->onClick.Set(this, [this] { SetAmount(mCurrentAmount - 1); });
    m_Button_Max->onClick.Set(this, [this] { SetAmount(mMaxAmount); });
}

// Accepts an empty or too low number for now, because the player may still be typing.
void UI_AmountSetting::OnTyped() {
    const std::string& text = m_AmountInput->m_InputText->GetText();
    // Text that gives no number counts as the maximum.
    const int typed = text.empty() ? 0 : ToInt(text).value_or(mMaxAmount);
    // With limits of 10 and 50, typing 2 stores 10 but leaves "2" in the box, so that 25 can
    // follow. Typing 70 becomes 50 at once.
    if (typed >= mMinAmount) SetAmount(typed);
    else mCurrentAmount = mMinAmount;
}

void UI_AmountSetting::SetAmount(int amount) {
    // The maximum is applied last, so it wins if it is below the minimum.
    mCurrentAmount = std::min(std::max(amount, mMinAmount), mMaxAmount);
    m_AmountInput->m_InputText->SetText(std::to_string(mCurrentAmount));
}

}  // namespace common
