/*
 * Sends promo codes and tracks how long the player must wait before the next one. The state comes
 * with the login and is then updated from each answer, while the lengths of the waits come from
 * the configuration.
 */
#include "services/profile/promo_code_service.h"

#include "base/log.h"
#include "config/system_config_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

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
    mMaxInputErrorTimes = static_cast<int>(Config(71));
    mErrorCDTime = Config(72);
    mState = answer.player_assets().promo_code_info();
}

// With a gap of 60, an exchange at 1000 and the time 1030, 30 seconds are left. The result is
// negative once the wait is over.
int64_t PromoCodeService::GetLeftTime() const { return mGapTime + mState.last_exchange_time() - ServerNow(); }

int64_t PromoCodeService::GetLeftErrorCDTime() const {
    return mErrorCDTime + mState.last_in_err_cd_time() - ServerNow();
}

Reply<protocol::ExchangePromoCodeAckMsg> PromoCodeService::SendExchangePromoCodeReqMsg(const std::string& promoCode) {
    protocol::ExchangePromoCodeReqMsg request;
    request.set_code(promoCode);
    return Send<protocol::ExchangePromoCodeAckMsg>(request);
}

void PromoCodeService::OnExchangePromoCodeAckMsg(const protocol::ExchangePromoCodeAckMsg& answer) {
    // A success leaves the error count alone, and a refusal leaves the time of the last exchange
    // alone.
    if (answer.ret() == protocol::RcOk) {
        mState.set_last_exchange_time(answer.last_exchange_time());
    } else {
        mState.set_last_in_err_cd_time(answer.last_in_err_cd_time());
        mState.set_err_times(answer.err_times());
        mState.set_last_err_exchange_time(answer.last_err_exchange_time());
    }
    // Raised after the update, so that listeners can read the new waiting times.
    OnExchangePromoCodeAckMsgRsp.Raise(answer);
}

SERVICE(PromoCodeService, 50)
