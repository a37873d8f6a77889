// Base class of all ship bars. After Initialize, a bar follows its ship automatically.
#pragma once

#include <unordered_map>

#include "battle/rules/battle_types.h"
#include "config/attributes.h"
#include "engine/tween.h"

struct VirtualBuff;

namespace battle {
class UI_ShipBuff;
}

namespace ui {
class List;
class Object;
class ProgressBar;
}  // namespace ui

class UIStateBarBase : public Tracked {
public:
    static constexpr const char* SplitterThin = "ui://78ipr4mbrffii3";
    static constexpr const char* SplitterThick = "ui://78ipr4mbrffii4";

    virtual ~UIStateBarBase() = default;

    // May be called again for another ship without ClearOnRecycle, as it first drops the old
    // listeners. mParts and mOriginalWidth must be set before.
    virtual void Initialize(ShipObject& hostShip);
    virtual void ClearOnRecycle();
    virtual void Dispose() { ClearOnRecycle(); }
    ShipObject* HostShip() const { return mHostShipObject; }  // null while the bar is unused

    void UpdateMaxHpBar();
    void UpdateHpBar(float currentHp);
    // Returns the hit points in percent.
    float UpdateHpAndShieldBar(float maxHp, float currentHp, float currentShield);
    void UpdateHpAndShieldBarImmediately(float maxHp, float currentHp, float currentShield);
    void UpdateActionBar(float currentAction);
    void UpdateActionOnUI(float percent);

protected:
    // Raw pointers that start as null. ClearOnRecycle works even then, because the buff list is
    // tested before use and the other parts are not touched.
    struct Parts {
        ui::ProgressBar *hp, *drain, *shield, *action;
        ui::Object* limit;  // covers the end of the bar if the maximum hit points were lowered
        ui::List *splitters, *buffs;
    };

    void SetBarWidth(float width);
    // Lets a subclass alter the hit points' percentage before it is shown. The result also becomes
    // the target of the drain bar, but the shield bar ignores it.
    virtual float ShownPercent(float hpPercent) const { return hpPercent; }

    Parts mParts{};
    // Width at the full maximum, from which shortened widths are calculated.
    float mOriginalWidth = 0;

private:
    void RegisterEvent();
    void UnregisterEvent();
    void OnShipAttributeChanged(EnumShipInfoAttr attr, float value);
    // The shield is part of the total that the bars are scaled to, so a change moves the hit
    // points and the splitters too.
    void OnShieldChanged() { UpdateMaxHpBar(); }
    void OnUpdateMaxHpDecreaseChanged();
    void ShowSplitters(float hpAndShield);
    void StopDrain();

    void OnShipBuffUpdated(BattleBuff* buff);
    void OnShipBuffRemoved(BattleBuff* buff);
    void OnShipVirtualBuffUpdated(const VirtualBuff& buff);
    void OnShipVirtualBuffRemoved(const VirtualBuff& buff);
    void OnBattleRoundBegin();
    void ShowBuff(battle::UI_ShipBuff*& icon, const std::string& picture, int turns);
    battle::UI_ShipBuff* AddNewBuff();
    void RemoveBuff(battle::UI_ShipBuff* icon);
    void ClearBuffs();

    Ref<ShipObject> mHostShipObject;
    std::unordered_map<BattleBuff*, battle::UI_ShipBuff*> mBuffList;
    // Keyed by BuffId, so virtual buffs with equal ids share one icon.
    std::unordered_map<int, battle::UI_ShipBuff*> mVirtualBuffList;
    Ref<Tween> mHpChangeAnimTweener;
};
