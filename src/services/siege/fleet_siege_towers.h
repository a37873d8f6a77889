// The towers of a siege: their defenders, the slots captured by attackers, the battles and the locks. Queries without a
// matching entry return null, 0, false or an empty list.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "items/ship_item_data.h"
#include "protocol/fleet_battle/fleet_battle_defence.pb.h"
#include "protocol/fleet_battle/fleet_battle_stages.pb.h"

using FleetBattleTeams = google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>;

// A ShipItemList has an entry for each position, which is null if the position is empty.
bool HasNoShip(const ShipItemList& team);
bool HasNoShip(const FleetBattleTeams& team);

// The teams that defend the towers of one side.
class FleetTowerDefInfoListData {
public:
    using Tower = protocol::FleetRouteDefenceInfo;
    using Towers = google::protobuf::RepeatedPtrField<Tower>;
    using Slot = protocol::FleetBattlePrepareStageBuildingDefenceInfo::FleetBattlePrepareStageBuildingSlotDefenceInfo;

    explicit FleetTowerDefInfoListData(const Towers& towers) : mProto(towers) {}
    void Update(const Tower& tower);  // replaces all slots of this tower
    void Update(const Towers& towers);

    Tower* GetTowerData(int towerCid);
    const Tower* GetTowerData(int towerCid) const;
    std::vector<const Slot*> GetDefenceInfoByTowerCid(int towerCid) const;
    const Slot* GetDefenceInfoByTowerCidAndSlotIdx(int towerCid, int slotIndex) const;

    int GetDeployedDefenceTeamCountByTowerCid(int towerCid) const;
    int GetDeployedDefenceTeamCount() const;
    int GetPlayerDeployedDefenceTeamCount(uint64_t playerId) const;
    std::vector<int> GetPlayerDeployedShipIdList(uint64_t playerId) const;  // sorted, without duplicates
    std::vector<int> GetPlayerDeplyedTowerIdList(uint64_t playerId) const;

    // Returns std::nullopt if the ship is not in this slot, and an empty list if it has no crew.
    std::optional<std::vector<protocol::CrewInfo>> GetCrewInfosByTowerCidAndSlotIdx(int towerCid, int slot,
                                                                                    int shipId) const;
    struct Place {
        int towerCid = 0;
        const Slot* slot = nullptr;
    };
    Place GetDefenceInfoByPlayerIdAndShipId(uint64_t playerId, int shipId) const;

    bool CheckDeployTeamSame(int towerCid, int slot, uint64_t playerId, const ShipItemList& team) const;
    // Whether both the slot and `team` are empty.
    bool CheckDoubleDismiss(int towerCid, int slot, const ShipItemList& team) const;

private:
    Towers mProto;
};

// The slots that one side has lost to attackers, with the attackers and their ships.
class FleetTowerBeAtkInfoListData {
public:
    using Tower = protocol::FleetBattleBattleStageRouteBeAtkedInfo;
    using Slot = Tower::FleetBattleBattleStageBuildingSlotBeAtkInfo;

    explicit FleetTowerBeAtkInfoListData(const protocol::FleetBattleBattleStageRouteBeAtkedInfos& infos)
        : mProto(infos) {}
    void Update(const Tower& tower);
    void Update(const protocol::FleetBattleBattleStageRouteBeAtkedInfos& towers);

    bool IsTowerBeAtkFall(int towerCid) const;  // whether attackers have captured all slots
    const Slot* GetBeAttackedInfoByTowerCidAndSlotIdx(int towerCid, int slot) const;
    // Ids of the ships with which the player has captured slots. An id occurs once for each captured slot.
    std::vector<int> GetBeAttackedShipsIdByPlayer(uint64_t playerId) const;
    int GetBeAttackedTimesByPlayer(uint64_t playerId) const;  // number of slots that the player has captured

private:
    protocol::FleetBattleBattleStageRouteBeAtkedInfos mProto;
};

// The battles at the towers of one side, in chronological order.
class FleetTowerRecordData {
public:
    using Record = protocol::FleetBattleBattleStageFleetRouteRecordInfo;
    using Records = protocol::FleetBattleBattleStageFleetRouteRecordInfos;

    explicit FleetTowerRecordData(const Records& records) : mProto(records) {}
    void Update(const Record& record) { *mProto.add_records() = record; }
    void Update(const Records& records) { mProto.MergeFrom(records); }

    std::vector<const Record*> GetRecords(int towerCid) const;
    int GetPlayerTotalDefenceWinTimes(uint64_t playerId) const;
    int GetPlayerTotalAttackWinTimes(uint64_t playerId) const;  // victories against these towers

private:
    Records mProto;
};

// Locks of slots while members edit their defence. They expire.
class FleetSiegeTowerLockData {
public:
    using Tower = protocol::FleetRouteLockInfo;
    using Towers = google::protobuf::RepeatedPtrField<Tower>;

    explicit FleetSiegeTowerLockData(const Towers& towers) : mProto(towers) {}
    void Update(const Tower& tower);

    bool IsLockedByOthers(uint64_t playerId, int towerCid, int slot) const;
    bool IsLockedByMe(uint64_t playerId, int towerCid, int slot) const;
    int64_t GetLockedStartTime(uint64_t playerId, int towerCid, int slot) const;
    void SetLocked(uint64_t playerId, int towerCid, int slot);

private:
    using Lock = protocol::FleetBattlePrepareStageBuildingLockInfo::FleetBattlePrepareStageBuildingSlotLockInfo;
    const Lock* FindLiveLock(int towerCid, int slot) const;

    Towers mProto;
};
