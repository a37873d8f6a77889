/*
 * Asks the server to buy shop items and passes each acknowledgement to both events. An automatic
 * purchase also awaits the answer to its own request and hands it to a callback.
 */
#include "services/shop/shop_service.h"

#include "config/shop_raw.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "services/service_manager.h"

void ShopService::RegisterResponseMessages() { RegisterOnMessageReceived(&ShopService::OnBuyShopItemAckMsg); }

Reply<protocol::BuyShopItemAckMsg> ShopService::SendBuyShopItemReqMsg(int shopId, int num) {
    protocol::BuyShopItemReqMsg request;
    request.set_id(shopId);
    request.set_num(num);
    return Send<protocol::BuyShopItemAckMsg>(request);
}

void ShopService::OnBuyShopItemAckMsg(const protocol::BuyShopItemAckMsg& answer) {
    OnBuyShopItemAck.Raise(answer);
    OnAutoBuyShopItemAck.Raise(answer);
}

bool ShopService::TryAutoBuyEnergyRefillItem(int itemId, BuyCallback buyCallback) {
    if (!shop_raw::GetData(itemId)) return false;
    // True only means that the item has a row in the table; how the purchase went is told to the
    // callback.
    AutoBuy(itemId, std::move(buyCallback));
    return true;
}

Task<> ShopService::AutoBuy(int shopId, BuyCallback buyCallback) {
    auto answer = co_await SendBuyShopItemReqMsg(shopId, 1);
    // The callback takes a reference, so a missing answer needs a message to carry the error.
    if (!answer) answer.emplace().set_ret(protocol::RcErr);
    buyCallback(*answer);
}

SERVICE(ShopService, 50)
