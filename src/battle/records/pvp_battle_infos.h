// The battles against another player's stored team: raids, and attacks on a tower in a siege.
#pragma once

#include "battle/records/battle_info.h"
#include "protocol/player/player.pb.h"
#include "protocol/raid/raid_records.pb.h"

struct PlayerCardInfoData;
struct fleet_pvp_attribute_pool_raw;

class PvpRaidBattleInfo : public BattleInfoBase {
public:
    PvpRaidBattleInfo(const raid_rank_info_raw& arena, const protocol::OpponentData::Info& opponent);

    // The record holds its own copy, so the data passed to the constructor may go away during the
    // battle.
    const protocol::OpponentData::Info OpponentPlayerInfo;
    std::shared_ptr<PlayerCardInfoData> EnemyPlayerInfo;  // set before the battle starts
    // The cast is unchecked: Level must be set and must really point to a PvpRaidBattleLevelRaw,
    // otherwise using the result is undefined behaviour.
    PvpRaidBattleLevelRaw& LevelData() const { return static_cast<PvpRaidBattleLevelRaw&>(*Level); }

    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfBothSides(); }
};

struct FleetSiegeAllyInfo {
    TeamShips shipList;
    std::vector<std::vector<protocol::CrewInfo>> crewInfosList;  // crews of each ship

    uint32_t TeamPower() const;  // includes the first ship's aura
};

// Extends the ally's data, so TeamPower() works the same way for both teams of a siege.
struct FleetSiegeOpponentInfo : FleetSiegeAllyInfo {
    uint64_t playerId = 0;
    std::string playerName;
    protocol::PlayerBriefInfo brief;
    uint64_t knownPower = 0;
};

class FleetSiegeBattleInfo : public BattleInfoBase {
public:
    FleetSiegeBattleInfo(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo, FleetSiegeAllyInfo allyInfo);

    const int towerCid, slot;
    // Both teams are const copies, fixed from construction until the record is destroyed.
    const FleetSiegeOpponentInfo opponentInfo;
    const FleetSiegeAllyInfo allyInfo;
    // Plain pointers: destroying the record does not delete the pools they point to.
    std::vector<fleet_pvp_attribute_pool_raw*> attributes;
    // Needs a Level of type FleetSiegeBattleLevelRaw, which nothing verifies here.
    FleetSiegeBattleLevelRaw& LevelData() const { return static_cast<FleetSiegeBattleLevelRaw&>(*Level); }

    static BattleTeam ToBattleTeamInfoArr(const TeamShips& shipList);
    std::set<int> GetParticipateShipCfgIds() const override { return KindsOfBothSides(); }
};
