// Creates the UI over the head of each ship in a battle, and reuses it for the next wave.
#pragma once

#include <deque>

#include "ui/battle/ship_on_head_ui_collector.h"
#include "ui/battle/text_places.h"

class UIShipOnHeadUICollectorPool : public Tracked {
public:
    using Collector = UIShipOnHeadUICollector;

    explicit UIShipOnHeadUICollectorPool(ui::Component& uiParent);
    void Dispose();

    void OnShipLoaded(ShipObject& ship, bool isBoss);
    void OnShipUnloaded(const ShipObject* ship);
    void OnShipDead(const ShipObject* ship);
    void OnShipRevive(const ShipObject* ship);
    void UpdatePosition(const Rect& bossBar);  // call every frame
    std::vector<Rect> BarPlaces() const;
    std::vector<BattleTextPlaces::Text> ShownTexts() const;

    void ShowShipColorHint(const ShipObject* target, ShipColorAgainstEffectType colorEffectType, int index);
    void ShowShipCombatItemHint(const ShipObject* target);
    void HideAllColorHints();
    void HideAllCombatItemHints();

    void ShowBattleInfoHint(BattleSkillData& skillInfo);
    void ShowBattleInfoHint(const DamageInfo& damageInfo, bool showSkillStateHint, const ShipObject* damageSource);
    void ShowBattleInfoHint(ShipObject* hostShip, BattleBuff* buffInfo, bool isSuccess, bool isDebuff, bool isBlocked);
    void ShowBattleInfoHint(const ShipObject* targetShip, const std::string& hintText,
                            BattleInfoTextColorType hintType);

    ui::Component* GetUIShipClickArea(const ShipObject* target) const;  // null if the ship's bar is short or not loaded
    Collector* Find(const ShipObject* ship) const;                      // null if the ship has no UI

private:
    struct InUse {
        Ref<ShipObject> ship;
        std::unique_ptr<Collector> collector;
        float shift = 0;  // how far the bar is moved down to avoid others; negative for up
    };

    void KeepBarsApart(const Rect& bossBar);
    std::unique_ptr<Collector> GetShipOnHeadUICollector(const ShipObject& ship);
    void ReturnShipOnHeadUICollector(std::unique_ptr<Collector> c);

    ui::Component& mUIParent;
    std::vector<InUse> mShipOnHeadUIList;
    std::deque<std::unique_ptr<Collector>> mPool, mShortBarPool;
    Ref<battle::UI_BossNameBar> mBossNameBar;
};
