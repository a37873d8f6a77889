// Promo codes and the times for which the player has to wait between them. The server sets these times.
#pragma once

#include <cstdint>
#include <string>

#include "services/lobby_session_service.h"

class PromoCodeService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    void SendExchangePromoCodeReqMsg(const std::string& promoCode);
    Event<const protocol::ExchangePromoCodeAckMsg&> OnExchangePromoCodeAckMsgRsp;

    // After a code that was good. The times left are in seconds.
    bool IsCountDown() const { return GetLeftTime() > 0; }
    int64_t GetLeftTime() const;

    // After too many wrong ones.
    bool IsInputErrorCDTime() const { return mInputErrorStartCDTime >= 1 && GetLeftErrorCDTime() > 0; }
    int64_t GetLeftErrorCDTime() const;

protected:
    void RegisterResponseMessages() override;

private:
    void OnExchangePromoCodeAckMsg(const protocol::ExchangePromoCodeAckMsg& answer);

    int64_t mGapTime = 0;
    int64_t mErrorCDTime = 0;
    int64_t mLastExchangeTime = 0;
    int64_t mInputErrorStartCDTime = 0;  // 0 when there is none
};
