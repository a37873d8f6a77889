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
    m_AmountInput->m_InputText->onChanged.Set(
        this, [this] { SetAmount(ToInt(m_AmountInput->m_InputText->GetText()).value_or(0)); });
    m_Button_Add->onClick.Set(this, [this] { SetAmount(mCurrentAmount + 1); });
    m_Button_Minus->onClick.Set(this, [this] { SetAmount(mCurrentAmount - 1); });
    m_Button_Max->onClick.Set(this, [this] { SetAmount(mMaxAmount); });
}

void UI_AmountSetting::SetAmount(int amount) {
    mCurrentAmount = std::min(std::max(amount, mMinAmount), mMaxAmount);
    m_AmountInput->m_InputText->SetText(std::to_string(mCurrentAmount));
}

}  // namespace common
