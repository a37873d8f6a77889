// Lists the ships of both fleets with their buffs and debuffs.
#pragma once

#include "battle/rules/battle_types.h"
#include "ui/framework/ui_window.h"

namespace battle {
class UI_Battle_Info_List;
class UI_Battle_Info_Main_Transition;
class UI_Battle_Ship_Info;
}  // namespace battle

// Keeps one entry in step with one ship. It owns neither of them.
class BattleInfoItem : public Tracked {
public:
    // Must come before RefreshItem, which uses the ship, the entry and the callback without a
    // check.
    void SetItem(ShipObject& ship, battle::UI_Battle_Ship_Info& entry, bool isEnemy, Callback<void()> onUIRefresh);
    void RefreshItem();
    // Ends the tracked life under which SetItem added the listeners.
    void ClearData() { EndLife(); }

private:
    void ShowBuffs();
    void OnAddBuff() { RefreshItem(); }
    void OnUpdateBuff() { RefreshItem(); }
    void OnRemoveBuff() { RefreshItem(); }
    void OnUpdateVirtualBuff() { RefreshItem(); }
    void OnRemoveVirtualBuff() { RefreshItem(); }
    void OnShipDead(ShipObject* ship, ShipObject* killer);

    ShipObject* mShipObject = nullptr;
    battle::UI_Battle_Ship_Info* mUIBattleInfoItem = nullptr;
    bool mIsEnemy = false;
    Callback<void()> mOnUIRefresh;
};

class UIBattleInfoWindow : public WindowOf<battle::UI_Battle_Info_Main_Transition> {
public:
    UIBattleInfoWindow();
    void RefreshBattleInfo();
    void OnItemsUpdate();  // adjusts the columns to the height of their entries

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;
    void OnBattleEnd() { Hide(); }
    // Builds the items anew, because the current enemy group can differ from round to round.
    void OnRoundBegin() { RefreshBattleInfo(); }
    void AddShips(battle::UI_Battle_Info_List& column, const ShipGroup* group, bool isEnemy);
    void ClearItems();

    // Null until Init, and used without a check by RefreshBattleInfo and OnItemsUpdate.
    battle::UI_Battle_Info_List *mUIPlayerList = nullptr, *mUIEnemyList = nullptr;
    // The listeners hold the address of an item, so the items are allocated one by one and do not
    // move when the vector grows.
    std::vector<std::unique_ptr<BattleInfoItem>> mBattleInfoItemList;
};
