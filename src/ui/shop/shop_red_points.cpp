/*
 * Decides which of two marks the shop button shows: one for something free to claim, the other for
 * rewards waiting in a bundle already bought. OnRegister listens for successful answers and starts
 * a timer, and both lead to Refresh. Refresh calls GetVisible, which also sets hasFree, and then
 * shows at most one mark. OnRemove undoes the registration.
 */
#include "ui/shop/shop_red_points.h"

#include "engine/ui/object.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

ShopButtonRedPointController::ShopButtonRedPointController(ui::Object* redPoint, ui::Object* freePoint)
    : mRedPoint(redPoint), freepPoint(freePoint) {}

void ShopButtonRedPointController::OnRegister() {
    RechargeService& recharge = Service<RechargeService>();
    const auto refreshAfter = [this](auto& event) {
        event.Add(this, [this](const auto& answer) {
            if (answer.ret() == protocol::RcOk) Refresh();
        });
    };
    refreshAfter(recharge.OnBuyRechargeShopItemAckMsgRsp);
    refreshAfter(recharge.OnBuyRechargeBundleItemAckMsgRsp);
    refreshAfter(recharge.OnTakeRechargeBundleSacredDailyAwardAckMsgRsp);
    refreshAfter(recharge.OnTakeRechargeBundleSacredLevelAwardAckMsgRsp);
    // Offers can also become free as time passes, which none of the answers above would announce.
    mTimerId = TimeManager::Instance().DoLoop(5000, 30'000, Guard(this, &ShopButtonRedPointController::Refresh));
}

void ShopButtonRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    // The listeners capture this, so each one added in OnRegister must be removed here.
    RechargeService& recharge = Service<RechargeService>();
    recharge.OnBuyRechargeShopItemAckMsgRsp.Remove(this);
    recharge.OnBuyRechargeBundleItemAckMsgRsp.Remove(this);
    recharge.OnTakeRechargeBundleSacredDailyAwardAckMsgRsp.Remove(this);
    recharge.OnTakeRechargeBundleSacredLevelAwardAckMsgRsp.Remove(this);
    TimeManager::Instance().ClearTimer(std::exchange(mTimerId, -1));
}

// Returns whether either mark is due and leaves in hasFree which one it is. Free rows are looked
// at first and settle it at once.
bool ShopButtonRedPointController::GetVisible() {
    const RechargeService& recharge = Service<RechargeService>();
    for (const int tab : BackstageDataManager::Instance().GetData<RechargeBackstageData>().GetRechargeShopTabList())
        if (recharge.IsExistFreeRechargeShopItem(tab)) return hasFree = true;
    hasFree = false;
    const auto configs = ActivityService::GetRechargeShopActivityConfigList();
    for (const ActivityInfo* activity : Service<ActivityService>().GetRechargeShopActivityInfos())
        for (const auto& config : configs) {
            if (static_cast<int>(config->activity_id()) != activity->Id()) continue;
            bool isSomethingFree = false;
            const bool isFinished = recharge.IsRechargeBundleShopRewardAllClaim(*config, &isSomethingFree);
            if (const auto* bought = recharge.GetRechargeBundleItemInfo(activity->Id())) {
                const bool paysOverTime = config->shop_type() == protocol::RstLimitTimeScale ||
                                          config->shop_type() == protocol::RstDailyProgression;
                // Returns with hasFree still false, so a reward in a bundle already bought lights
                // mRedPoint and not freepPoint. It stands before the limit check, because such a
                // bundle may have reached its limit and still hold rewards.
                if (paysOverTime && !isFinished && isSomethingFree) return true;
                // With a limit of 1 and 1 bought, the config is skipped, so its free goods light
                // no mark.
                if (config->limit_times() != 0 && bought->bought_times() >= config->limit_times()) continue;
            }
            if (isSomethingFree) return hasFree = true;
        }
    return false;
}

void ShopButtonRedPointController::Refresh() {
    const bool isVisible = GetVisible();
    if (freepPoint) freepPoint->SetVisible(isVisible && hasFree);
    if (mRedPoint) mRedPoint->SetVisible(isVisible && !hasFree);
    OnChanged.Raise();
}
