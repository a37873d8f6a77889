/*
 * Waits for the missing configurations and then recomputes the affected bundles, in this order
 * because UpdateBundleState reads the configuration.
 */
#include "services/activities/unlisted_activities.h"

#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

void UpdateBundleState(ActivityInfo& activity) {
    activity.UpdateRechargeBundleShopInfo(Service<RechargeService>().GetRechargeBundleItemInfo(activity.Id()),
                                          ActivityService::GetRechargeShopActivityConfig(activity.Id()).get());
}

Task<> LoadUnlistedActivities(ActivityService& service) {
    // Kept across the wait, since the loaded activities may no longer count as unmatched
    // afterwards.
    const std::vector<uint32_t> ids = service.GetNoMatchActivityInfos();
    co_await BackstageDataManager::Instance().TryLoadNoMatchActivityData(ids);
    // Looks activities up after the wait, so that no pointer is held across it.
    for (const uint32_t id : ids)
        if (ActivityInfo* activity = service.GetActivityInfo(static_cast<int>(id))) UpdateBundleState(*activity);
}
