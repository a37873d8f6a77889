// The steps of a purchase: order at the server, payment at the store, check of the receipt, notification that the goods
// were granted, and confirmation at the store.
#include "services/shop/recharge_service.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/json.h"
#include "framework/time_manager.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/account/account_web_api.h"
#include "services/activities/activity_service.h"
#include "services/analytics/attribution.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/player_waits.h"
#include "services/service_manager.h"

namespace {

// Result codes of the account server. TakeValidation compares them after it has seen HTTP status
// 200; with another status the code in the answer is not used for decisions.
constexpr int kReceiptRefused = 148560, kNotCheckedYet = 148580, kAlreadyDelivered = 148590;
constexpr int kLastTipAboutGoods = 5;

PlatformStoreBase& Store() { return PlatformStoreManager::Instance().Store(); }

const RechargeBackstageData& PublishedGoods() {
    return BackstageDataManager::Instance().GetData<RechargeBackstageData>();
}

void TellPurchaseError(const std::string& command, int code, const std::string& extra) {
    ServiceManager::Instance().onFailure.Raise({command, code, "LOC_IAP_ERROR_MSG", extra});
}

// What BackendValidation needs from a store receipt: the text that it sends to the account server,
// and the state that tells it whether the payment has arrived at all.
struct ReceiptToCheck {
    std::string text;
    int64_t purchaseState = 0;  // 0: paid
};

// A Google receipt is JSON nested in strings: the outer object holds "Payload" as text, that
// object holds "json" as text, and this in turn contains purchaseState. The innermost text goes to
// the server exactly as the store wrote it. Text that is not a JSON object gives an empty result
// with state 0, so the server still gets to decide.
ReceiptToCheck ReadReceipt(const std::string& receipt, protocol::RechargeChannel channel) {
    const auto json = TryParseJson(receipt);
    if (!json.is_object()) return {};
    // Other channels send the whole receipt, and their state stays 0, so BackendValidation does
    // not treat them as deferred.
    if (channel != protocol::RecGoogle) return {receipt};
    const auto payload = TryParseJson(TextOf(json, "Payload"));
    const std::string purchase = TextOf(payload, "json");
    return {purchase, NumberOf(TryParseJson(purchase), "purchaseState")};
}

// --- Ids of products

int IapIdOfBundle(int bundleId) {
    int iapId = 0;
    for (const auto& bundle : ActivityService::GetRechargeShopActivityConfigList()) {
        // A generic lambda, so that it accepts the repeated fields of both kinds of parts.
        const auto take = [&](const auto& parts) {
            for (const auto& part : parts)
                if (static_cast<int>(part.id()) == bundleId) iapId = static_cast<int>(part.iap_id());
        };
        // For chain and combo roots the parts are what is sold, so bundleId is compared with the
        // ids of the parts and not with the activity id of the root. Other bundles are sold as a
        // whole and match by activity id.
        if (bundle->bundle_type() == protocol::BundleTypeChianRoot) take(bundle->sub_bundle());
        else if (bundle->bundle_type() == protocol::BundleTypeComboRoot) take(bundle->combo_bundle());
        else if (static_cast<int>(bundle->activity_id()) == bundleId) iapId = static_cast<int>(bundle->iap_id());
    }
    return iapId;
}

int IapIdOfBattlePass(protocol::RechargeEntrance entrance, int activityId) {
    const auto pass =
        ActivityService::FindConfig<protocol::BattlePassActivityInfoConfigs>(protocol::AtBattlepass, activityId);
    if (!pass) return 0;
    switch (entrance) {
        case protocol::ReBattlepassNormal: return static_cast<int>(pass->normal_pay_iap_id());
        case protocol::ReBattlepassHigh: return static_cast<int>(pass->high_pay_iap_id());
        case protocol::ReBattlepassLvOne: return static_cast<int>(pass->one_lv_pay_iap_id());
        case protocol::ReBattlepassLvTen: return static_cast<int>(pass->ten_lv_pay_iap_id());
        // GetRechargeId passes just the five battle pass entrances, so this case stands for
        // ReBattlepassLvMax.
        default: return static_cast<int>(pass->max_lv_pay_iap_id());
    }
}

int IapIdOfGoldCard(int activityId) {
    const auto card = ActivityService::FindConfig<protocol::GoldCardEventList>(protocol::AtGoldCard, activityId);
    if (!card) LogError("Gold card config not found: {}", activityId);
    return card ? static_cast<int>(card->iap()) : 0;
}

// Turns an id without a published recharge row into 0, so that callers need to test for one value.
// The test for 0 comes first and saves the lookup.
int KnownRechargeId(int rechargeId) {
    return rechargeId != 0 && PublishedGoods().GetRechargeInfoRaw(rechargeId) ? rechargeId : 0;
}

}  // namespace

// --- Pending purchases

void RechargeProduct::RefreshExpiredTime() { ExpiredTime = ServerNow() + PRODUCT_ALIVE_TIME; }

// The last second still counts as alive: a purchase created at 1000 has ExpiredTime 1060, is
// pending at 1060 and expired at 1061.
bool RechargeProduct::IsExpired() const { return ServerNow() > ExpiredTime; }

std::string RechargeProduct::ToString() const {
    return fmt::format("{{rechargeId={} orderId={} ts={} payProduct={} requestTimes={} expiredTime={}}}",
                       RechargeInfoRaw.id(), OrderId, Ts, PayProduct ? PayProduct->ToString() : "", RequestTimes,
                       ExpiredTime);
}

// Adds the purchase to the pending list and returns the shared pointer, which BackendValidation
// keeps during its requests. It does not look for duplicates; the callers that need this do it
// before.
RechargeService::Pending RechargeService::CreateRechargeProduct(const protocol::RechargeInfoRaw& row,
                                                                std::string orderId,
                                                                std::optional<PayProduct> payProduct) {
    const auto product = std::make_shared<RechargeProduct>();
    product->RechargeInfoRaw = row;
    product->OrderId = std::move(orderId);
    product->Ts = ServerNow();
    product->PayProduct = std::move(payProduct);
    // Without this ExpiredTime would be 0, and the purchase would count as expired at once.
    product->RefreshExpiredTime();
    mData.PendingRechargeProducts.push_back(product);
    return product;
}

// The store's callbacks carry its own product id and no recharge id, so the id of each pending row
// is translated before the comparison. Expired purchases are found too, so a late payment still
// gets its order id until a new order for the product removes the old entry.
RechargeService::Pending RechargeService::FindPending(const std::string& iapId) const {
    for (const Pending& product : mData.PendingRechargeProducts)
        if (Store().GetIAPId(product->RechargeInfoRaw) == iapId) return product;
    return nullptr;
}

// Ends the wait for a purchase. An id that matches nothing, such as the 0 of an answer without
// order details, leaves the list as it is.
void RechargeService::DropPending(int rechargeId) {
    std::erase_if(mData.PendingRechargeProducts, [=](const Pending& product) {
        const bool isIt = static_cast<int>(product->RechargeInfoRaw.id()) == rechargeId;
        // Erasing the entry is not enough to hide the busy indicator, because a running
        // BackendValidation may still hold the same purchase. The reset hides it right away.
        if (isIt) product->busy.reset();
        return isIt;
    });
}

// --- Connection and login

void RechargeService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&RechargeService::OnRechargeOrderAckMsg);
    RegisterOnMessageReceived(&RechargeService::OnBuyRechargeShopItemAckMsg);
    RegisterOnMessageReceived(&RechargeService::OnRechargeFinishAckMsg);
    RegisterOnMessageReceived(&RechargeService::OnRechargeSuccessNtfMsg);
    RegisterOnMessageReceived(&RechargeService::OnBuyRechargeBundleItemAckMsg);
    RegisterOnMessageReceived(&RechargeService::OnLevelAward);
    RegisterOnMessageReceived(&RechargeService::OnDailyAward);
    RegisterOnMessageReceived(&RechargeService::OnUpdateMonthCardInfoNtfMsg);
    PassOn(OnChooseBundlePersonalItemAckMsgRsp);
    RegisterOnMessageReceived(&RechargeService::OnComboExtraReward);
    RegisterOnMessageReceived(&RechargeService::OnComboBundle);
    Store().OnPayProcessPurchaseListener.Add(this, &RechargeService::OnPayProcessPurchase);
    Store().OnPayResultListener.Add(this, &RechargeService::OnPayResult);
    // A deferred payment is just remembered here by its store id. The id is removed when a receipt
    // passes the check of purchaseState or when the store reports a failure.
    Store().OnDeferredPurchaseListener.Add(this, [this](const PayProduct& payProduct) {
        mDeferredIapIds.insert(payProduct.IapId);
        OnPaymentDeferred.Raise();
    });
}

void RechargeService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const protocol::PlayerAssets& assets = answer.player_assets();
    mPlayerBaseInfo = answer.base_info();
    // The values follow the order of the fields in RechargeServiceData. The last one is the empty
    // list of pending purchases, so nothing carries over from an earlier session.
    mData = {assets.recharge_shop_info(), assets.recharge_bundle_info(), assets.recharge_month_card_info(), {}};
}

// Emptying the list also stops running receipt checks: BackendValidation looks for its purchase
// there after each request, and ignores the answer if it is gone.
void RechargeService::ClearOnLogout() {
    mData.PendingRechargeProducts.clear();  // the store delivers unfinished purchases again after the next login
    mDeferredIapIds.clear();
}

// --- The order

int RechargeService::GetRechargeId(protocol::RechargeEntrance entrance, int cfgId) const {
    switch (entrance) {
        case protocol::ReShop: {
            const protocol::RechargeShopRaw* row = PublishedGoods().GetRechargeShopData(cfgId);
            return row ? static_cast<int>(row->iap_id()) : 0;
        }
        case protocol::ReBundle: return IapIdOfBundle(cfgId);
        case protocol::ReMonthCard:
        // For these cards the configuration id already is the recharge id.
        case protocol::ReHalfYearCard: return KnownRechargeId(cfgId);
        case protocol::ReBattlepassNormal:
        case protocol::ReBattlepassHigh:
        case protocol::ReBattlepassLvOne:
        case protocol::ReBattlepassLvTen:
        case protocol::ReBattlepassLvMax: return KnownRechargeId(IapIdOfBattlePass(entrance, cfgId));
        case protocol::ReGoldCard: return KnownRechargeId(IapIdOfGoldCard(cfgId));
        default: return 0;
    }
}

// The comparison uses the store's product id, so a deferred payment counts for each entrance that
// sells the same store product.
bool RechargeService::IsPaymentDeferred(protocol::RechargeEntrance entrance, int entranceCfgId) const {
    return mDeferredIapIds.contains(Store().GetIAPId(GetRechargeId(entrance, entranceCfgId)));
}

void RechargeService::SendRechargeOrderReqMsg(protocol::RechargeEntrance entrance, int entranceCfgId) {
    // Ignores the call without a message while an earlier order still waits for its answer, for
    // example after a double tap.
    if (!Store().PurchaseEnable() || !mOrder.expired()) return;
    if (!Store().IsStoreInited()) return OnStoreMissing.Raise(PlatformStoreBase::GetStoreInitFailedTips(Channel()));
    const int rechargeId = GetRechargeId(entrance, entranceCfgId);
    if (rechargeId == 0) return;
    const auto isIt = [=](const Pending& product) {
        return static_cast<int>(product->RechargeInfoRaw.id()) == rechargeId;
    };
    // Expired purchases must go before the search for duplicates. Otherwise a purchase that never
    // got an answer would block its product until logout.
    std::erase_if(mData.PendingRechargeProducts,
                  [&](const Pending& product) { return isIt(product) && product->IsExpired(); });
    // What is left is still alive. The match is by recharge id, so the same product is also
    // refused when it is ordered through another entrance.
    if (std::ranges::any_of(mData.PendingRechargeProducts, isIt)) {
        const std::string& name = protocol::RechargeEntrance_Name(entrance);
        TellPurchaseError("SendRechargeOrderReqMsg", static_cast<int>(PlatformStoreRet::DuplicateTransaction),
                          fmt::format("DuplicateTransaction {} cfgId:{}", name, entranceCfgId));
        OnExistingRechargeProductPendingListener.Raise();
        return LogError("Exist duplication depending recharge product rechargeEntrance={} entranceCfgId={}", name,
                        entranceCfgId);
    }
    protocol::RechargeOrderReqMsg request;
    request.set_entrance(entrance);
    request.set_entrance_cfg_id(entranceCfgId);
    request.set_channel(mRechargeChannel);
    SendOrder(request);
}

// Takes the request by value, because the coroutine goes on after the caller's variable is gone.
Task<> RechargeService::SendOrder(protocol::RechargeOrderReqMsg request) {
    const auto order = std::make_shared<bool>();
    // The coroutine owns the flag and mOrder just observes it. When the coroutine ends, also by an
    // exception, mOrder expires and a new order is possible; no code has to reset it. The value of
    // the bool is not used.
    mOrder = order;
    co_await WhilePlayerWaits(Send<protocol::RechargeOrderAckMsg>(request));
}

void RechargeService::OnRechargeOrderAckMsg(const protocol::RechargeOrderAckMsg& answer) {
    LogInfo("Recharge order ack msg ret={}", protocol::RetCode_Name(answer.ret()));
    const protocol::RechargeInfo& info = answer.info();
    // The product is derived from the answer and not from the request. Without order details the
    // id is 0, which leads to no row and no payment.
    const int rechargeId =
        answer.has_info() ? GetRechargeId(info.entrance(), static_cast<int>(info.entrance_cfg_id())) : 0;
    const protocol::RechargeInfoRaw* row = rechargeId > 0 ? PublishedGoods().GetRechargeInfoRaw(rechargeId) : nullptr;
    if (answer.ret() != protocol::RcOk) {
        DropPending(rechargeId);
        TellRefusal(answer, "LOC_IAP_ERROR_MSG");
    } else if (!row) {
        LogError("OnRechargeOrderAckMsg recharge id is invalid.");
    } else {
        // An ordered_json keeps the keys in the order written here, so the text for the store
        // starts with orderId. The player id is sent as text.
        const nlohmann::ordered_json payload{{"orderId", info.order_id()},
                                             {"playerId", std::to_string(info.player_id())}};
        // The pending purchase must exist before Pay is called. OnPayProcessPurchase and
        // OnPayResult look it up; without it, a payment would be taken for one from before this
        // login and would lose its order id.
        CreateRechargeProduct(*row, info.order_id(), std::nullopt);
        TrackAnalysisManager::Instance().TrackRechargeChannelStart(row->default_iap_id(), row->price(), info.order_id(),
                                                                   protocol::RechargeEntrance_Name(info.entrance()));
        Store().Pay(rechargeId, payload.dump());
    }
    // Raised for refusals and unknown products too, and in the good case after the payment has
    // started.
    OnRechargeOrderAckMsgRsp.Raise(answer);
}

// --- The store

void RechargeService::SendRechargeFinishReqMsg(int paySuccess, const std::string& orderId) {
    LogInfo("SendRechargeFinishReqMsg payCode={} orderId={}", paySuccess, orderId);
    protocol::RechargeFinishReqMsg request;
    request.set_pay_success(paySuccess);
    request.set_order_id(orderId);
    SendUntilAnswered<protocol::RechargeFinishAckMsg>(request).WithoutWaiting();
}

// Takes a payment that the store has delivered. A pending purchase is the normal case; a known
// product without one was paid earlier, and gets an entry with an empty order id, which the later
// steps use to tell the two apart. There is no order to report as finished in that case, so the
// receipt check alone follows.
void RechargeService::OnPayProcessPurchase(const PayProduct& payProduct) {
    Pending product = FindPending(payProduct.IapId);
    if (product) {
        product->PayProduct = payProduct;
        SendRechargeFinishReqMsg(1, product->OrderId);
    } else if (const protocol::RechargeInfoRaw* row = Store().GetRechargeInfoRaw(payProduct.IapId)) {
        product = CreateRechargeProduct(*row, "", payProduct);
    } else {  // does not confirm an unknown product, so that the store delivers it again
        LogError("The store has delivered a product that the game does not know: {}", payProduct.IapId);
        TellPurchaseError("PayResult", static_cast<int>(PlatformStoreRet::ProductUnavailable), payProduct.IapId);
        return OnPayErrorListener.Raise(PlatformStoreRet::ProductUnavailable);
    }
    BackendValidation(product);
}

// Takes the store's result of a payment. Failures close the order at the server, end the pending
// purchase and inform the listeners.
void RechargeService::OnPayResult(PlatformStoreRet ret, const PayProduct& payProduct) {
    LogInfo("Recharge pay result: ret={} payProduct={}", EnumName(ret), payProduct.ToString());
    const Pending product = FindPending(payProduct.IapId);
    if (product) product->PayProduct = payProduct;
    // A success needs nothing more here, because OnPayProcessPurchase starts the receipt check.
    if (ret == PlatformStoreRet::Ok) return;
    if (product) {
        SendRechargeFinishReqMsg(0, product->OrderId);
        // The new order has failed because the store still holds an earlier purchase of the
        // product. The entry stays, and its receipt is checked to find out whether that purchase
        // is deferred, already delivered or still to be granted.
        if (ret == PlatformStoreRet::ExistingPurchasePending) {
            BackendValidation(product);
            return;
        }
        DropPending(static_cast<int>(product->RechargeInfoRaw.id()));
    }
    mDeferredIapIds.erase(payProduct.IapId);
    // A player who cancelled or was declined gets no error report, but the listeners of
    // OnPayErrorListener still learn of it.
    if (ret != PlatformStoreRet::UserCancelled && ret != PlatformStoreRet::PaymentDeclined)
        TellPurchaseError("PayResult", static_cast<int>(ret), payProduct.IapId);
    OnPayErrorListener.Raise(ret);
}

// --- The check of the receipt

Task<> RechargeService::BackendValidation(Pending product) {
    const uint32_t price = product->RechargeInfoRaw.price();
    // Purchases paid before this login have no order id, and the player is not waiting for them.
    const bool isWaiting = !product->OrderId.empty();
    const std::string url = AccountServer::Instance().RuntimeHttpUrlBase() + "qel-client-api/order_check/google";
    // One pass is one request. The receipt is read anew in each pass, because the store may have
    // replaced PayProduct while the last request was running.
    for (bool isFinished = false; !isFinished;) {
        LogInfo("Recharge backend pay validation: rechargeProduct={}", product->ToString());
        const PayProduct paid = product->PayProduct.value_or(PayProduct());
        const ReceiptToCheck receipt = ReadReceipt(paid.Receipt, mRechargeChannel);
        // The purchase is not paid yet, so there is nothing to check. Dropping it lets go of the
        // busy indicator, and the remembered id lets IsPaymentDeferred answer true.
        if (receipt.purchaseState != 0) {
            mDeferredIapIds.insert(paid.IapId);
            DropPending(static_cast<int>(product->RechargeInfoRaw.id()));
            if (isWaiting) OnEarlierPaymentDeferred.Raise();
            co_return LogInfo("Recharge backend pay validation invalid: purchaseState={}", receipt.purchaseState);
        }
        mDeferredIapIds.erase(paid.IapId);
        TrackAnalysisManager::Instance().TrackRechargeValidationStart(paid.IapId, price, product->OrderId,
                                                                      receipt.text);
        // Created once and kept over repeated requests. It outlives this function after a success,
        // until DropPending releases it when the goods arrive.
        if (isWaiting && !product->busy) product->busy = std::make_shared<PlayerWaits>();
        const WebApiForm form{{"iap_id", paid.IapId},
                              {"player_id", std::to_string(mPlayerBaseInfo.player_id())},
                              {"datastr", nlohmann::json{{"receipt", receipt.text}}.dump()}};
        // Messages from the server, store callbacks and a logout can change the pending list
        // during this wait. The copies made above keep the tracking values stable.
        const WebApiAnswer answer = co_await PostToWebApi(url, form, WebApiToken::Access);
        // False if the goods were granted, or the player has logged out, during the request.
        const bool isPending = std::ranges::count(mData.PendingRechargeProducts, product) > 0;
        // The answer is not evaluated for a purchase that has left the list. Otherwise
        // TakeValidation could report an error for goods that the player already has.
        isFinished = !isPending || TakeValidation(product, answer);
        // Tracking gets the server's code, or for a pending purchase with a failed request the
        // HTTP status, or -1 without an answer. A status of 500 is thus tracked as 500, and a
        // status of 200 with code 148580 as 148580.
        int result = static_cast<int>(answer.Code);
        if (isPending && answer.HttpStatusCode != 200) result = answer.IsMissing ? -1 : answer.HttpStatusCode;
        TrackAnalysisManager::Instance().TrackRechargeValidationEnd(paid.IapId, result, price, product->OrderId,
                                                                    receipt.text);
    }
}

// Decides what follows from one answer. False is returned in a single case, when the receipt was
// not checked yet and requests are left.
bool RechargeService::TakeValidation(Pending product, const WebApiAnswer& answer) {
    const int rechargeId = static_cast<int>(product->RechargeInfoRaw.id()), code = static_cast<int>(answer.Code);
    const bool isWaiting = !product->OrderId.empty();
    if (answer.HttpStatusCode != 200) {
        DropPending(rechargeId);
        TellPurchaseError("BackendValidation", answer.HttpStatusCode,
                          fmt::format("HttpStatusCode:{}", answer.HttpStatusCode));
        LogError("Recharge backend pay validation url request failed");
        OnBackendValidationErrorListener.Raise(0);
        return true;
    }
    LogInfo("Recharge backend pay validation code={}", code);
    if (code == kNotCheckedYet) {
        // The counter is raised before the comparison: the first three such answers give 1, 2 and
        // 3 and lead to another request, the fourth gives 4 and stops. That makes up to four
        // requests.
        if (++product->RequestTimes <= RechargeProduct::MAX_REQUEST_TIMES) {
            // Gives the purchase another 60 seconds, so that it does not expire while its receipt
            // is still being checked.
            product->RefreshExpiredTime();
            return false;
        }
        // Hides the busy indicator but keeps the purchase in the list. Goods that arrive before it
        // expires are then not treated as late, and the same product stays blocked until that
        // time.
        product->busy.reset();
        LogError("Recharge backend pay validation too many failed times");
        OnBackendValidationErrorListener.Raise(code);
    } else if (code == kReceiptRefused) {
        DropPending(rechargeId);
    } else if (code == kAlreadyDelivered) {
        // The goods were granted earlier, so what remains is the confirmation at the store, which
        // also drops the pending entry.
        ConfirmPendingPay(rechargeId);
        if (isWaiting) OnEarlierPaymentSettled.Raise();
    } else if (!answer.IsSuccess()) {
        DropPending(rechargeId);
        TellPurchaseError("BackendValidation", code,
                          fmt::format("RechargeInfoId:{} OrderId:{}", rechargeId, product->OrderId));
        OnBackendValidationErrorListener.Raise(code);
    } else if (!isWaiting) {
        DropPending(rechargeId);  // a pending purchase would prevent the player from buying the same product
    }
    return true;
}

void RechargeService::RestoreDependingRechargeForDebug() {
    const auto restore = [this](const auto& record, uint32_t rechargeId) {
        // Selects records that count a purchase and have an order id but no time of purchase. The
        // first order id is used for the new check.
        if (record.bought_times() == 0 || record.last_bought_time() != 0 || record.order_ids().empty()) return;
        const protocol::RechargeInfoRaw* row =
            rechargeId != 0 ? PublishedGoods().GetRechargeInfoRaw(static_cast<int>(rechargeId)) : nullptr;
        if (row)
            BackendValidation(CreateRechargeProduct(*row, record.order_ids(0), PayProduct{Store().GetIAPId(*row)}));
    };
    for (const auto& record : mData.RechargeShopInfo.shop_item_infos())
        if (const auto* row = PublishedGoods().GetRechargeShopData(static_cast<int>(record.shop_item_id())))
            restore(record, row->iap_id());
    for (const auto& record : mData.RechargeBundleInfo.bundle_item_infos())
        if (const auto bundle = ActivityService::FindConfig<protocol::RechargeBundleShopActivityConfigs>(
                protocol::AtRechargeBundleShop, record.bundle_item_id()))
            restore(record, bundle->iap_id());
}

// --- The goods

void RechargeService::OnRechargeFinishAckMsg(const protocol::RechargeFinishAckMsg& answer) {
    // Refusals leave the records alone but still reach the listeners. The has_ tests matter
    // because protobuf returns a default record for a field that was not sent, and that would be
    // stored as if it were real.
    if (answer.ret() == protocol::RcOk) {
        if (answer.entrance() == protocol::ReBundle && answer.has_bundle_item())
            UpdateRechargeBundleItemInfo(answer.bundle_item());
        if (answer.entrance() == protocol::ReShop && answer.has_shop_item())
            UpdateRechargeShopItemInfo(answer.shop_item());
    }
    OnRechargeFinishAckMsgRsp.Raise(answer);
}

// Stores the new state of what was bought, depending on the entrance. Battle passes have no record
// in this notification and fall to the default case.
void RechargeService::TakeGoodsRecords(const protocol::RechargeSuccessNtfMsg& notice) {
    switch (notice.recharge().entrance()) {
        case protocol::ReMonthCard:
        case protocol::ReHalfYearCard: return UpdateRechargeRaidCardInfo(notice.month_card_info());
        case protocol::ReShop:
            if (notice.has_shop_item()) UpdateRechargeShopItemInfo(notice.shop_item());
            return;
        case protocol::ReBundle:
            if (notice.has_bundle_item()) UpdateRechargeBundleItemInfo(notice.bundle_item());
            return;
        case protocol::ReGoldCard:
            // For gold cards the configuration id is the activity id. The details of the activity
            // are replaced as a whole, and an activity that is not found is skipped.
            if (ActivityInfo* card =
                    Service<ActivityService>().GetActivityInfo(static_cast<int>(notice.recharge().entrance_cfg_id())))
                *card->record.mutable_activity_body()->mutable_activity_gold_card() =
                    notice.activity_gold_card_detail();
            return;
        default: return;
    }
}

void RechargeService::OnRechargeSuccessNtfMsg(const protocol::RechargeSuccessNtfMsg& notice) {
    const protocol::RechargeInfo& recharge = notice.recharge();
    const int cfgId = static_cast<int>(recharge.entrance_cfg_id());
    const int rechargeId = GetRechargeId(recharge.entrance(), cfgId);
    // Comes before the events below, so that their listeners already see the updated purchases.
    TakeGoodsRecords(notice);

    const std::string iapId = rechargeId > 0 ? Store().GetIAPId(rechargeId) : "";
    const Pending pending = FindPending(iapId);
    // Nobody waits if there is no entry, if it was paid before this login or if it has expired.
    // The test must come before ConfirmPendingPay and DropPending, which remove the entry from the
    // list.
    if (!pending || pending->OrderId.empty() || pending->IsExpired()) OnLateGoods.Raise();
    std::optional<PlatformStoreBase::Product> paid;  // a copy, because ConfirmPendingPay deletes the purchase
    if (const auto* product = iapId.empty() ? nullptr : Store().GetPendingProduct(iapId)) paid = *product;
    LogInfo("Recharge success ntf entrance={} entranceCfgId={} rechargeId={}",
            protocol::RechargeEntrance_Name(recharge.entrance()), cfgId, rechargeId);
    // The store is asked to confirm if it still holds the purchase. Otherwise just the entry in
    // the pending list is removed.
    if (paid) ConfirmPendingPay(rechargeId);
    else DropPending(rechargeId);
    // A listener that throws must not cost the revenue report. The report is made in both cases,
    // and the exception is then passed on.
    try {
        OnRechargeSuccessNtfMsgRsp.Raise(notice);
    } catch (...) {
        ReportRevenue(recharge, rechargeId, paid);
        throw;
    }
    ReportRevenue(recharge, rechargeId, paid);
}

void RechargeService::ReportRevenue(const protocol::RechargeInfo& recharge, int rechargeId,
                                    const std::optional<PlatformStoreBase::Product>& paid) {
    if (!paid) return LogError("Cannot Find Pending Product with RechargeId: {}", rechargeId);
    // Purchase type 0 counts as a sandbox purchase: it is left out of the attribution but still
    // triggers offers and is tracked for analysis.
    const bool isReal = recharge.purchase_type() != 0;
    if (isReal) {
        // Uses the store's local price if it comes with a currency. Otherwise the server's amount
        // is divided by 100 and sent as US dollars, so 499 becomes 4.99 USD.
        const bool hasPrice = !paid->currencyCode.empty();
        AdjustHelper::TrackRevenue(hasPrice ? paid->price : recharge.recharge_money() / 100.0,
                                   hasPrice ? paid->currencyCode : "USD", paid->transactionId);
    }
    CheckRechargeBundleShopActivityTrigger(protocol::PctAccumulatedRecharge,
                                           AccumulatedRechargeData{0, static_cast<int>(recharge.recharge_money())});
    TrackAnalysisManager::Instance().TrackRevenue(
        recharge.purchase_type(), paid->id, recharge.recharge_money(), recharge.order_id(),
        protocol::RechargeEntrance_Name(recharge.entrance()), recharge.google_purchase_token());
    TrackAnalysisManager::Instance().UpdateAccountSandbox(!isReal);
}

void RechargeService::ConfirmPendingPay(int rechargeId) {
    LogInfo("Recharge confirm pending rechargeId={}", rechargeId);
    if (rechargeId <= 0) return;
    DropPending(rechargeId);
    Store().ConfirmPendingPay(rechargeId);
}

// Unlike ConfirmPendingPay, this leaves the store alone and just ends the wait, so the product can
// be ordered again.
void RechargeService::ConfirmQQGamePendingPay(int rechargeId) {
    LogInfo("Recharge confirm pending rechargeId={}", rechargeId);
    if (rechargeId > 0) DropPending(rechargeId);
}

// Raises OnNoviceBought while the count is at most 5. A player who starts at 0 gets it for the
// counts 0 to 5, six times in all; after that the count is 6 and the function returns early.
void RechargeService::TryShowNoviceBuySuccessTips() {
    protocol::RoleInfo& role = *mPlayerBaseInfo.mutable_role();
    if (role.total_recharge_times() > kLastTipAboutGoods) return;
    // Changes the local copy of the player's data, which InitOnLogin replaces with the server's
    // count at the next login.
    role.set_total_recharge_times(role.total_recharge_times() + 1);
    OnNoviceBought.Raise();
}

SERVICE(RechargeService, 40)
