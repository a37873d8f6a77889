// Loads and saves the team for a level.
#pragma once

#include "ui/formation/formation_proxy_controller.h"
#include "ui/framework/game_proxy.h"

class BattleFormationViewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    BattleFormationViewModel Model;
    const std::shared_ptr<UniversalItemData>& NeedRes() const { return Model.NeedRes; }

    // Call it after setting the model's level. Loads the team saved for this level, or the last one saved for any
    // level.
    Task<> SetFormationData();
    void SaveFormation();  // call when the battle starts
    void KeepFormation();  // call when the player leaves the screen
    void StartBattleClick();

    bool IsNeedResEnough() const { return !Model.NeedRes || IsExtraCostEnough(*Model.NeedRes); }
    static bool IsExtraCostEnough(const UniversalItemData& cost);
    int CostRate() const;            // the cost's multiplier in a super raid, otherwise 1
    bool TryShowSupplyTips() const;  // if the player lacks energy, offers a refill and returns true
    bool HasAnyShip() const { return !Model.GetTeamInfo().empty(); }
    bool IsShipsCanJoinBattle() const { return HasAnyShip(); }
    bool IsCaptainHasHalo() const;

    // Returns null if the saved team does not contain the ship.
    const protocol::BattleTeamInfo* GetBattleTeamInfo(uint64_t shipId) const;
    const protocol::BattleTeamInfo* GetBattleTeamInfoByIndex(int index) const;

    // The uint32_t is the enemy team's power; 0 if the listener must calculate it.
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

    bool mIsTeamBorrowed = false;  // whether the team comes from another level
    FormationSlots mStoredSlots;   // the last loaded or saved slots
    FormationProxyController mFormationProxyController{Model};
};

// If `npcIds` is empty, returns the enemies in the level's last wave.
FormationSlots ShownEnemies(const std::vector<int32_t>& npcIds, int levelId, protocol::BattleModeType mode);
