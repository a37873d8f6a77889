/*
 * Runs purchases through the device's purchasing SDK and reports their results to the base class
 * and its listeners. After initialisation with the product ids, Pay starts a purchase, and the SDK
 * answers with success, failure or deferral. A successful purchase stays in the pending list until
 * ConfirmPendingPay confirms it to the SDK and reports the final result. The busy indicator and
 * the id of the product being bought are shared by these steps.
 */
#include "services/payments/in_app_purchasing_store.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/clock.h"
#include "base/json.h"
#include "base/log.h"
#include "framework/web/json_fields.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/player_waits.h"

namespace {

constexpr double kMostSecondsBusy = 50;
// OnPurchaseFailed adds the SDK's failure number to this, so the values of PlatformStoreRet from
// here on must keep the same order as Failure.
constexpr int kFirstFailure = static_cast<int>(PlatformStoreRet::PurchasingUnavailable);

PurchasingSdk* Sdk() { return OutsideSdks::Instance().purchasing.get(); }

PayProduct CreatePayProduct(const PurchasingSdk::Product& product) {
    LogInfo("Create pay product: iapId={}", product.id);
    return {product.id, product.receipt, TextOf(TryParseJson(product.receipt), "Payload")};
}

}  // namespace

// --- Starting

std::string InAppPurchasingStore::GetIAPId(const protocol::RechargeInfoRaw& row) const {
    // The store's own id takes precedence over the default: on Google Play, a row with google id
    // "g1" and default "d1" gives "g1", and with an empty google id it gives "d1". Without an SDK
    // the default is used.
    const AppStore kind = Sdk() ? Sdk()->Kind() : AppStore::Other;
    const std::string own = kind == AppStore::AppleAppStore ? row.apple_iap_id()
                            : kind == AppStore::GooglePlay  ? row.google_iap_id()
                                                            : "";
    return own.empty() ? row.default_iap_id() : own;
}

PurchasingSdk* InAppPurchasingStore::StoreController() const { return mHasStoreController ? Sdk() : nullptr; }

std::vector<std::string> InAppPurchasingStore::ProductIds() const {
    std::vector<std::string> ids;
    // Several rows may share a store id, which is then listed once. Rows without an id are logged
    // and left out.
    for (const protocol::RechargeInfoRaw* row : mRechargeBackstageData->RechargeInfoDataList()) {
        const std::string id = GetIAPId(*row);
        if (id.empty()) LogError("InAppPurchasingStore add product failed: {}", row->id());
        else if (std::ranges::count(ids, id) == 0) ids.push_back(id);
    }
    return ids;
}

void InAppPurchasingStore::Initialize() {
    PlatformStoreBase::Initialize();
    mCurrentPendingProducts.clear();
    mHasStoreController = false;
    // Without recharge data, or with purchases turned off, the method ends here without reporting
    // success or failure.
    if (!mRechargeBackstageData) return;
    if (Sdk()) LogInfo("InAppPurchasingStore app store: {}", EnumName(Sdk()->Kind()));
    LogInfo("RechargeInfo count: {}", mRechargeBackstageData->RechargeInfoDataList().size());
    mPurchaseEnable = mRechargeBackstageData->PurchaseEnable();
    if (!mPurchaseEnable) return;
    PurchasingSdk* sdk = Sdk();
    // A missing SDK is reported through the same path as a failed start, so listeners need to
    // handle only one case.
    if (!sdk) return OnInitializeFailed("PurchasingUnavailable", "this device has no store");
    // The handlers are set before the SDK starts, so that no answer can arrive without a receiver.
    sdk->onInitialized = Guard(this, &InAppPurchasingStore::OnInitialized);
    sdk->onInitializeFailed = Guard(this, &InAppPurchasingStore::OnInitializeFailed);
    sdk->onPurchase = Guard(this, &InAppPurchasingStore::ProcessPurchase);
    sdk->onPurchaseFailed = Guard(this, &InAppPurchasingStore::OnPurchaseFailed);
    sdk->onDeferredPurchase = Guard(this, &InAppPurchasingStore::OnDeferredPurchase);
    sdk->Initialize(ProductIds());
}

void InAppPurchasingStore::OnInitialized() {
    LogInfo("InAppPurchasingStore Initialize success.");
    // Set before the callback, so that whoever is told of the success can already reach the
    // products through StoreController.
    mHasStoreController = true;
    OnInitializeCallback(PlatformStoreRet::Ok);
}

void InAppPurchasingStore::OnInitializeFailed(const std::string& reason, const std::string& message) {
    LogInfo("InAppPurchasingStore OnInitializeFailed: {} - {}", reason, message);
    OnInitializeCallback(PlatformStoreRet::InitFailed);
}

void InAppPurchasingStore::RechargeDataUpdate() {
    PlatformStoreBase::RechargeDataUpdate();
    if (!mPurchaseEnable || !mRechargeBackstageData) return;
    PurchasingSdk* controller = StoreController();
    // A store that is not ready starts over with the complete product list. Only a running one can
    // fetch additional products.
    if (!IsStoreInited() || !controller) return Initialize();
    std::vector<std::string> ids = ProductIds();
    // Leaves only products that the SDK does not know: if the list is a, b, c and a is known, just
    // b and c are fetched.
    std::erase_if(ids, [=](const std::string& id) { return controller->Find(id) != nullptr; });
    if (ids.empty()) return;
    const auto report = [](const std::string& error) {
        if (error.empty()) LogInfo("Successfully fetched additional products");
        else LogInfo("Fetching additional products failed: {}", error);
    };
    // The report captures nothing from this object, so it may run without a guard.
    controller->FetchAdditionalProducts(ids, Unguarded(report));
}

void InAppPurchasingStore::PlayerLogout() {
    PlatformStoreBase::PlayerLogout();
    mCurrentPendingProducts.clear();
    // With no product being bought, a failure that arrives after the logout is still tracked but
    // no longer reported to listeners.
    mPurchasingProduct.clear();
    mBusy.reset();
}

// --- Products

const PurchasingSdk::Product* InAppPurchasingStore::GetProduct(int rechargeId) const {
    const std::string iapId = IsStoreInited() ? GetIAPId(rechargeId) : "";
    return iapId.empty() || !StoreController() ? nullptr : StoreController()->Find(iapId);
}

const PurchasingSdk::Product* InAppPurchasingStore::GetPendingProduct(const std::string& iapId) const {
    // The pending list owns the product. The pointer becomes invalid when the purchase is
    // confirmed or replaced, at logout, and when the store is initialised again.
    const auto found = std::ranges::find(mCurrentPendingProducts, iapId, [](const auto& one) { return one->id; });
    return found == mCurrentPendingProducts.end() ? nullptr : found->get();
}

bool InAppPurchasingStore::CheckProductPurchased(const Product& product) const {
    // For other stores the receipt is not examined, so false does not mean there that the product
    // is unpaid.
    if (!Sdk() || Sdk()->Kind() != AppStore::GooglePlay) return false;
    // The receipt is JSON whose "Payload" is a string with JSON, whose "json" field is again a
    // string with JSON. Each level therefore has to be parsed separately.
    const auto payload = TryParseJson(TextOf(TryParseJson(product.receipt), "Payload"));
    const auto purchase = TryParseJson(TextOf(payload, "json"));
    // Google Play uses state 0 for a completed purchase. The check for the field keeps a receipt
    // without any state from counting as paid.
    return purchase.is_object() && purchase.contains("purchaseState") && NumberOf(purchase, "purchaseState") == 0;
}

// --- A purchase

void InAppPurchasingStore::Pay(int rechargeId, const std::string& payload, const protocol::RechargeInfoRaw*) {
    const std::string iapId = GetIAPId(rechargeId);
    LogInfo("InAppPurchasingStore InitiatePurchase rechargeId={} iapId={} payload={}", rechargeId, iapId, payload);
    if (iapId.empty()) return;
    // Each payment gets its own object, which identifies it to the timer below. Though held as
    // void, it is still destroyed as PlayerWaits.
    mBusy = std::make_shared<PlayerWaits>();
    // Hides the busy indicator after a while, because the player may take long to pay.
    Clock::Instance().real.After(kMostSecondsBusy, Guard(this, [this, busy = std::weak_ptr(mBusy)] {
                                     // The weak pointer lets the timer end only its own payment.
                                     // If one starts at 0 seconds and the next at 30, the first
                                     // timer fires at 50, finds its object gone and leaves the
                                     // newer indicator, which has until 80.
                                     if (mBusy == busy.lock()) mBusy.reset();
                                 }));
    // Must be set before the purchase starts, because OnPurchaseFailed reports nothing to
    // listeners while this is empty.
    mPurchasingProduct = iapId;
    if (StoreController()) StoreController()->InitiatePurchase(iapId, payload);
}

// Keeps only the newest purchase of each product.
void InAppPurchasingStore::KeepPending(const Product& purchase) {
    std::erase_if(mCurrentPendingProducts, [&](const auto& one) { return one->id == purchase.id; });
    // Stores a copy, so the entry does not depend on how long the SDK keeps its product.
    mCurrentPendingProducts.push_back(std::make_unique<Product>(purchase));
}

// Does not ask whether the player is buying something, so a purchase that was not started by Pay
// is accepted too.
void InAppPurchasingStore::ProcessPurchase(const Product& purchase) {
    mBusy.reset();
    mPurchasingProduct.clear();
    // Comes before the callback, so that a handler that confirms the purchase at once finds it in
    // the list.
    KeepPending(purchase);
    const PayProduct payProduct = CreatePayProduct(purchase);
    LogInfo("InAppPurchasingStore ProcessPurchase payProduct={}", payProduct.ToString());
    OnPayProcessPurchaseCallback(payProduct);
    TrackAnalysisManager::Instance().TrackRechargeChannelEndSuccess(purchase.id, purchase.transactionId,
                                                                    purchase.receipt);
}

void InAppPurchasingStore::OnPurchaseFailed(const Product& purchase, Failure reason, const std::string& message) {
    const std::string failure = fmt::format("[{}]-{}", EnumName(reason), message);
    LogInfo("InAppPurchasingStore Product IAPId={} OnPurchaseFailed={}", purchase.id, failure);
    // Tracking comes before the early return, so failures that no listener hears of are counted as
    // well.
    TrackAnalysisManager::Instance().TrackRechargeChannelEndFailed(purchase.id, failure);
    if (mPurchasingProduct.empty()) return;
    mPurchasingProduct.clear();
    mBusy.reset();
    // An earlier purchase of this product is not confirmed yet. Keep it, so that it can be confirmed.
    if (reason == Failure::ExistingPurchasePending) KeepPending(purchase);
    // The reason is shifted into the range of PlatformStoreRet: reason 0 gives
    // PurchasingUnavailable, and reason 2 the value two after it.
    OnPayResultListener.Raise(static_cast<PlatformStoreRet>(kFirstFailure + static_cast<int>(reason)),
                              CreatePayProduct(purchase));
}

// A deferred purchase is not paid yet, so it does not join the pending list. mPurchasingProduct
// stays set, so a later failure still reaches the listeners.
void InAppPurchasingStore::OnDeferredPurchase(const Product& purchase) {
    mBusy.reset();
    OnDeferredPurchaseListener.Raise(CreatePayProduct(purchase));
    LogInfo("Purchase deferred: {}", purchase.id);
}

void InAppPurchasingStore::ConfirmPendingPay(int rechargeId) {
    const std::string iapId = GetIAPId(rechargeId);
    const auto found = std::ranges::find(mCurrentPendingProducts, iapId, [](const auto& one) { return one->id; });
    if (found == mCurrentPendingProducts.end())
        return LogError("InAppPurchasingStore ConfirmPendingPurchase cannot find iapId={}", iapId);
    // Takes ownership before the entry is erased, because the product is still needed for the
    // confirmation and the result. As it leaves the list first, a second confirmation from the
    // callback finds nothing and only logs an error.
    const std::unique_ptr<Product> confirmed = std::move(*found);
    mCurrentPendingProducts.erase(found);
    if (StoreController()) StoreController()->ConfirmPendingPurchase(*confirmed);
    LogInfo("InAppPurchasingStore ConfirmPendingPurchase: {}", iapId);
    OnPayResultCallback(PlatformStoreRet::Ok, CreatePayProduct(*confirmed));
}
