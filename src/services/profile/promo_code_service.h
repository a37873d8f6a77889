// Promo codes and the waiting times between them, which the server sets.
#pragma once

#include <cstdint>
#include <string>

#include "protocol/player/promo_code.pb.h"
#include "services/lobby_session_service.h"

class PromoCodeService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    Reply<protocol::ExchangePromoCodeAckMsg> SendExchangePromoCodeReqMsg(const std::string& promoCode);
    Event<const protocol::ExchangePromoCodeAckMsg&> OnExchangePromoCodeAckMsgRsp;

    // Whether a valid code was entered so recently that the player cannot enter the next one yet.
    bool IsCountDown() const { return GetLeftTime() > 0; }
    int64_t GetLeftTime() const;

    // Whether the player must still wait after entering too many wrong codes.
    bool IsInputErrorCDTime() const { return mState.last_in_err_cd_time() >= 1 && GetLeftErrorCDTime() > 0; }
    int64_t GetLeftErrorCDTime() const;

    int MaxInputErrorTimes() const { return mMaxInputErrorTimes; }
    int InputErrorCodeTimes() const { return mState.err_times(); }
    int64_t LastInputErrorTime() const { return mState.last_err_exchange_time(); }

protected:
    void RegisterResponseMessages() override;

private:
    void OnExchangePromoCodeAckMsg(const protocol::ExchangePromoCodeAckMsg& answer);

    protocol::ClientPromoCodeBagInfo mState;
    int64_t mGapTime = 0;
    int64_t mErrorCDTime = 0;
    int mMaxInputErrorTimes = 5;
};
