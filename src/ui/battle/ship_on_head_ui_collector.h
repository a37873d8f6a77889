// All that floats over one ship: its bar or, of a boss, its name; the pins that mark it as a target; its texts.
#pragma once

#include "engine/rect.h"
#include "engine/ui/long_press.h"
#include "ui/battle/battle_info_text_pool.h"
#include "ui/battle/ship_state_bar.h"
#include "ui/battle/target_hints.h"

namespace battle {
class UI_BossNameBar;
}

class HullTouchArea;

class UIShipOnHeadUICollector : public Tracked {
public:
    // From the anchor, downwards
    static constexpr float BOSS_NAME_OFFSET = -50, SHIP_BAR_SHORT_OFFSET = 30;
    static constexpr float SHIP_COLOR_HINT_HEIGHT_OFFSET = -100, BOSS_COLOR_HINT_HEIGHT_OFFSET = -100;

    static std::string NameOf(const ShipObject& ship);  // of its anchor, for scripts: Ally_1, Enemy_3

    UIShipOnHeadUICollector(ui::Component& parent, bool isShort);  // its bar comes in a later frame
    void Initialize(ShipObject& ship, battle::UI_BossNameBar* bossName);
    void SetInitialPos();  // far off the screen
    void ClearOnRecycle();
    void Dispose();

    bool IsShortBar() const { return mIsShortBar; }
    ui::Component& RootAnchor() const { return mRootAnchor; }
    UIShipStateBar* StateBar() const;
    UIShipStateBarShort* StateBarShort() const;
    battle::UI_BossNameBar* BossName() const { return mBossName; }
    HullTouchArea& HullArea() const { return *mHullArea; }

    bool IsVisible() const;  // any of it
    bool IsTarget() const { return mColorHint.Visible(); }
    void UpdatePosition(const Vector3& shipPosition);
    void FollowHull();           // where she takes taps
    Rect BarPlace() const;       // in the parent, with the pin; a boss's always has room for hers
    Rect WholeBarPlace() const;  // with room for a long name and for buffs, whether there are any or not
    Rect ShipPlace() const;      // of both, in the parent: all that a player would tap
    void ShowShipBar() { SetBarVisible(true); }
    void HideShipBar() { SetBarVisible(false); }

    void ShowColorHint(ShipColorAgainstEffectType colorEffectType, int index);
    void HideColorHint();
    void ShowCombatItemHint() { mCombatItemHint.ShowCombatItemHint(); }
    void HideCombatItemHint() { mCombatItemHint.HideCombatItemHint(); }

    UIBattleInfoTextPool& Texts() { return mBattleInfoTextPool; }
    // The number, and with the hint whether the hit was strong or weak.
    void ShowBattleInfoHint(const DamageInfo& damageInfo, bool showSkillStateHint, const ShipObject* damageSource);

private:
    template <class Layout>
    void OnBarCreated(Layout* component);
    void InitStateBar();
    void InitBossNameBar();
    void Hang(ui::Component& bar, float y);
    void SetBarVisible(bool visible);
    void OnClickShipStateBar();

    const bool mIsShortBar;
    ui::Component& mRootAnchor;
    HullTouchArea* const mHullArea;         // behind all bars
    ui::LongPress mHoldOnHull, mHoldOnBar;  // who holds her to learn more does not fire at her
    UIBattleColorEffectHint mColorHint;
    UIBattleCombatItemHint mCombatItemHint;
    UIBattleInfoTextPool mBattleInfoTextPool;
    std::unique_ptr<UIStateBarBase> mStateBar;
    ui::Component* mBar = nullptr;  // the component of that
    battle::UI_BossNameBar* mBossName = nullptr;
    Ref<ShipObject> mHost;
};
