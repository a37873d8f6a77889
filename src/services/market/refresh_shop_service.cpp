/*
 * Holds the market state from login to logout and sends the player's requests to the server. A
 * request changes nothing locally; its answer arrives in the handler registered for that message,
 * which updates mMarketData on success and then raises an event in either case. Listeners
 * therefore see the new state and also learn of refusals. The state is optional: login data or the
 * first successful refresh creates it, and before that a purchase or an unlock has nothing to
 * update.
 */
#include "services/market/refresh_shop_service.h"

#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void RefreshShopService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Dropped before the check, so that a login without market info does not show the offers of an
    // earlier session.
    mMarketData.reset();
    if (!answer.player_assets().has_market_info()) return;
    const protocol::MarketInfo& market = answer.player_assets().market_info();
    mMarketData.emplace().Update(market.market_items(), market.last_refresh_time(), market.unlock_item_pos());
}

void RefreshShopService::ClearOnLogout() { mMarketData.reset(); }

void RefreshShopService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&RefreshShopService::OnRefreshMarketAck);
    RegisterOnMessageReceived(&RefreshShopService::OnUnlockMarketItemPosAck);
    RegisterOnMessageReceived(&RefreshShopService::OnBuyMarketItemAck);
}

Reply<protocol::RefreshMarketAckMsg> RefreshShopService::ReqRefreshMarketData(bool isManuallyRefresh, EAdType advert) {
    protocol::RefreshMarketReqMsg request;
    request.set_is_auto(!isManuallyRefresh);
    request.set_ads_cfg_id(static_cast<uint32_t>(advert));
    return Send<protocol::RefreshMarketAckMsg>(request);
}

void RefreshShopService::OnRefreshMarketAck(const protocol::RefreshMarketAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // Existing data is updated rather than replaced, because an unlock position of 0 keeps the
        // lock flags that the slots already have.
        if (!mMarketData) mMarketData.emplace();
        mMarketData->Update(answer.market_items(), answer.last_refresh_time(), answer.unlock_item_pos());
    }
    OnMarketDataUpdated.Raise();
}

Reply<protocol::UnlockMarketItemPosAckMsg> RefreshShopService::ReqUnlockMarketItemSlot() {
    return Send<protocol::UnlockMarketItemPosAckMsg>(protocol::UnlockMarketItemPosReqMsg());
}

void RefreshShopService::OnUnlockMarketItemPosAck(const protocol::UnlockMarketItemPosAckMsg& answer) {
    const bool isUnlocked = answer.ret() == protocol::RcOk;
    // The answer names the slot that is now the first locked one, not the slot just opened: 5
    // after slot 4 was unlocked.
    if (isUnlocked && mMarketData) mMarketData->UpdateOnUnlockSlot(answer.unlock_item_pos());
    OnNewSlotUnlocked.Raise(isUnlocked ? answer.unlock_item_pos() : -1);
}

Reply<protocol::BuyMarketItemAckMsg> RefreshShopService::ReqBuyMarketItem(int slotId) {
    protocol::BuyMarketItemReqMsg request;
    request.set_item_pos(slotId);
    return Send<protocol::BuyMarketItemAckMsg>(request);
}

void RefreshShopService::OnBuyMarketItemAck(const protocol::BuyMarketItemAckMsg& answer) {
    const bool isBought = answer.ret() == protocol::RcOk;
    if (isBought && mMarketData) mMarketData->UpdateOnItemSold(answer.item_pos());
    OnBoughtMarketItem.Raise(isBought ? answer.item_pos() : -1);
}

SERVICE(RefreshShopService, 50)
