/*
 * Buys a recharge item in two steps: the account server is asked for an order, then the parameters
 * it returns are passed to the game hall for payment. Pay finds the price and starts Order, a
 * coroutine whose result it doesn't wait for. The id of the current purchase is kept in the hall
 * connection, not here.
 */
#include "spare/features/qq_store.h"

#include "framework/time_manager.h"
#include "platform/outside_setting.h"
#include "services/account/account_web_api.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/player_waits.h"
#include "spare/features/game_hall_connection.h"

namespace {

constexpr int kOrderFailed = 106;

}  // namespace

void QQStore::Pay(int rechargeId, const std::string& payload, const protocol::RechargeInfoRaw* row) {
    if (!row && mRechargeBackstageData) row = mRechargeBackstageData->GetRechargeInfoRaw(rechargeId);
    // An id of abc and a price of 10 give abc*10*1. Without a row nothing is ordered.
    if (row) Order(payload, fmt::format("{}*{}*1", row->default_iap_id(), row->price()), rechargeId);
}

// Takes its strings by value, because they are still needed when the coroutine has suspended and
// the caller's arguments may be gone.
Task<> QQStore::Order(std::string payload, std::string payItem, int rechargeId) {
    const PlayerWaits waits;
    QQGameConnection& hall = QQGameConnection::Instance();
    hall.curRechargeId = rechargeId;  // needed when the hall reports the end of the payment
    const auto text = [=](const char* what) {
        return GetBackendLocalizedString(fmt::format("LOC_RECHARGE_ITEM_{}_{}", what, rechargeId), rechargeId);
    };
    const WebApiForm form{
        {"openkey", hall.Key},
        {"openid", hall.Openid},
        {"pfkey", hall.Pfkey},
        {"ts", std::to_string(TimeManager::Instance().ServerSecondTimestamp())},
        {"goodsurl", OutsideSetting::Instance().HallGoodsPicture},
        {"goodsmeta", text("NAME") + "*" + text("DESC")},
        {"payitem", payItem},
        {"payload", payload},
    };
    const std::string url = AccountServer::Instance().RuntimeHttpUrlBase() + "qel-client-api/buy_recharge_item/qqgame";
    const WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::OnlyLogKey);
    if (answer.HttpStatusCode != 200) co_return;
    const bool hasRet = answer.Data.is_object() && answer.Data.contains("ret");
    // An answer without ret counts as -1, so it takes the failure path like other nonzero codes.
    const int64_t ret = hasRet ? NumberOf(answer.Data, "ret") : -1;
    LogInfo("qqhall buy recharge item ret={}", ret);
    if (ret == 0) co_return hall.Pay(TextOf(answer.Data, "url_params"));
    ServiceManager::Instance().onFailure.Raise({"buy_goods:", kOrderFailed, TextOf(answer.Data, "help_msg"), ""});
}
