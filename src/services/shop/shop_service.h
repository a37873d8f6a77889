// Buys what the player has run out of, for another item: the rows of the table shop.
#pragma once

#include "services/lobby_session_service.h"

namespace protocol {
class BuyShopItemAckMsg;
}

class ShopService : public LobbySessionService {
public:
    Reply<protocol::BuyShopItemAckMsg> SendBuyShopItemReqMsg(int shopId, int num);
    Event<const protocol::BuyShopItemAckMsg&> OnBuyShopItemAck, OnAutoBuyShopItemAck;

    // Buys one refill; false when the shop has none for this item. Silence reaches the callback as RcErr.
    using BuyCallback = Callback<void(const protocol::BuyShopItemAckMsg&)>;
    bool TryAutoBuyEnergyRefillItem(int itemId, BuyCallback buyCallback = {});

protected:
    void RegisterResponseMessages() override;

private:
    void OnBuyShopItemAckMsg(const protocol::BuyShopItemAckMsg& answer);
    Task<> AutoBuy(int shopId, BuyCallback buyCallback);
};
