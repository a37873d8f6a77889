// Markers over ships that can be selected as the target of a skill or a combat item.
#pragma once

#include "base/tracked.h"
#include "config/ship_kinds.h"

namespace battle {
class UI_AtkColorHint;
class UI_CombatItemTarget;
}  // namespace battle

namespace ui {
class Component;
}  // namespace ui

// The marker's colour shows how effective the acting ship is against the marked one.
class UIBattleColorEffectHint {
public:
    explicit UIBattleColorEffectHint(ui::Component& parent);
    void Dispose();

    ui::Component& ColorHint() const;
    void SetTouchArea(bool isBoss, bool isShort, bool isPlayerShip);
    void ClearOnRecycle();

    bool Visible() const;
    void SetVisible(bool visible);
    void ShowColorHint(ShipColorAgainstEffectType colorEffectType, int index);
    void HideColorHint() { SetVisible(false); }

private:
    Ref<battle::UI_AtkColorHint> mColorHint;
};

class UIBattleCombatItemHint {
public:
    explicit UIBattleCombatItemHint(ui::Component& parent);
    void Dispose();

    ui::Component& CombatItemHint() const;
    bool Visible() const;
    void SetVisible(bool visible);
    void ShowCombatItemHint() { SetVisible(true); }
    void HideCombatItemHint() { SetVisible(false); }

private:
    Ref<battle::UI_CombatItemTarget> mCombatItemHint;
};
