// Base class of the stores that process payments. A purchase stays unconfirmed until the game server has granted its
// goods.
#pragma once

#include <memory>
#include <string>

#include "base/event.h"
#include "base/names.h"
#include "platform/outside_sdks.h"
#include "protocol/shop/shop_types.pb.h"

namespace protocol {
class PlayerLoginAckMsg;
class RechargeInfoRaw;
}  // namespace protocol
class RechargeBackstageData;

ENUM(PlatformStoreRet, None = 0, Ok = 1, InitFailed = 2, PurchasingUnavailable = 100, ExistingPurchasePending,
     ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// A purchase as the store reports it.
struct PayProduct {
    std::string IapId;         // product id at the store
    std::string Receipt = {};  // proof of payment; never log it or its contents
    std::string Payload = {};

    std::string ToString() const { return "{" + IapId + "}"; }
};

class PlatformStoreBase : public Tracked {
public:
    using Product = PurchasingSdk::Product;

    virtual ~PlatformStoreBase() = default;

    Event<PlatformStoreRet> OnInitializeListener;
    Event<const PayProduct&> OnPayProcessPurchaseListener;           // a purchase is paid, and not yet confirmed
    Event<PlatformStoreRet, const PayProduct&> OnPayResultListener;  // a purchase was confirmed, or has failed
    Event<const PayProduct&> OnDeferredPurchaseListener;             // a purchase is not paid yet

    virtual void Initialize();
    virtual const Product* GetProduct(int) const { return nullptr; }  // by recharge id
    virtual const Product* GetPendingProduct(const std::string&) const { return nullptr; }
    virtual std::string GetLocalizedPriceString(int rechargeId) const;  // returns "free" for the id 0
    virtual void OrderConfirmDelivery() {}
    // The parameters are recharge id, payload and row.
    virtual void Pay(int, const std::string&, const protocol::RechargeInfoRaw* = nullptr) {}
    virtual void ConfirmPendingPay(int) {}
    virtual std::string GetIAPId(const protocol::RechargeInfoRaw& row) const;

    virtual void PlayerLogin(const protocol::PlayerLoginAckMsg& answer);
    virtual void PlayerLogout();
    virtual void RechargeDataUpdate();

    bool PurchaseEnable() const { return mPurchaseEnable; }
    bool IsStoreInited() const { return mStoreInitRet == PlatformStoreRet::Ok; }
    PlatformStoreRet InitStoreRet() const { return mStoreInitRet; }
    std::string GetIAPId(int rechargeId) const;                                           // empty if there is none
    const protocol::RechargeInfoRaw* GetRechargeInfoRaw(const std::string& iapId) const;  // null if unknown
    std::string GetDiscountLocalizedPriceString(int rechargeId, int discount) const;      // discount in percent
    static std::string GetStoreInitFailedTips(protocol::RechargeChannel channel);         // a text key

protected:
    virtual void OnInitializeCallback(PlatformStoreRet ret);
    virtual void OnPayProcessPurchaseCallback(const PayProduct& payProduct);
    virtual void OnPayResultCallback(PlatformStoreRet ret, const PayProduct& payProduct);

    RechargeBackstageData* mRechargeBackstageData = nullptr;  // null before the login
    bool mPurchaseEnable = true;
    PlatformStoreRet mStoreInitRet = PlatformStoreRet::None;
};

// The text of a price that the store has not converted into the player's currency.
std::string PriceText(const std::string& currency, double price);
