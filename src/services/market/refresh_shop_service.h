// The market: the server draws what is in its slots, again and again; the player buys, unlocks slots and asks for a new
// draw.
#pragma once

#include "protocol/item/market.pb.h"
#include "services/lobby_session_service.h"
#include "services/market/market_data.h"

enum class EAdType : int32_t;

class RefreshShopService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const MarketData* GetMarketData() const { return mMarketData ? &*mMarketData : nullptr; }  // null before any offer
    int64_t GetLeftMarketRefreshTimeSec() const { return mMarketData ? mMarketData->GetLeftRefreshTimeSec() : -1; }
    bool CanAutoRefresh() const { return GetLeftMarketRefreshTimeSec() == 0; }

    // --- Requests. A draw that the player asks for costs money, or an advert that he has watched.
    Reply<protocol::RefreshMarketAckMsg> ReqRefreshMarketData(bool isManuallyRefresh, EAdType advert = {});
    Reply<protocol::UnlockMarketItemPosAckMsg> ReqUnlockMarketItemSlot();  // the first locked one
    Reply<protocol::BuyMarketItemAckMsg> ReqBuyMarketItem(int slotId);

    Event<> OnMarketDataUpdated;    // there may be other offers; also after a refusal
    Event<int> OnNewSlotUnlocked;   // the first that is locked now, -1 after a refusal
    Event<int> OnBoughtMarketItem;  // the slot, -1 after a refusal

private:
    void RegisterResponseMessages() override;
    void OnRefreshMarketAck(const protocol::RefreshMarketAckMsg& answer);
    void OnUnlockMarketItemPosAck(const protocol::UnlockMarketItemPosAckMsg& answer);
    void OnBuyMarketItemAck(const protocol::BuyMarketItemAckMsg& answer);

    std::optional<MarketData> mMarketData;
};
