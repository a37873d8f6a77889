/*
 * Derives the state of a reward from the event's progress in a fixed order: already unlocked, then
 * not yet reachable, then whether the balance covers the price.
 */
#include "services/activities/ship_road_point_state.h"

#include <algorithm>

#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/activities/activity_service.h"

bool IsOpenedWithKeys(const protocol::ShipRoadActivityInfoRewardRaw& position) { return position.position_type() == 1; }

EPointState GetPointRewardState(const ActivityInfo& road, const protocol::ShipRoadActivityInfoRewardRaw& position) {
    const auto& progress = road.Body().ship_road_detail();
    if (std::ranges::count(progress.unlocked_poses(), position.position_id()) > 0) return EPointState::Purchased;
    if (!ActivityService::IsShipRoadRewardPointUnlocked(position, progress.unlocked_poses()))
        return EPointState::Locked;
    // Compares only the currency that this position takes, and an exact balance is enough: 3 keys
    // left give EnoughTokens for a price of 3, but NotEnoughTokens for 4.
    const bool isShort = IsOpenedWithKeys(position) ? progress.left_key_num() < position.unlock_key_num()
                                                    : progress.left_points() < position.need_points_num();
    return isShort ? EPointState::NotEnoughTokens : EPointState::EnoughTokens;
}
