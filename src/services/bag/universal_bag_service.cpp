#include "services/bag/universal_bag_service.h"

#include "protocol/item/item_bag.pb.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void UniversalBagService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&UniversalBagService::OnItemChangedRsp);
    RegisterOnMessageReceived(&UniversalBagService::OnLastRefillTimeChgNtfMsg);
}

void UniversalBagService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mUniversalBagData = {};
    mUniversalBagData.Init(answer.player_assets().item_bag());
    mUniversalBagData.InitItemRefill(answer.player_assets().item_refill());
}

void UniversalBagService::OnItemChangedRsp(const protocol::ItemChgNtfMsg& notice) {
    for (const auto& change : notice.limit_change()) mUniversalBagData.UpdateItemLimit(change);
    for (const auto& change : notice.count_change()) mUniversalBagData.UpdateItem(change);
    onChangedItemRsp.Raise(notice);
}

void UniversalBagService::OnLastRefillTimeChgNtfMsg(const protocol::LastRefillTimeChgNtfMsg& notice) {
    mUniversalBagData.UpdateItemRefillInfo(notice);
}

SERVICE(UniversalBagService, 50)
