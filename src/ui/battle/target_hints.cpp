/*
 * Wraps two markers, each created once, added to the given parent and kept hidden until needed.
 * The colour marker chooses its look through two controllers, one for the touch area and one for
 * the effectiveness, and plays a looping animation while visible. The item marker is only shown
 * and hidden.
 */
#include "ui/battle/target_hints.h"

#include "ui/battle/UI_AtkColorHint.h"
#include "ui/battle/UI_CombatItemTarget.h"

UIBattleColorEffectHint::UIBattleColorEffectHint(ui::Component& parent)
    : mColorHint(battle::UI_AtkColorHint::CreateInstance()) {
    parent.AddChild(mColorHint);
    HideColorHint();
}

void UIBattleColorEffectHint::Dispose() {
    if (mColorHint) mColorHint->Dispose();
}

ui::Component& UIBattleColorEffectHint::ColorHint() const { return *mColorHint; }
// Removes every click handler, so a reused marker does not trigger its former user's action. The
// marker itself is kept.
void UIBattleColorEffectHint::ClearOnRecycle() { mColorHint->onClick.Clear(); }
bool UIBattleColorEffectHint::Visible() const { return mColorHint->Visible(); }

void UIBattleColorEffectHint::SetVisible(bool visible) {
    // Without this return, a repeated ShowColorHint would restart the animation from the
    // beginning.
    if (visible == Visible()) return;
    mColorHint->SetVisible(visible);
    if (visible) mColorHint->m_Bob->Play(ui::Transition::kForever, 0);
    else mColorHint->m_Bob->Stop();
}

void UIBattleColorEffectHint::SetTouchArea(bool isBoss, bool isShort, bool isPlayerShip) {
    using Area = battle::UI_AtkColorHint::Page_c2;
    // The order matters: a boss takes precedence over a short bar, and a short bar over the side,
    // so a player ship with a short bar gets short_bar.
    mColorHint->m_c2->SetSelectedPage(isBoss         ? Area::boss
                                      : isShort      ? Area::short_bar
                                      : isPlayerShip ? Area::player
                                                     : Area::enemy);
}

void UIBattleColorEffectHint::ShowColorHint(ShipColorAgainstEffectType colorEffectType, int index) {
    using enum ShipColorAgainstEffectType;
    using Page = battle::UI_AtkColorHint::Page_c1;
    // Any type other than strong or normal is shown as weak.
    mColorHint->m_c1->SetSelectedPage(colorEffectType == ColorEffectStrong   ? Page::strong
                                      : colorEffectType == ColorEffectNormal ? Page::normal
                                                                             : Page::weak);
    mColorHint->m_ShipIndex->SetText(std::to_string(index));
    SetVisible(true);
}

UIBattleCombatItemHint::UIBattleCombatItemHint(ui::Component& parent)
    : mCombatItemHint(battle::UI_CombatItemTarget::CreateInstance()) {
    parent.AddChild(mCombatItemHint);
    HideCombatItemHint();
}

void UIBattleCombatItemHint::Dispose() {
    if (mCombatItemHint) mCombatItemHint->Dispose();
}

ui::Component& UIBattleCombatItemHint::CombatItemHint() const { return *mCombatItemHint; }
bool UIBattleCombatItemHint::Visible() const { return mCombatItemHint->Visible(); }
void UIBattleCombatItemHint::SetVisible(bool visible) { mCombatItemHint->SetVisible(visible); }
