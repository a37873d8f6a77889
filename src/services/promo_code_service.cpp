/*
 * Keeps two waiting times between promo codes, both counted in seconds on the server's clock.
 * Login supplies the lengths from the configuration and the start times from the player's assets.
 * After that, each answer moves one start time, and the time left is calculated anew on each call.
 */
#include "services/promo_code_service.h"

#include "base/log.h"
#include "config/system_config_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/promo_code.pb.h"

namespace {
int64_t Config(int row) {
    return static_cast<int64_t>(Need(system_config_raw::GetData(row), "row of the promo codes").value);
}
}  // namespace

void PromoCodeService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&PromoCodeService::OnExchangePromoCodeAckMsg);
}

void PromoCodeService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mGapTime = Config(70);
    mErrorCDTime = Config(72);
    mLastExchangeTime = answer.player_assets().promo_code_info().last_exchange_time();
    mInputErrorStartCDTime = answer.player_assets().promo_code_info().last_in_err_cd_time();
}

// Zero or less when the wait is over: with a gap of 60 and an exchange at 1000, the result is 15
// at 1045 and -10 at 1070.
int64_t PromoCodeService::GetLeftTime() const {
    return mGapTime + mLastExchangeTime - TimeManager::Instance().ServerSecondUtcTimestamp();
}

int64_t PromoCodeService::GetLeftErrorCDTime() const {
    return mErrorCDTime + mInputErrorStartCDTime - TimeManager::Instance().ServerSecondUtcTimestamp();
}

void PromoCodeService::SendExchangePromoCodeReqMsg(const std::string& promoCode) {
    protocol::ExchangePromoCodeReqMsg request;
    request.set_code(promoCode);
    Send(request);
}

void PromoCodeService::OnExchangePromoCodeAckMsg(const protocol::ExchangePromoCodeAckMsg& answer) {
    // The start time is stored before the event, so that listeners already see the new wait.
    if (answer.ret() == protocol::RcOk) mLastExchangeTime = answer.last_exchange_time();
    else mInputErrorStartCDTime = answer.last_in_err_cd_time();
    OnExchangePromoCodeAckMsgRsp.Raise(answer);
}
