// Simulates the device's store for purchases in the sandbox. It takes no money.
#pragma once

#include <map>
#include <set>

#include "platform/outside_sdks.h"

namespace sandbox {
class Sandbox;
struct Purchase;
}  // namespace sandbox

class SandboxStore : public PurchasingSdk, public Tracked {
public:
    explicit SandboxStore(sandbox::Sandbox& sandbox) : mSandbox(sandbox) {}

    AppStore Kind() const override { return AppStore::GooglePlay; }
    void Initialize(const std::vector<std::string>& productIds) override;
    void FetchAdditionalProducts(const std::vector<std::string>& productIds,
                                 Callback<void(const std::string& error)> onFetched) override;
    const Product* Find(const std::string& productId) const override;
    void InitiatePurchase(const std::string& productId, const std::string& payload) override;
    void ConfirmPendingPurchase(const Product& purchase) override;

    bool losesNextConfirmation = false;  // simulates that the device fails right before the confirmation
    bool forgesNextReceipt = false;

private:
    void AddProducts(const std::vector<std::string>& productIds);
    void Start();
    void DeliverPaid();  // reports paid purchases that the game has not confirmed
    void Charge(const Product& product, const std::string& payload, int secondsUntilPaid);
    Product ToProduct(const sandbox::Purchase& purchase) const;

    sandbox::Sandbox& mSandbox;
    std::map<std::string, Product> mProducts;
    std::set<std::string> mDelivered;  // purchases reported to the game in this run
};
