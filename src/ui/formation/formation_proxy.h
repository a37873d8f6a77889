// Loads the team that the player has saved for a level, builds slots and ship lists, and saves the team.
#pragma once

#include "ui/formation/formation_proxy_controller.h"
#include "ui/framework/game_proxy.h"

class BattleFormationViewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    BattleFormationViewModel Model;
    const std::shared_ptr<UniversalItemData>& NeedRes() const { return Model.NeedRes; }

    Task<> SetFormationData();  // once the model knows the level. Without a team of its own it gets the last one
    void SaveFormation();       // it sails
    void KeepFormation();       // he leaves: what he has arranged is there when he comes back
    void StartBattleClick();

    bool IsNeedResEnough() const { return !Model.NeedRes || IsExtraCostEnough(*Model.NeedRes); }
    static bool IsExtraCostEnough(const UniversalItemData& cost);
    int CostRate() const;            // of the super raid that he has chosen, or 1
    bool TryShowSupplyTips() const;  // when he lacks a kind of energy that can be supplied
    bool HasAnyShip() const { return !Model.GetTeamInfo().empty(); }
    bool IsShipsCanJoinBattle() const { return HasAnyShip(); }
    bool IsCaptainHasHalo() const;

    // Of the saved team; null when it has none.
    const protocol::BattleTeamInfo* GetBattleTeamInfo(uint64_t shipId) const;
    const protocol::BattleTeamInfo* GetBattleTeamInfoByIndex(int index) const;

    // In this order; the second again with each change.
    Event<const FormationSlots&, uint32_t> OnEnemyFormationSlotsUpdate;  // with their power, or 0 to have it reckoned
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

    bool mIsTeamBorrowed = false;  // the level has none of its own yet
    FormationSlots mStoredSlots;   // as he found or left them
    FormationProxyController mFormationProxyController{Model};
};

// The enemies that stand for a level: those of these rows, or without any those of its last wave.
FormationSlots ShownEnemies(const std::vector<int32_t>& npcIds, int levelId, protocol::BattleModeType mode);
