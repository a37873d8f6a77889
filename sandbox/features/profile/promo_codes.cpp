// Promo codes. There is one that is good; three others in a row have to be paid for with a pause.
#include "protocol/player/promo_code.pb.h"
#include "sandbox/requests.h"

namespace sandbox {

void AddPromoCodes(Requests& requests) {
    requests.Add<protocol::ExchangePromoCodeReqMsg>(
        [](Player& player, const protocol::ExchangePromoCodeReqMsg& request) {
            auto& state = *player.data.mutable_player_assets()->mutable_promo_code_info();
            const auto now = static_cast<int32_t>(Now() / 1000);
            protocol::ExchangePromoCodeAckMsg answer;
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
            player.Send(answer);
        });
}

}  // namespace sandbox
