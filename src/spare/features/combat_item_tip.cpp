/*
 * Fills a battle tip with an item's name and description and controls its visibility, starting
 * hidden.
 */
#include "spare/features/combat_item_tip.h"

#include "items/item_kinds.h"
#include "ui/battle/UI_CombatItemTip.h"

UIBattleCombatItemTip::UIBattleCombatItemTip(battle::UI_CombatItemTip* tipUI) : mUICombatItemTip(tipUI) { Hide(); }

void UIBattleCombatItemTip::ShowTip(const UniversalItemData& itemData) {
    if (!mUICombatItemTip) return;
    mUICombatItemTip->m_ItemNameText->SetText(itemData.LocalizationName());
    mUICombatItemTip->m_ItemNameDescription->SetText(itemData.LocalizationDesc());
    mUICombatItemTip->SetVisible(true);
}

void UIBattleCombatItemTip::Hide() {
    if (mUICombatItemTip) mUICombatItemTip->SetVisible(false);
}

// Only drops the reference, without hiding the tip. Later calls of ShowTip and Hide then do
// nothing.
void UIBattleCombatItemTip::Dispose() { mUICombatItemTip = nullptr; }
