// The texts of one ship. They come one after the other, however many things happen to it at once. Those that have faded
// serve all ships again.
#pragma once

#include <limits>

#include "engine/ui/component.h"
#include "ui/battle/battle_info_text.h"

class UIBattleInfoTextPool : public Tracked {
public:
    using Text = std::shared_ptr<UIBattleInfoText>;

    // In seconds of the game
    static constexpr float MINIMUM_DELAY_TIME = 0.5f;
    static constexpr float MINIMUM_DAMAGE_DELAY_TIME = 0.05f, MAX_DAMAGE_DELAY_TIME = 1;
    static constexpr float DISPOSE_DELAY = 2;

    // --- The idle texts of all ships; they wait in the recycle root.
    static void sInitialize(ui::Component& recycleRoot);
    static void sDispose();
    static Text sGetNewBattleInfoText();
    static void sRecycle(Text t);

    explicit UIBattleInfoTextPool(ui::Component& parent) : mComponentParent(&parent) {}
    bool IsVisible() const { return mBattleInfoTextCount > 0; }
    void ClearOnRecycle() { mBattleInfoTextCount = 0; }
    void Dispose();  // what waits is never shown

    void ShowBattleInfoHint(ShipObject* hostShip, BattleSkillData& skillInfo);
    void ShowBattleInfoHint(const DamageInfo& damageInfo, const ShipObject* damageSource);
    void ShowBattleInfoHint(ShipObject* hostShip, BattleBuff* buffInfo, bool isSuccess, bool isDebuff, bool isBlocked);
    void ShowBattleInfoHint(const std::string& hintText, BattleInfoTextColorType hintType);

    // Each takes the next free moment, and returns the time until then.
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
