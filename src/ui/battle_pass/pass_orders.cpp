/*
 * Links the pass screens to the platform store and the recharge service: a recharge id becomes a
 * localized price text, and a purchase becomes an order request, provided the activity is found
 * and still valid.
 */
#include "ui/battle_pass/pass_orders.h"

#include "services/activities/activity_service.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

std::string PassPriceText(uint32_t rechargeId) {
    return PlatformStoreManager::Instance().Store().GetLocalizedPriceString(static_cast<int>(rechargeId));
}

void OrderForPass(int activityId, protocol::RechargeEntrance entrance) {
    const ActivityInfo* pass = Service<ActivityService>().GetActivityInfo(activityId);
    if (pass && pass->IsValid()) Service<RechargeService>().SendRechargeOrderReqMsg(entrance, activityId);
}
