// The store that uses the device's purchasing service.
#pragma once

#include <memory>
#include <vector>

#include "services/payments/platform_store.h"

class InAppPurchasingStore : public PlatformStoreBase {
public:
    void Initialize() override;
    const Product* GetProduct(int rechargeId) const override;
    const Product* GetPendingProduct(const std::string& iapId) const override;
    void Pay(int rechargeId, const std::string& payload, const protocol::RechargeInfoRaw* = nullptr) override;
    void ConfirmPendingPay(int rechargeId) override;
    using PlatformStoreBase::GetIAPId;
    std::string GetIAPId(const protocol::RechargeInfoRaw& row) const override;
    void PlayerLogout() override;
    void RechargeDataUpdate() override;

    bool CheckProductPurchased(const Product& product) const;  // whether its receipt proves the payment

private:
    using Failure = PurchasingSdk::Failure;

    PurchasingSdk* StoreController() const;  // null before it has been initialised
    std::vector<std::string> ProductIds() const;
    void OnInitialized();
    void OnInitializeFailed(const std::string& reason, const std::string& message);
    void ProcessPurchase(const Product& purchase);
    void KeepPending(const Product& purchase);
    void OnPurchaseFailed(const Product& purchase, Failure reason, const std::string& message);
    void OnDeferredPurchase(const Product& purchase);

    bool mHasStoreController = false;                               // the purchasing service is initialised
    std::vector<std::unique_ptr<Product>> mCurrentPendingProducts;  // paid purchases that are not confirmed yet
    std::string mPurchasingProduct;                                 // store id of the product that the player is buying
    std::shared_ptr<void> mBusy;                                    // shows the busy indicator during the payment
};
