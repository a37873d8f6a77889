/*
 * Copies the downloaded reward messages into the row types of the game's configuration. Each load
 * builds the rows anew, so row pointers taken before it must not be used afterwards.
 */
#include "services/operator_data/fleet_siege_backstage_data.h"

void FleetSiegePointBackstageData::OnDataLoaded() {
    mList.clear();
    for (const auto& reward : mData->list()) {
        auto& row = *mList.emplace_back(std::make_unique<fleet_pvp_point_reward_raw>());
        row.id = reward.id();
        row.rotation_id = reward.rotation_id();
        row.rank_id = reward.rank_id();
        row.need_points = reward.need_points();
        row.reward = reward.reward();
    }
}

// Searches from the end, so the last of several rows with the same id wins: for the ids 5, 7, 5
// and a search for 5, the third row is returned.
fleet_pvp_point_reward_raw* FleetSiegePointBackstageData::GetConfig(int id) const {
    for (auto row = mList.rbegin(); row != mList.rend(); ++row)
        if ((*row)->id == id) return row->get();
    return nullptr;
}

void FleetSiegeTaskBackstageData::OnDataLoaded() {
    mList.clear();
    for (const auto& reward : mData->list()) {
        auto& row = *mList.emplace_back(std::make_unique<fleet_pvp_task_reward_raw>());
        row.id = reward.id();
        row.rotation_id = reward.rotation_id();
        row.fleet_rank_id = reward.fleet_rank_id();
        row.fleet_task_target = reward.fleet_task_target();
        row.desc = reward.desc();
        row.reward = reward.reward();
    }
}
