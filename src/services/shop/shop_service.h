// Sells items that refill others, such as the energy for battles.
#pragma once

#include "services/lobby_session_service.h"

namespace protocol {
class BuyShopItemAckMsg;
}

class ShopService : public LobbySessionService {
public:
    Reply<protocol::BuyShopItemAckMsg> SendBuyShopItemReqMsg(int shopId, int num);
    Event<const protocol::BuyShopItemAckMsg&> OnBuyShopItemAck, OnAutoBuyShopItemAck;

    // Buys one refill; returns false if the shop has none for this item. Without an answer, the callback gets RcErr.
    using BuyCallback = Callback<void(const protocol::BuyShopItemAckMsg&)>;
    bool TryAutoBuyEnergyRefillItem(int itemId, BuyCallback buyCallback = {});

protected:
    void RegisterResponseMessages() override;

private:
    void OnBuyShopItemAckMsg(const protocol::BuyShopItemAckMsg& answer);
    Task<> AutoBuy(int shopId, BuyCallback buyCallback);
};
