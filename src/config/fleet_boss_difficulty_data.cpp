#include "config/fleet_boss_difficulty_data.h"

#include <algorithm>

#include "config/battle_npc_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_boss.pb.h"

namespace {

constexpr int64_t RANK_UPDATE_INTERVAL = 600;  // seconds

}  // namespace

FleetBossDifficultyData::FleetBossDifficultyData(const fleet_boss_raw& rawData)
    : RawData(&rawData), CurrentHp(static_cast<float>(rawData.boss_hp)) {
    if (rawData.boss_id.empty())
        throw std::runtime_error(fmt::format("fleet_boss_raw, row {}, boss_id: is empty", rawData.id));
    DefaultBossShipNpcId = ChangeBossShipNpcId = CurrentBossShipNpcId = rawData.boss_id.front();
}

int FleetBossDifficultyData::Difficulty() const { return RawData->id; }

float FleetBossDifficultyData::TotalHp() const { return static_cast<float>(RawData->boss_hp); }

std::string FleetBossDifficultyData::DifficultyLocName() const {
    return Loc(fmt::format("LOC_FLEET_BOSS_DIFFICULTY_NAME_{}", Difficulty()));
}

const battle_npc_raw* FleetBossDifficultyData::CurrentBattleNpcRaw() const {
    return battle_npc_raw::GetData(CurrentBossShipNpcId);
}

const ship_info_raw* FleetBossDifficultyData::CurrentShipRaw() const {
    const battle_npc_raw* boss = CurrentBattleNpcRaw();
    return boss ? ship_info_raw::GetData(boss->ship) : nullptr;
}

void FleetBossDifficultyData::UpdateBossInfo(const protocol::QueryFleetBossInfoAckMsg::Info& info) {
    IsLocked = false;
    CurrentHp = static_cast<float>(info.hp());
    ChangeBossShipNpcId = info.change_color_boss_id();
    CurrentBossShipNpcId = CurrentHp / TotalHp() > 0.5f ? DefaultBossShipNpcId : ChangeBossShipNpcId;
}

void FleetBossDifficultyData::UpdateBossDamageRankInfo(std::vector<protocol::FleetBossRank> ranks) {
    std::ranges::stable_sort(ranks, std::greater(), &protocol::FleetBossRank::dmg);
    DamageRank = std::move(ranks);
    LastRankUpdateTime = ServerNow();
}

bool FleetBossDifficultyData::CanClaimReward() const {
    return std::ranges::any_of(LastBossRewards, [](const auto& award) { return !award.IsPendingClaiming; });
}

bool FleetBossDifficultyData::NeedUpdateRankInfo() const {
    return ServerNow() - LastRankUpdateTime >= RANK_UPDATE_INTERVAL;
}
