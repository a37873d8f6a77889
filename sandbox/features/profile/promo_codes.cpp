// Promo codes. There is one that is good; three others in a row have to be paid for with a pause.
#include "protocol/player/promo_code.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void ExchangePromoCode(Player& player, const protocol::ExchangePromoCodeReqMsg& request,
                       protocol::ExchangePromoCodeAckMsg& answer) {
    auto& state = *player.Assets().mutable_promo_code_info();
    const auto now = static_cast<int32_t>(NowInSeconds());
    if (request.code() == "HARBOUR") {
        state.set_last_exchange_time(now);
        auto& gold = *answer.add_items();
        gold.set_cfg_id(2);
        gold.set_cnt(100);
    } else {
        answer.set_ret(protocol::RcErr);
        state.set_err_times(state.err_times() + 1);
        state.set_last_err_exchange_time(now);
        if (state.err_times() % 3 == 0) state.set_last_in_err_cd_time(now);
    }
    answer.set_last_exchange_time(state.last_exchange_time());
    answer.set_last_in_err_cd_time(state.last_in_err_cd_time());
    answer.set_err_times(state.err_times());
    answer.set_last_err_exchange_time(state.last_err_exchange_time());
}

GATHERED(Handlers& handlers) { handlers.Add(ExchangePromoCode); }

}  // namespace
}  // namespace sandbox
