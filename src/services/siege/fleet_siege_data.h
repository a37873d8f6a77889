// The state of the current siege. Ally is the player's own fleet. Slots count from 0. Times are UTC seconds.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "items/ship_item_data.h"
#include "protocol/fleet_battle/fleet_battle_defence.pb.h"
#include "protocol/fleet_battle/fleet_battle_stages.pb.h"
#include "rules/siege_rules.h"
#include "services/siege/fleet_siege_towers.h"

struct fleet_pvp_attribute_pool_raw;
struct fleet_pvp_info_raw;
struct fleet_pvp_opentime_raw;
struct fleet_pvp_route_raw;

struct FleetSiegeData {
    // The siege's stages and its map.
    class BattleData {
    public:
        explicit BattleData(const protocol::FleetBattleTimeInfo& info) : mProto(info) {}
        void Update(const protocol::FleetBattleTimeInfo& info) { mProto = info; }

        int Id() const { return mProto.id(); }
        int64_t BeginTime() const { return mProto.begin_time(); }
        int64_t EndTime() const { return mProto.end_time(); }
        int MapCid() const { return mProto.rotation_id(); }
        protocol::FleetBattleStageType Stage() const { return mProto.stage(); }

        int64_t GetStageEndTime(protocol::FleetBattleStageType stage);
        int64_t CurrentStageEndTime() { return GetStageEndTime(Stage()); }

        const fleet_pvp_opentime_raw* OpenTimeConfig();  // null if no row of the table lists the map
        fleet_pvp_info_raw* GetMapConfig() const;        // null for an unknown map
        std::map<int, fleet_pvp_route_raw*> GetTowerConfigDictionary() const;

    private:
        int64_t ReckonStageEndTime(protocol::FleetBattleStageType stage);

        protocol::FleetBattleTimeInfo mProto;
        const fleet_pvp_opentime_raw* mOpenTimeConfig = nullptr;
        std::map<protocol::FleetBattleStageType, int64_t> mStageEndTimes;
    };

    // The auras and limitations of the towers in this siege.
    struct TowerAttributeData {
        void Update(const protocol::FleetBattlePrepareStageRouteAttributeIdInfos& infos) { proto = infos; }

        std::vector<int> GetAttributeCidListByTowerCid(int towerCid) const;
        // Contains null for attributes that are missing from the table.
        std::vector<fleet_pvp_attribute_pool_raw*> GetAttributeConfigListByTowerCid(int towerCid) const;
        const auto& GetAttributeInfoList() const { return proto.route_attribute_cfg_ids(); }

        protocol::FleetBattlePrepareStageRouteAttributeIdInfos proto;
    };

    struct ExtraTeamData {
        void Update(const protocol::FleetBattlePrepareStagePlayerReserveDefenceInfo& info) { proto = info; }

        uint64_t PlayerId() const { return proto.player_id(); }
        int FleetId() const { return proto.fleet_id(); }
        uint32_t TotalPower() const { return proto.total_power(); }
        const auto& Team() const { return proto.team(); }

        bool CheckDoubleDismiss(const ShipItemList& team) const;  // whether both the stored team and `team` are empty

        protocol::FleetBattlePrepareStagePlayerReserveDefenceInfo proto;
    };

    // The state that a fleet had when the two opponents were matched.
    struct FleetData {
        const protocol::FleetInfo& FleetProto() const { return proto.fleet(); }
        const auto& MembersProto() const { return proto.members(); }
        // Returns null if the fleet has no such member.
        const protocol::MatchStageQueryFleetMemberInfo* GetMemberDataByPlayerId(uint64_t playerId) const;

        protocol::MatchStageQueryFleetInfo proto;
    };

    struct FleetPointData {
        void Update(const protocol::FleetBattleBattleStageFleetInfo& info) { proto = info; }
        int Point() const { return proto.fleet_points(); }

        protocol::FleetBattleBattleStageFleetInfo proto;
    };

    // Battles and tasks of the fleet's members. Members who have done nothing have no entry.
    struct FleetMemberPointData {
        using Member = protocol::FleetBattleBattleStageFleetMemberInfo;
        void Update(const Member& member);
        void Update(const protocol::FleetBattleBattleStageFleetMemberInfos& members);

        Member* GetPlayerPointDataByPlayerId(uint64_t playerId);
        const Member* GetPlayerPointDataByPlayerId(uint64_t playerId) const;
        int GetPlayerAttackTowerCount(uint64_t playerId) const;
        int GetPlayerReAttackTowerCount(uint64_t playerId) const;
        int GetPlayerAttackedTowerTimes(uint64_t playerId, int towerCid, int slot) const;

        protocol::FleetBattleBattleStageFleetMemberInfos proto;
    };

    struct FleetSiegeResultData {
        int Point() const { return proto.fleet_points(); }
        const protocol::FleetBattleFinishStageFleetMemberInfo& MemberProto() const { return memberProto; }
        bool IsPointTaken(int point) const;  // whether the reward for this number of points is claimed
        void TakePoint(int point) { memberProto.add_taked_point_rewards(static_cast<uint32_t>(point)); }

        protocol::FleetBattleFinishStageFleetInfo proto;
        // The player's own result. Empty in the data of the opponent's fleet.
        protocol::FleetBattleFinishStageFleetMemberInfo memberProto;
    };

    static constexpr int64_t TowerLockTimeSeconds = kSecondsOfSiegeLock;

    // Each stage gets a new object. Copy this pointer to keep the data of the current stage.
    std::shared_ptr<BattleData> Battle;

    // --- From the stage of preparation on
    std::optional<TowerAttributeData> TowerAttribute;
    std::optional<ExtraTeamData> ExtraTeam;
    std::optional<FleetSiegeTowerLockData> TowerLockedData;
    std::optional<FleetTowerDefInfoListData> AllyTowerDefInfoList;

    // --- Since the fleets were matched
    std::optional<FleetData> AllyFleet, OpponentFleet;
    std::optional<FleetTowerDefInfoListData> OpponentTowerDefInfoList;

    // --- Since the battle began
    std::optional<FleetPointData> AllyFleetPoint, OpponentFleetPoint;
    std::optional<FleetMemberPointData> AllyFleetMemberPoint;
    std::optional<FleetTowerBeAtkInfoListData> AllyTowerBeAtkInfoList, OpponentTowerBeAtkInfoList;
    std::optional<FleetTowerRecordData> AllyTowerRecord, OpponentTowerRecord;

    // --- After the end
    std::optional<FleetSiegeResultData> AllyResult, OpponentResult;
};
