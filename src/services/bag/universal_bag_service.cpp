/*
 * Keeps the player's bag in step with the server and tells the rest of the game when it changes.
 * Login replaces the whole bag. After that, notices of changed items go through OnItemChangedRsp,
 * which stores new limits and amounts, then raises the events and updates the analytics. A change
 * made on the client is wrapped in the same kind of notice and takes the same path. Requests to
 * use or merge items leave the stored amounts alone.
 */
#include "services/bag/universal_bag_service.h"

#include "protocol/item/item_bag.pb.h"
#include "protocol/player/login.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

void UniversalBagService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&UniversalBagService::OnItemChangedRsp);
    RegisterOnMessageReceived(&UniversalBagService::OnLastRefillTimeChgNtfMsg);
    PassOn(OnMergeItemAckMsgRsp);
}

void UniversalBagService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Assigning a new object drops whatever an earlier login left in the bag.
    mUniversalBagData = UniversalBagData(answer.base_info().player_id());
    mUniversalBagData.Init(answer.player_assets().item_bag());
    mUniversalBagData.InitItemRefill(answer.player_assets().item_refill());
    TrackAnalysisManager::Instance().UpdateUniversalBagProperties();
}

Reply<protocol::UseItemAckMsg> UniversalBagService::SendItemUseReqMsg(int cfgId, int amount,
                                                                      protocol::ItemChgSource source) {
    protocol::UseItemReqMsg request;
    request.set_item_id(cfgId);
    request.set_item_num(amount);
    request.set_source(source);
    return Send<protocol::UseItemAckMsg>(request);
}

Reply<protocol::MergeItemAckMsg> UniversalBagService::SendMergeItemReqMsg(int consumeId, int num) {
    protocol::MergeItemReqMsg request;
    request.set_consume_id(consumeId);
    request.set_num(num);
    return Send<protocol::MergeItemAckMsg>(request);
}

void UniversalBagService::SendItemChangeLocalReq(int cfgId, int amount, protocol::ItemChgSource source) {
    protocol::ItemChgNtfMsg notice;
    notice.set_source(source);
    protocol::ItemCntChgInfo& change = *notice.add_count_change();
    change.set_cfg_id(cfgId);
    // The notice carries the new total, not the difference. With 5 held, an amount of -8 gives -3,
    // which is raised to 0; the cast to uint32_t would otherwise turn it into a huge count.
    change.set_cnt(static_cast<uint32_t>(std::max<int64_t>(0, amount + mUniversalBagData.GetItemAmount(cfgId))));
    OnItemChangedRsp(notice);
}

// Spending tickets for summons, or orders (the energy for battles), may trigger offers.
void UniversalBagService::CheckRechargeBundleShopActivityTrigger(uint32_t cfgId, int change) {
    constexpr uint32_t kFirstTicket = 20, kLastTicket = 23, kOrders = 50;
    if (change >= 0) return;
    const auto check = [=, data = SpendData{0, static_cast<int>(cfgId), change}](protocol::PreConditionType type) {
        Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(type, data);
    };
    if (cfgId == kOrders) check(protocol::PctEnergyConsume);
    if (cfgId < kFirstTicket || cfgId > kLastTicket) return;
    // Spending exactly 10 tickets runs both checks, PctGacha10X first. A change of -1 or -20 runs
    // just the second.
    if (change == -10) check(protocol::PctGacha10X);
    check(protocol::PctGacha);
}

void UniversalBagService::OnItemChangedRsp(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.limit_change()) mUniversalBagData.UpdateItemLimit(change);
    std::vector<ItemChange> changes;
    for (const auto& change : notice.count_change()) {
        // Capped so that the cast to int cannot turn negative: a count of 3000000000 is stored as
        // 2147483647.
        const uint32_t count = std::min<uint32_t>(change.cnt(), INT32_MAX);
        mUniversalBagData.UpdateItem(static_cast<int>(change.cfg_id()), static_cast<int>(count));
        changes.push_back({change.cfg_id(), change.change()});
        CheckRechargeBundleShopActivityTrigger(change.cfg_id(), change.change());
    }
    // Raised after the loop, so that listeners find the amounts of the whole notice stored.
    onChangedItemRsp.Raise(notice);
    onChangedItemExRsp.Raise(notice, changes);
    TrackAnalysisManager::Instance().UpdateUniversalBagProperties(&changes);
    TrackAnalysisManager::Instance().TrackItemsCountChange(changes, notice.source());
}

void UniversalBagService::OnLastRefillTimeChgNtfMsg(const protocol::LastRefillTimeChgNtfMsg& notice) {
    mUniversalBagData.UpdateItemRefillInfo(notice);
}

SERVICE(UniversalBagService, 50)
