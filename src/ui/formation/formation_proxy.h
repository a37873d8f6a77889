// Loads the saved team for a level, creates the slots and ship lists, and saves the team.
#pragma once

#include "ui/formation/formation_proxy_controller.h"
#include "ui/framework/game_proxy.h"

class BattleFormationViewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    BattleFormationViewModel Model;
    const std::shared_ptr<UniversalItemData>& NeedRes() const { return Model.NeedRes; }

    // Call when the model contains the level. If the level has no saved team, the last one is used.
    Task<> SetFormationData();
    void SaveFormation();  // call when the battle starts
    void KeepFormation();  // call when the player leaves, to restore the team later
    void StartBattleClick();

    bool IsNeedResEnough() const { return !Model.NeedRes || IsExtraCostEnough(*Model.NeedRes); }
    static bool IsExtraCostEnough(const UniversalItemData& cost);
    int CostRate() const;            // the rate of the selected super raid, or 1
    bool TryShowSupplyTips() const;  // returns true if the player lacks energy that can be refilled
    bool HasAnyShip() const { return !Model.GetTeamInfo().empty(); }
    bool IsShipsCanJoinBattle() const { return HasAnyShip(); }
    bool IsCaptainHasHalo() const;

    // Return entries of the saved team, or null.
    const protocol::BattleTeamInfo* GetBattleTeamInfo(uint64_t shipId) const;
    const protocol::BattleTeamInfo* GetBattleTeamInfoByIndex(int index) const;

    // These events are raised in this order, the one for the player's slots also after each change. The uint32_t is the
    // power of the enemy's team, or 0 to calculate it.
    Event<const FormationSlots&, uint32_t> OnEnemyFormationSlotsUpdate;
    Event<const FormationSlots&> OnPlayerFormationSlotsUpdate;
    Event<FormationProxyController&> OnInitFormationProxyController;

private:
    void BuildEnemySlots();
    void BorrowLastTeam(const protocol::FormationSerialization& last);
    void BuildPlayerSlots();
    void BuildShipLists();
    bool Admits(const ShipItemData& ship) const;
    bool HasFormationChanged() const;
    void StoreFormation();

    bool mIsTeamBorrowed = false;  // the level has no saved team yet
    FormationSlots mStoredSlots;   // as loaded or last saved
    FormationProxyController mFormationProxyController{Model};
};

// The enemies to show for a level: those with these ids, or the last wave if there are none.
FormationSlots ShownEnemies(const std::vector<int32_t>& npcIds, int levelId, protocol::BattleModeType mode);
