/*
 * Answers questions about the current siege from the protocol messages that its structs store.
 * BattleData adds up stage times from a table row that it finds by the map's id, and keeps both
 * the row and the times for later calls. The lookups by tower, player or points search their
 * message on each call, so their answers follow the latest update.
 */
#include "services/siege/fleet_siege_data.h"

#include "base/entries.h"
#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_info_raw.h"
#include "config/fleet_pvp_opentime_raw.h"

using namespace protocol;

// --- Stages and map

int64_t FleetSiegeData::BattleData::GetStageEndTime(FleetBattleStageType stage) {
    // An entry is added only for a stage that was not asked about before, so each stage is
    // reckoned once and keeps its time for the life of the object.
    const auto [found, isNew] = mStageEndTimes.try_emplace(stage);
    if (isNew) found->second = ReckonStageEndTime(stage);
    return found->second;
}

int64_t FleetSiegeData::BattleData::ReckonStageEndTime(FleetBattleStageType stage) {
    if (stage < FbstNone || stage > FbstEnd) return 0;
    if (stage == FbstNone) return BeginTime();
    const fleet_pvp_opentime_raw* row = OpenTimeConfig();
    // Without a row the durations are unknown, so the end of the whole siege is used.
    if (!row) return EndTime();
    // The order matters, because a stage of value n adds the first n durations to the start. With
    // a start of 1000 and durations of 10, 20 and 30, value 2 gives 1030.
    const int durations[] = {row->prepare_duration, row->match_duration, row->battle_duration, row->finish_duration,
                             row->rest_duration};
    int64_t end = BeginTime();
    for (int i = 0; i < stage; ++i) end += durations[i];
    return end;
}

const fleet_pvp_opentime_raw* FleetSiegeData::BattleData::OpenTimeConfig() {
    if (mOpenTimeConfig) return mOpenTimeConfig;
    for (const fleet_pvp_opentime_raw* row : fleet_pvp_opentime_raw::GetDataList())
        if (std::ranges::count(row->rotation_order, MapCid()) > 0) return mOpenTimeConfig = row;
    // A miss is not stored, so the next call searches the table again.
    return nullptr;
}

fleet_pvp_info_raw* FleetSiegeData::BattleData::GetMapConfig() const { return fleet_pvp_info_raw::GetData(MapCid()); }

std::map<int, fleet_pvp_route_raw*> FleetSiegeData::BattleData::GetTowerConfigDictionary() const {
    fleet_pvp_info_raw* map = GetMapConfig();
    // An unknown map gives an empty dictionary, so callers can loop over the result without a
    // check.
    return map ? map->RouteConfigDictionary() : std::map<int, fleet_pvp_route_raw*>();
}

// --- Preparation

std::vector<int> FleetSiegeData::TowerAttributeData::GetAttributeCidListByTowerCid(int towerCid) const {
    std::vector<int> ids;
    for (const auto& info : proto.route_attribute_cfg_ids())
        if (info.route_cfg_id() == static_cast<uint32_t>(towerCid))
            ids.push_back(static_cast<int>(info.attribute_cfg_id()));
    return ids;
}

std::vector<fleet_pvp_attribute_pool_raw*> FleetSiegeData::TowerAttributeData::GetAttributeConfigListByTowerCid(
    int towerCid) const {
    std::vector<fleet_pvp_attribute_pool_raw*> rows;
    // Each id yields one entry, so the rows match the list of ids by position.
    for (const int id : GetAttributeCidListByTowerCid(towerCid))
        rows.push_back(fleet_pvp_attribute_pool_raw::GetData(id));
    return rows;
}

bool FleetSiegeData::ExtraTeamData::CheckDoubleDismiss(const ShipItemList& team) const {
    return HasNoShip(proto.team()) && HasNoShip(team);
}

// --- Fleets and members

const MatchStageQueryFleetMemberInfo* FleetSiegeData::FleetData::GetMemberDataByPlayerId(uint64_t playerId) const {
    return FindEntry(proto.members(), playerId, &MatchStageQueryFleetMemberInfo::player_id);
}

void FleetSiegeData::FleetMemberPointData::Update(const Member& member) {
    PutEntry(*proto.mutable_members(), &Member::player_id, member);
}

void FleetSiegeData::FleetMemberPointData::Update(const FleetBattleBattleStageFleetMemberInfos& members) {
    // Members are merged one by one, so players whom the message leaves out keep their entries,
    // whereas FleetPointData::Update replaces its whole message.
    for (const Member& member : members.members()) Update(member);
}

FleetBattleBattleStageFleetMemberInfo* FleetSiegeData::FleetMemberPointData::GetPlayerPointDataByPlayerId(
    uint64_t playerId) {
    return FindEntry(*proto.mutable_members(), playerId, &Member::player_id);
}

const FleetBattleBattleStageFleetMemberInfo* FleetSiegeData::FleetMemberPointData::GetPlayerPointDataByPlayerId(
    uint64_t playerId) const {
    return FindEntry(proto.members(), playerId, &Member::player_id);
}

int FleetSiegeData::FleetMemberPointData::GetPlayerAttackTowerCount(uint64_t playerId) const {
    const Member* member = GetPlayerPointDataByPlayerId(playerId);
    return member ? member->battle_cnt() : 0;
}

int FleetSiegeData::FleetMemberPointData::GetPlayerReAttackTowerCount(uint64_t playerId) const {
    const Member* member = GetPlayerPointDataByPlayerId(playerId);
    return member ? member->rebattle_cnt() : 0;
}

int FleetSiegeData::FleetMemberPointData::GetPlayerAttackedTowerTimes(uint64_t playerId, int towerCid, int slot) const {
    const Member* member = GetPlayerPointDataByPlayerId(playerId);
    if (!member) return 0;
    // Repeated attacks are separate entries: attacks on (3, 0), (3, 1) and (3, 0) give 2 for tower
    // 3, slot 0.
    return static_cast<int>(std::ranges::count_if(member->battle_route_slots(), [=](const auto& attack) {
        return attack.route() == towerCid && attack.slot() == slot;
    }));
}

// --- Results

bool FleetSiegeData::FleetSiegeResultData::IsPointTaken(int point) const {
    // Only the exact number counts: with 10 and 30 claimed, 20 is still open. TakePoint appends to
    // the same list.
    return std::ranges::count(memberProto.taked_point_rewards(), static_cast<uint32_t>(point)) > 0;
}
