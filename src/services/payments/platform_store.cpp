/*
 * Reports what the store does to listeners, and finds the product ids and price texts of
 * recharges. PlayerLogin fetches the recharge data and then starts the store; the protected
 * callbacks log each result and raise the matching event. Lookups go through the virtual GetIAPId,
 * so a derived store that overrides it changes both directions of the mapping. Before the login
 * there is no recharge data, and lookups end in null or an empty text.
 */
#include "services/payments/platform_store.h"

#include <cmath>

#include "base/log.h"
#include "config/loc.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"

using protocol::RechargeInfoRaw;

void PlatformStoreBase::Initialize() { mStoreInitRet = PlatformStoreRet::None; }

void PlatformStoreBase::PlayerLogin(const protocol::PlayerLoginAckMsg&) {
    // Set before Initialize, so that an override of Initialize can already look up recharge rows.
    mRechargeBackstageData = &BackstageDataManager::Instance().GetData<RechargeBackstageData>();
    Initialize();
}

// Listeners must subscribe again after the next login. The recharge data and the result of the
// initialization stay as they are.
void PlatformStoreBase::PlayerLogout() {
    OnInitializeListener.Clear();
    OnPayProcessPurchaseListener.Clear();
    OnPayResultListener.Clear();
    OnDeferredPurchaseListener.Clear();
}

void PlatformStoreBase::RechargeDataUpdate() {
    if (mRechargeBackstageData) mPurchaseEnable = mRechargeBackstageData->PurchaseEnable();
}

// --- Callbacks of the store

void PlatformStoreBase::OnInitializeCallback(PlatformStoreRet ret) {
    LogInfo("Platform store init ret: {}", EnumName(ret));
    // Stored before the event, so that listeners that call IsStoreInited see the new result.
    mStoreInitRet = ret;
    OnInitializeListener.Raise(ret);
}

void PlatformStoreBase::OnPayProcessPurchaseCallback(const PayProduct& payProduct) {
    LogInfo("Platform pay process payProduct={}", payProduct.ToString());
    OnPayProcessPurchaseListener.Raise(payProduct);
}

void PlatformStoreBase::OnPayResultCallback(PlatformStoreRet ret, const PayProduct& payProduct) {
    LogInfo("Platform pay result payProduct={} ret={}", payProduct.ToString(), EnumName(ret));
    OnPayResultListener.Raise(ret, payProduct);
}

// --- Products and prices

std::string PlatformStoreBase::GetIAPId(const RechargeInfoRaw& row) const { return row.default_iap_id(); }

std::string PlatformStoreBase::GetIAPId(int rechargeId) const {
    const RechargeInfoRaw* row =
        mRechargeBackstageData ? mRechargeBackstageData->GetRechargeInfoRaw(rechargeId) : nullptr;
    return row ? GetIAPId(*row) : "";
}

const RechargeInfoRaw* PlatformStoreBase::GetRechargeInfoRaw(const std::string& iapId) const {
    // An empty id is turned away here, because it would match the first row without a product id.
    if (mRechargeBackstageData && !iapId.empty())
        for (const RechargeInfoRaw* row : mRechargeBackstageData->RechargeInfoDataList())
            if (GetIAPId(*row) == iapId) return row;
    return nullptr;
}

std::string PriceText(const std::string& currency, double price) { return fmt::format("{} {}", currency, price); }

std::string PlatformStoreBase::GetLocalizedPriceString(int rechargeId) const {
    if (rechargeId == 0) return Loc("LOC_FREE");
    if (const Product* product = GetProduct(rechargeId)) return product->localizedPrice;
    const RechargeInfoRaw* row =
        mRechargeBackstageData ? mRechargeBackstageData->GetRechargeInfoRaw(rechargeId) : nullptr;
    // Rows hold prices in hundredths: 499 gives "USD 4.99".
    return row ? PriceText("USD", row->price() / 100.0) : "";
}

std::string PlatformStoreBase::GetDiscountLocalizedPriceString(int rechargeId, int discount) const {
    std::string currency = "USD";
    double price = 0;
    if (const Product* product = rechargeId ? GetProduct(rechargeId) : nullptr) {
        currency = product->currencyCode;
        price = product->price;
    } else if (rechargeId && mRechargeBackstageData) {
        if (const RechargeInfoRaw* row = mRechargeBackstageData->GetRechargeInfoRaw(rechargeId))
            price = row->price() / 100.0;
    }
    // The discount is the percentage that is still paid. A price of 4.99 with 80 gives 399.2,
    // rounded to 399, and so 3.99. Without a product or row the price is 0.
    return PriceText(currency, std::nearbyint(price * discount) / 100);
}

std::string PlatformStoreBase::GetStoreInitFailedTips(protocol::RechargeChannel channel) {
    return channel == protocol::RecApple ? "LOC_ERROR_APPLE_STORE_LOST_TIPS" : "LOC_ERROR_GOOGLE_PLAY_LOST_TIPS";
}
