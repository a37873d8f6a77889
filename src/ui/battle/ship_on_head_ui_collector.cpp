/*
 * Keeps everything that floats over one ship: its bar or a boss's name plate, the hints, the
 * battle texts and a touch area on the hull. The bar's layout is created asynchronously, so it may
 * arrive before or after Initialize sets the ship, and whichever comes second calls InitStateBar.
 * ClearOnRecycle detaches the ship and the listeners, after which Initialize can assign another
 * ship. Taps on any of the touchable parts end in the same handler, which passes the ship on.
 */
#include "ui/battle/ship_on_head_ui_collector.h"

#include "battle/battle.h"
#include "battle/rules/damage_info.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "ui/battle/UI_BossNameBar.h"
#include "ui/battle/UI_ShipBar.h"
#include "ui/battle/UI_ShipBarShort.h"
#include "ui/battle/hull_touch_area.h"
#include "ui/battle/over_the_sea.h"
#include "ui/common/UI_ObjectAnchor.h"

UIShipOnHeadUICollector::UIShipOnHeadUICollector(ui::Component& parent, bool isShort)
    : mIsShortBar(isShort),
      mRootAnchor(*common::UI_ObjectAnchor::CreateInstance()),
      mHullArea(ui::Make<HullTouchArea>()),
      mHoldOnHull(*mHullArea),
      mHoldOnBar(mRootAnchor),
      mColorHint(mRootAnchor),
      mCombatItemHint(mRootAnchor),
      mBattleInfoTextPool(mRootAnchor) {
    constexpr float kNoTap = 0.6f;  // seconds; a longer touch is not a tap
    mHoldOnHull.trigger = mHoldOnBar.trigger = kNoTap;
    parent.AddChild(&mRootAnchor);
    // Index 0 puts the area behind the parent's other children, so it does not cover them. It
    // stays hidden until ShowColorHint.
    parent.AddChildAt(mHullArea, 0);
    mHullArea->SetVisible(false);
    // The collector may be gone when the layout arrives. Nobody would own the component then, so
    // it is disposed here.
    const auto onCreated = Unguarded([self = Ref<UIShipOnHeadUICollector>(this)](auto* component) {
        if (component && self) self->OnBarCreated(component);
        else if (component) component->Dispose();
    });
    if (isShort) battle::UI_ShipBarShort::CreateInstanceFromAB(onCreated);
    else battle::UI_ShipBar::CreateInstanceFromAB(onCreated);
}

template <class Layout>
void UIShipOnHeadUICollector::OnBarCreated(Layout* component) {
    mStateBar = std::make_unique<ShipStateBarOf<Layout>>(*component);
    mBar = component;
    mBar->SetVisible(false);
    // Index 0 keeps the bar behind the hints and texts.
    mRootAnchor.AddChildAt(mBar, 0);
    if (mHost) InitStateBar();
}

// Null until the bar has loaded, and also when the collector uses the short layout.
UIShipStateBar* UIShipOnHeadUICollector::StateBar() const { return dynamic_cast<UIShipStateBar*>(mStateBar.get()); }

UIShipStateBarShort* UIShipOnHeadUICollector::StateBarShort() const {
    return dynamic_cast<UIShipStateBarShort*>(mStateBar.get());
}

std::string UIShipOnHeadUICollector::NameOf(const ShipObject& ship) {
    return fmt::format("{}_{}", ship.IsPlayerSide() ? "Ally" : "Enemy", ship.SlotIndexOnBattleField + 1);
}

void UIShipOnHeadUICollector::Initialize(ShipObject& ship, battle::UI_BossNameBar* bossName) {
    // Must be set first, because InitStateBar and HideColorHint both read it.
    mHost = &ship;
    mBossName = bossName;
    mRootAnchor.SetName(NameOf(ship));
    // If the bar has not loaded yet, OnBarCreated does this later.
    if (mStateBar) InitStateBar();
    HideColorHint();
    if (bossName) mRootAnchor.AddChildAt(bossName, 0);
}

void UIShipOnHeadUICollector::SetInitialPos() { mRootAnchor.SetPosition(kFarOffTheScreen); }

// Needs both the ship and the loaded bar. It adds listeners, which ClearOnRecycle takes away again
// before the next ship.
void UIShipOnHeadUICollector::InitStateBar() {
    mColorHint.SetTouchArea(mBossName, mIsShortBar, mHost->IsPlayerSide());
    mColorHint.ColorHint().onClick.Add(this, &UIShipOnHeadUICollector::OnClickShipStateBar);
    mHullArea->onClick.Add(this, &UIShipOnHeadUICollector::OnClickShipStateBar);
    const float barY = mIsShortBar ? SHIP_BAR_SHORT_OFFSET : 0;
    const float hintY = mBossName ? BOSS_COLOR_HINT_HEIGHT_OFFSET : SHIP_COLOR_HINT_HEIGHT_OFFSET + barY;
    mColorHint.ColorHint().SetY(hintY);
    mCombatItemHint.CombatItemHint().SetY(hintY);
    // A boss shows its name plate in place of the bar, so the state bar is not initialized for it.
    if (mBossName) {
        mBar->SetVisible(false);
        InitBossNameBar();
        Hang(*mBossName, BOSS_NAME_OFFSET);
    } else {
        mStateBar->Initialize(*mHost);
        Hang(*mBar, barY);
    }
}

void UIShipOnHeadUICollector::Hang(ui::Component& bar, float y) {
    // The pivot also serves as the anchor, so x = 0 centres the bar on the root anchor.
    bar.SetPivot(0.5f, 0.5f, true);
    bar.SetPosition(0, y);
    bar.SetVisible(mHost->IsAlive());  // wrecks have no bar
    bar.onClick.Add(this, &UIShipOnHeadUICollector::OnClickShipStateBar);
}

void UIShipOnHeadUICollector::InitBossNameBar() {
    // Color types start at 1 and controller pages at 0: type 3 selects page 2.
    mBossName->m_BossColor->m_Property_color->SetSelectedIndex(mHost->Row().color_type - 1);
    mBossName->m_BossNameText->SetText(mHost->Data().LocShipName());
    mBossName->m_ShipTypeIcon->SetUrl(mHost->Row().ShipTypeIconPath());
    mBossName->m_BossLevelText->SetText(std::to_string(mHost->Data().ShipLevel));
}

void UIShipOnHeadUICollector::ClearOnRecycle() {
    if (mBar) {
        mBar->SetVisible(false);
        mBar->onClick.Clear();
        mStateBar->ClearOnRecycle();
    }
    mColorHint.ClearOnRecycle();
    mHullArea->onClick.Clear();
    // Must run while `mHost` is still set, or the pending revive hint of a sunk ship would stay.
    HideColorHint();
    mCombatItemHint.HideCombatItemHint();
    mBattleInfoTextPool.ClearOnRecycle();
    mHost = nullptr;
    battle::UI_BossNameBar* plate = std::exchange(mBossName, nullptr);
    if (!plate) return;
    // Removes this collector's listener alone, unlike the Clear on its own bar, because the plate
    // may already serve another boss.
    plate->onClick.Remove(this);
    if (plate->Parent() != &mRootAnchor) return;  // another boss already uses this name bar
    plate->SetVisible(false);
    mRootAnchor.RemoveChild(plate);
}

void UIShipOnHeadUICollector::Dispose() {
    if (mStateBar) mStateBar->Dispose();
    mColorHint.Dispose();
    mCombatItemHint.Dispose();
    mBattleInfoTextPool.Dispose();
    // The hull area is a child of the parent, not of the root anchor, so it needs its own Dispose.
    mHullArea->Dispose();
    mRootAnchor.Dispose();
}

void UIShipOnHeadUICollector::SetBarVisible(bool visible) {
    if (mBossName) mBossName->SetVisible(visible);
    else if (mBar) mBar->SetVisible(visible);
}

// UpdatePosition moves the anchor only while this is true. A new element must be added here, or it
// would stay at an old position when shown alone.
bool UIShipOnHeadUICollector::IsVisible() const {
    return (mBar && mBar->Visible()) || (mBossName && mBossName->Visible()) || mColorHint.Visible() ||
           mCombatItemHint.Visible() || mBattleInfoTextPool.IsVisible();
}

void UIShipOnHeadUICollector::UpdatePosition(const Vector3& shipPosition) {
    if (IsVisible()) PlaceHighOver(mRootAnchor, shipPosition);
}

void UIShipOnHeadUICollector::FollowHull() {
    if (mHost && mHullArea->Visible()) mHullArea->Follow(mHost->View().GetHull());
}

// The place in the parent's coordinates, or an empty one while the bar is not loaded or hidden.
// For a boss or a visible color hint, the top moves up and the bottom stays: with the anchor at y
// 300 and the hint at -60, the top is 200, and a bottom of 310 gives a height of 110.
Rect UIShipOnHeadUICollector::BarPlace() const {
    constexpr float kPinAboveItsPlace = 40;
    if (!mBar) return {};
    const ui::Object& bar = mBossName ? static_cast<const ui::Object&>(*mBossName) : *mBar;
    if (!bar.Visible()) return {};
    Rect place = bar.Place();
    place.x += mRootAnchor.X();
    place.y += mRootAnchor.Y();
    if (!mBossName && !mColorHint.Visible()) return place;
    const float top = mRootAnchor.Y() + mColorHint.ColorHint().Y() - kPinAboveItsPlace;
    return {place.x, top, place.width, place.Bottom() - top};
}

Rect UIShipOnHeadUICollector::WholeBarPlace() const {
    constexpr float kName = 16, kBuffs = 34;
    const Rect bar = BarPlace();
    // An empty place is returned unchanged, since the margins would give it a size. A bar of 100 x
    // 20 at (50, 200) becomes 116 x 54 at (50, 166).
    return bar.IsEmpty() ? bar : Rect{bar.x, bar.y - kBuffs, bar.width + kName, bar.height + kBuffs};
}

// The smallest rectangle around hull and bar. A hull from (100, 200) to (180, 240) and a bar from
// (90, 150) to (190, 170) give 100 x 90 at (90, 150). An empty bar is left out, because its zero
// corner would stretch the result.
Rect UIShipOnHeadUICollector::ShipPlace() const {
    const Rect hull = mHullArea->Place(), bar = BarPlace();
    const Vector2 least = glm::min(Vector2(hull.x, hull.y), Vector2(bar.x, bar.y));
    const Vector2 size = glm::max(hull.End(), bar.End()) - least;
    return bar.IsEmpty() ? hull : Rect{least.x, least.y, size.x, size.y};
}

void UIShipOnHeadUICollector::ShowColorHint(ShipColorAgainstEffectType colorEffectType, int index) {
    mColorHint.ShowColorHint(colorEffectType, index);
    mHullArea->SetVisible(true);
    // Makes the player's own ships tappable too, until HideColorHint restores the usual state.
    mRootAnchor.SetTouchable(true);
    if (mHost && !mHost->IsAlive()) mHost->ShowPendingReviveHint();
}

void UIShipOnHeadUICollector::HideColorHint() {
    mColorHint.HideColorHint();
    mHullArea->SetVisible(false);
    // The bars of the player's ships ignore taps, which are meant for targets behind them.
    mRootAnchor.SetTouchable(!mHost || !mHost->IsPlayerSide());
    if (mHost && !mHost->IsAlive()) mHost->HidePendingReviveHint();
}

// The damage text comes first. The skill text follows on request, and just for strong or weak
// hits.
void UIShipOnHeadUICollector::ShowBattleInfoHint(const DamageInfo& damageInfo, bool showSkillStateHint,
                                                 const ShipObject* damageSource) {
    Texts().ShowBattleInfoHint(damageInfo, damageSource);
    if (!showSkillStateHint) return;
    if (damageInfo.SkillState == BattleSkillStateOnTarget::Strong)
        Texts().ShowBattleInfoHint(Loc<l_ship_skills_raw>("LOC_BATTLELOG_STRONG_HIT"), BattleInfoTextColorType::Strong);
    if (damageInfo.SkillState == BattleSkillStateOnTarget::Weak)
        Texts().ShowBattleInfoHint(Loc<l_ship_skills_raw>("LOC_BATTLELOG_WEAK_HIT"), BattleInfoTextColorType::Weak);
}

void UIShipOnHeadUICollector::OnClickShipStateBar() {
    // Without a ship, as after ClearOnRecycle, a tap does nothing.
    if (mHost) Hub().OnShipClicked(mHost);
}
