/*
 * Builds the list of offers for one shop type and keeps it current when purchases are confirmed.
 * SetRechargeShopType makes a model for each published row, adds bundles for the colour gacha type
 * and sorts the result. OnBought and OnPaid receive the service's messages and lead to TakeRow or
 * TakeBundle, which show the goods, reload the record, run Init and sort again. OnRechargeSuccess
 * is raised last, so its listeners see the finished list.
 */
#include "ui/shop/recharge_shop_view_proxy.h"

#include <algorithm>

#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/rewards/claim_items_window.h"

// Listens even while the shop page is hidden, because a payment may be confirmed later.
RechargeShopViewProxy::RechargeShopViewProxy(std::string name) : ViewProxy(std::move(name)) {
    RechargeService& recharge = Service<RechargeService>();
    recharge.OnBuyRechargeShopItemAckMsgRsp.Add(this, &RechargeShopViewProxy::OnBought);
    recharge.OnRechargeSuccessNtfMsgRsp.Add(this, &RechargeShopViewProxy::OnPaid);
}

void RechargeShopViewProxy::SetRechargeShopType(int rechargeShopType) {
    mModels.clear();
    const RechargeService& recharge = Service<RechargeService>();
    const bool isColourPool = rechargeShopType == protocol::RstColorGacha;
    const bool hasEvent = isColourPool && Service<ActivityService>().IsAccumulatedRechargeActive();
    const auto& published = BackstageDataManager::Instance().GetData<RechargeBackstageData>();
    for (const protocol::RechargeShopRaw* row : published.GetRechargeShopDataList(rechargeShopType)) {
        RechargeShopItemModel& model = *mModels.emplace_back(std::make_shared<RechargeShopItemModel>());
        model.RechargeShopRaw = *row;
        if (const auto* record = recharge.GetRechargeShopItemInfo(static_cast<int>(row->id())))
            model.RechargeShopItemInfo = *record;
        model.IsUnlock = row->pre_condition() == 0 ||
                         Service<ConditionService>().CheckCondition(static_cast<int>(row->pre_condition()));
        model.rechargeEvent = hasEvent && row->iap_id() != 0;
        // Must follow the assignments above, because Init derives the goods and counters from the
        // row and the record.
        model.Init();
    }
    if (isColourPool) AddBundles();
    ResortModels();
}

void RechargeShopViewProxy::AddBundles() {
    ActivityService& activities = Service<ActivityService>();
    const auto configs = ActivityService::GetRechargeShopActivityConfigList();
    for (ActivityInfo* activity : activities.GetValidActivityInfos(protocol::AtRechargeBundleShop)) {
        const auto config = std::ranges::find_if(configs, [&](const auto& one) {
            return one->shop_type() == protocol::RstColorGacha &&
                   static_cast<int>(one->activity_id()) == activity->Id();
        });
        // Activity and config are joined by id; an activity with no config of this shop type gets
        // no card.
        if (config == configs.end()) continue;
        RechargeShopItemModel& model = *mModels.emplace_back(std::make_shared<RechargeShopItemModel>());
        model.bundleConfig = *config;
        model.bundleActivity = activity;
        if (const auto* record = Service<RechargeService>().GetRechargeBundleItemInfo(activity->Id()))
            model.bundleData = *record;
        model.rechargeEvent = activities.IsAccumulatedRechargeActive();
        model.Init();
    }
}

// Sorts by a tuple in which false comes before true, so sold-out offers go last and bundles
// precede rows within each group. A bundle 7 on sale comes before a row 3 on sale, and a sold-out
// bundle 2 comes after both.
void RechargeShopViewProxy::ResortModels() {
    std::ranges::stable_sort(
        mModels, {}, [](const auto& model) { return std::tuple(model->IsSoldOut(), !model->IsBundle(), model->Id()); });
}

std::shared_ptr<RechargeShopItemModel> RechargeShopViewProxy::Find(int id, bool isBundle) const {
    // A row's id and a bundle's activity id may be the same number, so the kind must match too.
    for (const auto& model : mModels)
        if (model->IsBundle() == isBundle && model->Id() == id) return model;
    return nullptr;
}

void RechargeShopViewProxy::OnBought(const protocol::BuyRechargeShopItemAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) TakeRow(static_cast<int>(answer.shop_item().shop_item_id()));
}

void RechargeShopViewProxy::OnPaid(const protocol::RechargeSuccessNtfMsg& notice) {
    if (notice.has_shop_item()) TakeRow(static_cast<int>(notice.shop_item().shop_item_id()));
    else if (notice.has_bundle_item()) TakeBundle(static_cast<int>(notice.bundle_item().bundle_item_id()));
}

void RechargeShopViewProxy::TakeRow(int id) {
    const auto model = Find(id, false);
    // The page may be showing another shop type by now, in which case there is no model to update.
    if (!model) return;
    // Shown before Init rebuilds Goods. If this purchase used up the only extra reward, the
    // rebuilt list would lack the extra goods that came with it.
    UIClaimItemsWindow::Show(model->Goods);
    if (const auto* record = Service<RechargeService>().GetRechargeShopItemInfo(id))
        model->RechargeShopItemInfo = *record;
    model->Init();
    ResortModels();
    OnRechargeSuccess.Raise(*model);
}

void RechargeShopViewProxy::TakeBundle(int id) {
    const auto model = Find(id, true);
    if (!model) return;
    UIClaimItemsWindow::Show(model->Goods);
    // Init takes the bundle's bought count from bundleData, so the new record must be in place
    // first.
    if (const auto* record = Service<RechargeService>().GetRechargeBundleItemInfo(id)) model->bundleData = *record;
    model->Init();
    ResortModels();
    OnRechargeSuccess.Raise(*model);
}
