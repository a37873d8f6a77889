/*
 * Connects the icon, amount text and cost state of several button layouts to the shared price
 * logic when a button is constructed. From then on that logic writes into these parts, and the
 * battle button also switches its title between pages for one and two prices. The energy methods
 * take another path: they leave the check to the listener and fill in the amount themselves.
 */
#include "ui/common/prices/price_buttons.h"

#include "config/system_config.h"
#include "engine/ui/controller.h"
#include "engine/ui/loader.h"
#include "engine/ui/text.h"

namespace common {

void UI_Button_CommonWithValue::OnConstructed() { SetComponents(*this, {m_currencyIcon, m_Text_Amount, m_cost_state}); }

void UI_Button_Combat::OnConstructed() {
    SetComponents(*this, {m_currencyIcon, m_Text_Amount, m_cost_state});
    SetMultiItemComponents({m_multiIcon1, m_multiText1, m_multi1_state}, {m_multiIcon2, m_multiText2, m_multi2_state});
}

void UI_Button_Combat::SetNationWarEnergyAmount(int amount, bool isEnough) {
    LeaveCostToListener();
    ShowSmallIconAndAmount(SystemConfig::NationWarDummyEnergyItemType, amount);
    // Page 1 means that the player cannot pay, so the flag is inverted: true selects page 0, false
    // page 1.
    m_cost_state->SetSelectedIndex(!isEnough);
}

void UI_Button_BattleWithValue::OnConstructed() {
    SetComponents(*this, {m_currencyIcon, m_Value, m_cost_state});
    SetMultiItemComponents({m_multiIcon1, m_multiValue1, m_multi1_state},
                           {m_multiIcon2, m_multiValue2, m_multi2_state});
}

// Hides the base method, which is not virtual, so a call through a base pointer sets the price
// without changing the title page.
void UI_Button_BattleWithValue::SetUniversalItem(const Cost& cost) {
    CommonWithValueButtonController::SetUniversalItem(cost);
    m_title->SetSelectedPage(Page_title::price);
}

void UI_Button_BattleWithValue::SetMultiUniversalItem(const Cost& first, const Cost& second) {
    CommonWithValueButtonController::SetMultiUniversalItem(first, second);
    m_title->SetSelectedPage(Page_title::prices);
}

void UI_Button_BattleWithValue::SetNationWarEnergyAmount(int amount, bool isEnough) {
    m_title->SetSelectedPage(Page_title::price);
    LeaveCostToListener();
    ShowSmallIconAndAmount(SystemConfig::NationWarDummyEnergyItemType, amount);
    m_cost_state->SetSelectedIndex(!isEnough);
}

void UI_Button_BattleWithValue::SetDoomTowerEnergyAmount(int amount, int itemId) {
    m_title->SetSelectedPage(Page_title::price);
    LeaveCostToListener();
    if (amount != 0) return ShowSmallIconAndAmount(itemId, amount);
    ShowIcon("");
    m_Value->SetVisible(false);
}

void UI_Button_ValueAndIcon::OnConstructed() { SetComponents(*this, {m_icon, m_title, m_cost_state}); }

void UI_SummonButtonPanel::SetPanelInfo(const CommonWithValueButtonController::Cost& price) {
    m_SummonButton->SetUniversalItem(price, true);
    // Must follow the call above, because the check takes no price of its own.
    m_SummonButton->CheckUniversalItemEnough();
}

}  // namespace common
