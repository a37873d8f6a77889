/*
 * Decides when two red points are visible and when that has to be worked out again. GetVisible
 * asks ActivityService each time and stores nothing, so a point is only as fresh as its last
 * Refresh. OnRegister therefore subscribes to the service events that can change the answer, and
 * OnRemove takes back the same subscriptions.
 */
#include "ui/activities/activity_red_points.h"

#include <algorithm>

#include "protocol/activity/activity.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"

bool Day7RewardRedPointController::GetVisible() {
    return Service<ActivityService>().IsHasNewPlayerLoginRewardReceive();
}

void Day7RewardRedPointController::OnRegister() {
    Service<ActivityService>().OnTakeLoginActivityAwardAckMsgRsp.Add(
        this, [this](const protocol::TakeLoginActivityAwardAckMsg& answer) {
            if (answer.ret() == protocol::RcOk) Refresh();
        });
}

void Day7RewardRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<ActivityService>().OnTakeLoginActivityAwardAckMsgRsp.Remove(this);
}

bool NationMonthRedPointController::GetVisible() {
    const auto months = Service<ActivityService>().GetNationMonthActivityInfos();
    // Only the first valid nation month counts; without one there is nothing to claim.
    const auto month = std::ranges::find_if(months, &ActivityInfo::IsValid);
    if (month == months.end()) return false;
    const auto config = ActivityService::GetEventActivityInfoConfig(protocol::AtNationMonth, (*month)->Id());
    const auto& progress = (*month)->Body().activity_nation_month();
    // A tier counts if its points are reached and missing from the claimed list, which identifies
    // tiers by their points. With 500 points, tiers at 100, 300 and 900, and 100 claimed, the tier
    // at 300 makes the result true.
    return config && std::ranges::any_of(config->datas(), [&](const auto& tier) {
               return tier.point() <= progress.total_get_points() &&
                      std::ranges::count(progress.taked_reward_points(), tier.point()) == 0;
           });
}

void NationMonthRedPointController::OnRegister() {
    Service<ActivityService>().OnUpdateActivityNtfMsgRsp.Add(this, [this](const ActivityInfo& activity) {
        // Updates of other activity types cannot change what GetVisible returns.
        if (activity.GetActivityType() == protocol::AtNationMonth) Refresh();
    });
    Service<ActivityService>().OnTakeNationMonthActivityPointsRewardAck.Add(this,
                                                                            &NationMonthRedPointController::Refresh);
}

void NationMonthRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<ActivityService>().OnUpdateActivityNtfMsgRsp.Remove(this);
    Service<ActivityService>().OnTakeNationMonthActivityPointsRewardAck.Remove(this);
}
