// The texts that report events over a ship, such as a new buff. They appear one after the other.
#pragma once

#include <limits>

#include "engine/ui/component.h"
#include "ui/battle/battle_info_text.h"

class UIBattleInfoTextPool : public Tracked {
public:
    using Text = std::shared_ptr<UIBattleInfoText>;

    // Between two texts, in game seconds.
    static constexpr float MINIMUM_DELAY_TIME = 0.5f;
    static constexpr float MINIMUM_DAMAGE_DELAY_TIME = 0.05f, MAX_DAMAGE_DELAY_TIME = 1;
    static constexpr float DISPOSE_DELAY = 2;

    // --- Idle texts for all ships, stored in the recycle root.
    static void sInitialize(ui::Component& recycleRoot);
    static void sDispose();
    static Text sGetNewBattleInfoText();
    static void sRecycle(Text t);

    explicit UIBattleInfoTextPool(ui::Component& parent) : mComponentParent(&parent) {}
    bool IsVisible() const { return mBattleInfoTextCount > 0; }
    void ClearOnRecycle() { mBattleInfoTextCount = 0; }
    void Dispose();  // also discards pending texts

    void ShowBattleInfoHint(ShipObject* hostShip, BattleSkillData& skillInfo);
    void ShowBattleInfoHint(const DamageInfo& damageInfo, const ShipObject* damageSource);
    void ShowBattleInfoHint(ShipObject* hostShip, BattleBuff* buffInfo, bool isSuccess, bool isDebuff, bool isBlocked);
    void ShowBattleInfoHint(const std::string& hintText, BattleInfoTextColorType hintType);

    // Reserves the next free moment for a text, and returns the delay until then.
    float UpdateHintTime();
    float UpdateDamageHintTime();

    Text GetNewBattleInfo();
    void ReturnBattleInfoDelay(Text t, float delay);
    void ReturnBattleInfo(Text t);
    void TryAddDelayedTween(float delay, Callback<void()> callback, bool ignoreTimeScale);

private:
    static constexpr double kNever = std::numeric_limits<double>::lowest();

    void InItsTurn(Callback<void()> show);
    void ShowNew(const std::function<void(UIBattleInfoText&)>& fill);

    Ref<ui::Component> mComponentParent;
    int mBattleInfoTextCount = 0;
    double mLastHintTime = kNever, mLastDamageHintTime = kNever;
};
