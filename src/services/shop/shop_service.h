// Buys refills, for example of the energy for battles.
#pragma once

#include "services/lobby_session_service.h"

namespace protocol {
class BuyShopItemAckMsg;
}

class ShopService : public LobbySessionService {
public:
    Reply<protocol::BuyShopItemAckMsg> SendBuyShopItemReqMsg(int shopId, int num);
    Event<const protocol::BuyShopItemAckMsg&> OnBuyShopItemAck, OnAutoBuyShopItemAck;

    using BuyCallback = Callback<void(const protocol::BuyShopItemAckMsg&)>;
    // Buys one refill, or returns false if the shop does not sell it. Without an answer, the callback gets RcErr.
    bool TryAutoBuyEnergyRefillItem(int itemId, BuyCallback buyCallback = {});

protected:
    void RegisterResponseMessages() override;

private:
    void OnBuyShopItemAckMsg(const protocol::BuyShopItemAckMsg& answer);
    Task<> AutoBuy(int shopId, BuyCallback buyCallback);
};
