/*
 * Keeps a ship's bar in step with the ship through listeners. Initialize binds the ship, draws its
 * state once and then registers; from then on attribute events redraw hit points, action or bar
 * width, shield events redraw the hit points, and buff events edit the icon list. Lost hit points
 * are shown by a drain bar that slides down behind the new value. Buff icons come from a pool and
 * are tracked in two maps, which are rebuilt at every round start. ClearOnRecycle undoes all this
 * so that the bar can serve another ship.
 */
#include "ui/battle/state_bar_base.h"

#include "battle/battle.h"
#include "engine/ui/animations.h"
#include "framework/settings/global_define.h"
#include "ui/battle/UI_ShipBuff.h"
#include "ui/common/skill_tips/skill_buffs.h"

void UIStateBarBase::Initialize(ShipObject& hostShip) {
    // Has to run while mHostShipObject is still the former ship, or a reused bar would go on
    // reacting to that ship.
    UnregisterEvent();
    mHostShipObject = &hostShip;
    // Removes any shortening left over from the former ship.
    SetBarWidth(mOriginalWidth);
    UpdateActionBar(hostShip.ActionValue());
    UpdateMaxHpBar();
    OnBattleRoundBegin();
    RegisterEvent();
}

// The ship is forgotten last because UnregisterEvent needs it to find the listeners.
void UIStateBarBase::ClearOnRecycle() {
    UnregisterEvent();
    ClearBuffs();
    StopDrain();
    mHostShipObject = nullptr;
}

// Needs a ship. Each listener added here needs its counterpart in UnregisterEvent.
void UIStateBarBase::RegisterEvent() {
    ShipObject& ship = *mHostShipObject;
    ship.OnShipShieldChangedListener.Add(this, &UIStateBarBase::OnShieldChanged);
    ship.Data().Attribute().OnAttributeChangedEvent.Add(this, &UIStateBarBase::OnShipAttributeChanged);
    ship.BuffManager().OnUpdateBuffListener.Add(this, &UIStateBarBase::OnShipBuffUpdated);
    ship.BuffManager().OnRemoveBuffListener.Add(this, &UIStateBarBase::OnShipBuffRemoved);
    ship.SkillManager().OnUpdateVirtualBuffListener.Add(this, &UIStateBarBase::OnShipVirtualBuffUpdated);
    ship.SkillManager().OnRemoveVirtualBuffListener.Add(this, &UIStateBarBase::OnShipVirtualBuffRemoved);
    Hub().OnBattleRoundBeginListener.Add(this, &UIStateBarBase::OnBattleRoundBegin);
}

void UIStateBarBase::UnregisterEvent() {
    // The round listener belongs to the battle, not to the ship, so it is removed even if the ship
    // is already gone. The hub is used only while a battle manager exists.
    if (BattleManager::sInstance) Hub().OnBattleRoundBeginListener.Remove(this);
    if (!mHostShipObject) return;
    ShipObject& ship = *mHostShipObject;
    ship.OnShipShieldChangedListener.Remove(this);
    ship.Data().Attribute().OnAttributeChangedEvent.Remove(this);
    ship.BuffManager().OnUpdateBuffListener.Remove(this);
    ship.BuffManager().OnRemoveBuffListener.Remove(this);
    ship.SkillManager().OnUpdateVirtualBuffListener.Remove(this);
    ship.SkillManager().OnRemoveVirtualBuffListener.Remove(this);
}

void UIStateBarBase::OnShipAttributeChanged(EnumShipInfoAttr attr, float value) {
    switch (attr) {
        case Attr::HP: return UpdateMaxHpBar();
        case Attr::BATTLE_CURRENT_HP: return UpdateHpBar(value);
        case Attr::BATTLE_CURRENT_ACTION: return UpdateActionBar(value);
        case Attr::BATTLE_MAX_HP_DECREASE: return OnUpdateMaxHpDecreaseChanged();
        default: break;
    }
}

void UIStateBarBase::UpdateActionBar(float currentAction) {
    // Values beyond the time needed to act stay at 100 percent: half of MaxTimeToActInBattle gives
    // 50, twice as much still gives 100.
    UpdateActionOnUI(std::min(currentAction / SystemConfig::MaxTimeToActInBattle, 1.0f) * 100);
}

void UIStateBarBase::UpdateActionOnUI(float percent) { mParts.action->SetValue(percent); }

// --- Hit points

void UIStateBarBase::UpdateMaxHpBar() {
    const ShipObject& ship = *mHostShipObject;
    const float maxHp = ship.GetShipAttribute(Attr::HP), shield = ship.GetCurrentShield();
    UpdateHpAndShieldBarImmediately(maxHp, std::min(ship.GetCurrentHp(), maxHp), shield);
    ShowSplitters(maxHp + shield);
}

void UIStateBarBase::ShowSplitters(float hpAndShield) {
    using namespace GlobalDefine;
    // The count also divides the width below, so the lower bound must be above zero.
    const int count = std::clamp(Truncate<int>(hpAndShield / HP_PER_GRID_ON_HP_BAR), MIN_GRID_COUNT_ON_HP_BAR,
                                 MAX_GRID_COUNT_ON_HP_BAR);
    ui::List& marks = *mParts.splitters;
    // Hit points and shield change often but the count seldom does, so the marks are rebuilt only
    // when it differs.
    if (marks.ChildCount() == count) return;
    marks.RemoveChildrenToPool();
    ui::ListLayout layout = marks.Layout();
    // Truncated to a whole number: a width of 200 with 7 marks gives a gap of 28.
    layout.gap = std::trunc(marks.Width() / static_cast<float>(count));
    marks.SetLayout(layout);
    for (int i = 0; i < count; ++i)
        marks.AddItemFromPool(i % SPLITTER_COUNT_PER_BIG_GRID_ON_HP_BAR == 0 ? SplitterThick : SplitterThin);
}

// Both bars are scaled to maximum plus shield, and the shield bar includes the hit points, so only
// its end beyond them stands for the shield. With 60 of 100 hit points and a shield of 20 the
// whole is 120, which gives 50 and about 66.7 percent. kTiny prevents a division by zero.
float UIStateBarBase::UpdateHpAndShieldBar(float maxHp, float currentHp, float currentShield) {
    const float whole = std::max(maxHp + currentShield, kTiny);
    const float hpPercent = ShownPercent(currentHp / whole * 100);
    mParts.hp->SetValue(hpPercent);
    mParts.shield->SetValue((currentHp + currentShield) / whole * 100);
    return hpPercent;
}

// The drain is stopped first, or a running animation would overwrite the value set here.
void UIStateBarBase::UpdateHpAndShieldBarImmediately(float maxHp, float currentHp, float currentShield) {
    StopDrain();
    mParts.drain->SetValue(UpdateHpAndShieldBar(maxHp, currentHp, currentShield));
}

void UIStateBarBase::UpdateHpBar(float currentHp) {
    // The old value must be read before UpdateHpAndShieldBar replaces it.
    const float maxHp = mHostShipObject->GetRealMaxHp(), before = mParts.hp->Value();
    const float now = UpdateHpAndShieldBar(maxHp, std::min(currentHp, maxHp), mHostShipObject->GetCurrentShield());
    StopDrain();
    // Without a loss the drain bar jumps to the new value. After a loss it slides there from its
    // own value, not from `before`, because it may still lag behind from an earlier hit.
    if (now >= before) return mParts.drain->SetValue(now);
    mHpChangeAnimTweener = &ui::Animate(mParts.drain->Value(), now, 1,
                                        Guard(this, [this](float value) { mParts.drain->SetValue(value); }));
}

void UIStateBarBase::StopDrain() {
    if (mHpChangeAnimTweener) mHpChangeAnimTweener->Kill();
}

void UIStateBarBase::OnUpdateMaxHpDecreaseChanged() {
    // The width shrinks with the real maximum: 750 of 1000 turns a width of 120 into 90, and the
    // limit part covers the other 30. A ratio near zero restores the full width. The divisor is at
    // least 1 to avoid dividing by zero.
    const float ratio = mHostShipObject->GetRealMaxHp() / std::max(mHostShipObject->GetShipAttribute(Attr::HP), 1.0f);
    SetBarWidth(ratio < 0.001f ? mOriginalWidth : std::trunc(ratio * mOriginalWidth));
}

void UIStateBarBase::SetBarWidth(float width) {
    for (ui::ProgressBar* bar : {mParts.hp, mParts.drain, mParts.shield}) bar->SetWidth(width);
    mParts.limit->SetWidth(mOriginalWidth - width);
}

// --- Buffs

void UIStateBarBase::OnShipBuffUpdated(BattleBuff* buff) {
    // For a new buff the map inserts a null icon, which ShowBuff fills through the reference.
    ShowBuff(mBuffList[buff], buff->IconPathRaw(), buff->LeftDuration());
}

void UIStateBarBase::OnShipVirtualBuffUpdated(const VirtualBuff& buff) {
    ShowBuff(mVirtualBuffList[buff.BuffId], buff.IconPathRaw, buff.LeftDuration);
}

void UIStateBarBase::OnShipBuffRemoved(BattleBuff* buff) {
    // Taking the entry out of the map yields the icon in the same step. A buff without an entry
    // gives an empty handle, and nothing happens.
    if (const auto shown = mBuffList.extract(buff)) RemoveBuff(shown.mapped());
}

void UIStateBarBase::OnShipVirtualBuffRemoved(const VirtualBuff& buff) {
    if (const auto shown = mVirtualBuffList.extract(buff.BuffId)) RemoveBuff(shown.mapped());
}

void UIStateBarBase::OnBattleRoundBegin() {
    // Clearing comes before the test for a ship, so a bar without one ends up with no icons.
    ClearBuffs();
    if (!mHostShipObject) return;
    for (BattleBuff* buff : mHostShipObject->BuffManager().GetAllBuffList()) OnShipBuffUpdated(buff);
    for (const VirtualBuff& buff : mHostShipObject->SkillManager().GetAllVirtualBuffList())
        OnShipVirtualBuffUpdated(buff);
}

void UIStateBarBase::ShowBuff(battle::UI_ShipBuff*& icon, const std::string& picture, int turns) {
    // The picture is set only when the icon is created; later updates change just the turns. If no
    // icon could be created, the entry stays null and the next update tries again.
    if (!icon && (icon = AddNewBuff())) icon->m_icon->SetUrl(BuffIconUrl(picture));
    if (icon) icon->m_title->SetText(std::to_string(turns));
}

battle::UI_ShipBuff* UIStateBarBase::AddNewBuff() {
    return dynamic_cast<battle::UI_ShipBuff*>(mParts.buffs->AddItemFromPool());
}

void UIStateBarBase::RemoveBuff(battle::UI_ShipBuff* icon) {
    if (icon) mParts.buffs->RemoveChildToPool(icon);
}

// Icons and maps must be cleared together. A pointer left in a map would refer to a pooled icon
// that may already show another buff.
void UIStateBarBase::ClearBuffs() {
    if (mParts.buffs) mParts.buffs->RemoveChildrenToPool();
    mBuffList.clear();
    mVirtualBuffList.clear();
}
