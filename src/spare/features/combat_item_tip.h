/*
 * Declares a controller for a tip widget, which it refers to and which may be missing.
 */
#pragma once

#include "base/tracked.h"

class UniversalItemData;

namespace battle {
class UI_CombatItemTip;
}

class UIBattleCombatItemTip {
public:
    explicit UIBattleCombatItemTip(battle::UI_CombatItemTip* tipUI);
    void ShowTip(const UniversalItemData& itemData);
    void Hide();
    void Dispose();

private:
    Ref<battle::UI_CombatItemTip> mUICombatItemTip;
};
