// The UI over a ship in a battle: its state bar or a boss's name, the target markers, and texts about events.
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
    // Positions on the y axis, relative to mRootAnchor.
    static constexpr float BOSS_NAME_OFFSET = -50, SHIP_BAR_SHORT_OFFSET = 30;
    static constexpr float SHIP_COLOR_HINT_HEIGHT_OFFSET = -100, BOSS_COLOR_HINT_HEIGHT_OFFSET = -100;

    static std::string NameOf(const ShipObject& ship);  // the ship's name in scripts, such as "Ally_1"

    UIShipOnHeadUICollector(ui::Component& parent, bool isShort);  // creates the bar asynchronously
    void Initialize(ShipObject& ship, battle::UI_BossNameBar* bossName);
    void SetInitialPos();  // moves the UI outside the screen
    void ClearOnRecycle();
    void Dispose();

    bool IsShortBar() const { return mIsShortBar; }
    ui::Component& RootAnchor() const { return mRootAnchor; }
    UIShipStateBar* StateBar() const;
    UIShipStateBarShort* StateBarShort() const;
    battle::UI_BossNameBar* BossName() const { return mBossName; }
    HullTouchArea& HullArea() const { return *mHullArea; }

    bool IsVisible() const;
    bool IsTarget() const { return mColorHint.Visible(); }
    void UpdatePosition(const Vector3& shipPosition);
    void FollowHull();           // moves the touch area over the ship's hull
    Rect BarPlace() const;       // in the parent's coordinates; includes the target marker
    Rect WholeBarPlace() const;  // like BarPlace, with room for a long name and buffs
    Rect ShipPlace() const;      // in the parent's coordinates; covers the hull and the bar, which react to taps
    void ShowShipBar() { SetBarVisible(true); }
    void HideShipBar() { SetBarVisible(false); }

    void ShowColorHint(ShipColorAgainstEffectType colorEffectType, int index);
    void HideColorHint();
    void ShowCombatItemHint() { mCombatItemHint.ShowCombatItemHint(); }
    void HideCombatItemHint() { mCombatItemHint.HideCombatItemHint(); }

    UIBattleInfoTextPool& Texts() { return mBattleInfoTextPool; }
    // With showSkillStateHint, also shows whether the hit was strong or weak.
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
    HullTouchArea* const mHullArea;         // drawn behind all bars
    ui::LongPress mHoldOnHull, mHoldOnBar;  // a long press shows details instead of attacking
    UIBattleColorEffectHint mColorHint;
    UIBattleCombatItemHint mCombatItemHint;
    UIBattleInfoTextPool mBattleInfoTextPool;
    std::unique_ptr<UIStateBarBase> mStateBar;
    ui::Component* mBar = nullptr;
    battle::UI_BossNameBar* mBossName = nullptr;
    Ref<ShipObject> mHost;
};
