// The market: the player buys goods, unlocks slots and requests new offers.
#pragma once

#include "protocol/item/market.pb.h"
#include "services/lobby_session_service.h"
#include "services/market/market_data.h"

enum class EAdType : int32_t;

class RefreshShopService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Returns null until offers arrive.
    const MarketData* GetMarketData() const { return mMarketData ? &*mMarketData : nullptr; }
    int64_t GetLeftMarketRefreshTimeSec() const { return mMarketData ? mMarketData->GetLeftRefreshTimeSec() : -1; }
    bool CanAutoRefresh() const { return GetLeftMarketRefreshTimeSec() == 0; }

    // --- Requests. A manual refresh costs money or a watched advert.
    Reply<protocol::RefreshMarketAckMsg> ReqRefreshMarketData(bool isManuallyRefresh, EAdType advert = {});
    Reply<protocol::UnlockMarketItemPosAckMsg> ReqUnlockMarketItemSlot();  // unlocks the first locked slot
    Reply<protocol::BuyMarketItemAckMsg> ReqBuyMarketItem(int slotId);

    Event<> OnMarketDataUpdated;    // a request for new offers was answered, maybe refused
    Event<int> OnNewSlotUnlocked;   // passes the first slot that is still locked, or -1 if the server has refused
    Event<int> OnBoughtMarketItem;  // passes the slot, or -1 after a refusal

private:
    void RegisterResponseMessages() override;
    void OnRefreshMarketAck(const protocol::RefreshMarketAckMsg& answer);
    void OnUnlockMarketItemPosAck(const protocol::UnlockMarketItemPosAckMsg& answer);
    void OnBuyMarketItemAck(const protocol::BuyMarketItemAckMsg& answer);

    std::optional<MarketData> mMarketData;
};
