/*
 * Sells the products of the published recharge table and keeps the purchases in the StoreLedger of
 * the sandbox. InitiatePurchase shows a payment sheet, whose answer leads to Charge or to a
 * failure; Charge records the purchase, and DeliverPaid passes it to onPurchase once it is paid.
 * It stays unconfirmed until ConfirmPendingPurchase, and Start delivers unconfirmed ones again.
 * The ledger is used only inside mSandbox.Do, and the listeners are called after Do has returned.
 */
#include "client/sandbox_store.h"

#include "base/clock.h"
#include "base/guid.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "sandbox/date.h"
#include "sandbox/features/payments/store_ledger.h"
#include "sandbox/published.h"
#include "sandbox/sandbox.h"
#include "sandbox/world.h"
#include "services/operator_data/lang_backstage_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/shop/payment_sheet.h"

namespace {

constexpr int kSecondsUntilPaidLater = 600;

std::string NameOfProduct(const std::string& productId) {
    const auto published = sandbox::Published().Record<protocol::RechargeConfig>("recharge_conf");
    for (const auto& row : published.recharge_info_raws())
        if (row.default_iap_id() == productId)
            return GetBackendLocalizedString(fmt::format("LOC_RECHARGE_ITEM_NAME_{}", row.id()));
    return productId;
}

}  // namespace

// --- Products

void SandboxStore::AddProducts(const std::vector<std::string>& productIds) {
    // Ids that are not in the table are left out, so InitiatePurchase later reports them as
    // unavailable. Prices are in hundredths: 499 becomes 4.99 and "USD 4.99".
    const auto published = sandbox::Published().Record<protocol::RechargeConfig>("recharge_conf");
    for (const auto& row : published.recharge_info_raws())
        if (std::ranges::count(productIds, row.default_iap_id()) != 0)
            mProducts[row.default_iap_id()] = {.id = row.default_iap_id(),
                                               .localizedPrice = fmt::format("USD {:.2f}", row.price() / 100.0),
                                               .currencyCode = "USD",
                                               .price = row.price() / 100.0};
}

const PurchasingSdk::Product* SandboxStore::Find(const std::string& productId) const {
    const auto found = mProducts.find(productId);
    return found == mProducts.end() ? nullptr : &found->second;
}

void SandboxStore::Initialize(const std::vector<std::string>& productIds) {
    AddProducts(productIds);
    // Waits a frame, so that Initialize returns before onInitialized is called.
    Clock::Instance().frames.After(1, Guard(this, &SandboxStore::Start));
}

void SandboxStore::FetchAdditionalProducts(const std::vector<std::string>& productIds,
                                           Callback<void(const std::string& error)> onFetched) {
    AddProducts(productIds);
    onFetched("");
}

// --- Delivering

void SandboxStore::Start() {
    // Forgets the earlier deliveries, so that purchases still unconfirmed are delivered again. The
    // listener hears that the store is ready before it gets them.
    mDelivered.clear();
    onInitialized();
    DeliverPaid();
}

// Starts from the known product for the price. A purchase whose product is not known still gets
// its id, transaction and receipt.
PurchasingSdk::Product SandboxStore::ToProduct(const sandbox::Purchase& purchase) const {
    Product product = mProducts.contains(purchase.productId) ? mProducts.at(purchase.productId) : Product();
    product.id = purchase.productId;
    product.transactionId = purchase.id;
    product.receipt = purchase.Receipt(sandbox::NowInSeconds());
    return product;
}

void SandboxStore::DeliverPaid() {
    std::vector<Product> due;
    bool isAnyDeferred = false;
    // Only collects here. The listener may confirm a purchase at once, which enters Do again and
    // changes the ledger that this loop reads.
    mSandbox.Do([&] {
        for (const auto& purchase : mSandbox.world.Record<sandbox::StoreLedger>().purchases) {
            // Without mDelivered, a purchase that waits for its confirmation would be delivered
            // again at the next look.
            if (purchase.isConfirmed || mDelivered.contains(purchase.id)) continue;
            if (purchase.IsPaid(sandbox::NowInSeconds())) due.push_back(ToProduct(purchase));
            else isAnyDeferred = true;
        }
    });
    // Looks again after a second, as long as a payment is outstanding.
    if (isAnyDeferred) Clock::Instance().real.After(1, Guard(this, &SandboxStore::DeliverPaid));
    for (Product& product : due) {
        // Noted before the call, so that a DeliverPaid started by the listener skips this
        // purchase.
        mDelivered.insert(product.transactionId);
        if (std::exchange(forgesNextReceipt, false)) {
            // Replaces the id inside the receipt only; transactionId keeps the old one, so the two
            // no longer match.
            const std::string forged = NewGuid();
            for (size_t at = 0; (at = product.receipt.find(product.transactionId, at)) != std::string::npos;)
                product.receipt.replace(at, forged.size(), forged);
        }
        onPurchase(product);
    }
}

void SandboxStore::ConfirmPendingPurchase(const Product& purchase) {
    // The purchase then stays unconfirmed in the ledger, and the next Start delivers it again.
    if (std::exchange(losesNextConfirmation, false)) return;
    mSandbox.Do([&] {
        if (auto* paid = mSandbox.world.Record<sandbox::StoreLedger>().Find(purchase.transactionId))
            paid->isConfirmed = true;
    });
}

// --- Paying

void SandboxStore::InitiatePurchase(const std::string& productId, const std::string& payload) {
    const Product* known = Find(productId);
    if (!known) return onPurchaseFailed(Product{.id = productId}, Failure::ProductUnavailable, "it is not sold");
    std::optional<Product> pending;
    mSandbox.Do([&] {
        if (const auto* purchase = mSandbox.world.Record<sandbox::StoreLedger>().FindUnconfirmed(productId))
            pending = ToProduct(*purchase);
    });
    // Passes on the earlier purchase with its transaction and receipt, not the product that was
    // just asked for.
    if (pending) return onPurchaseFailed(*pending, Failure::ExistingPurchasePending, "an earlier one is not confirmed");
    // Copies the product, because the player answers later, when the entry in mProducts may have
    // changed.
    const auto onChoice = Guard(this, [this, product = *known, payload](PaymentChoice choice) {
        switch (choice) {
            case PaymentChoice::Pay: return Charge(product, payload, 0);
            case PaymentChoice::PayLater: return Charge(product, payload, kSecondsUntilPaidLater);
            case PaymentChoice::Decline:
                return onPurchaseFailed(product, Failure::PaymentDeclined, "declined by the player");
            case PaymentChoice::Cancel:
                return onPurchaseFailed(product, Failure::UserCancelled, "closed by the player");
        }
    });
    UIWindowManager::Instance().ShowWindow<UIPaymentSheet>(
        PaymentRequest{NameOfProduct(productId), known->localizedPrice, onChoice});
}

// With 0 seconds, the DeliverPaid below can deliver in the same call. With 600, the listener first
// hears that the purchase is deferred, and DeliverPaid then keeps looking until it is paid.
void SandboxStore::Charge(const Product& product, const std::string& payload, int secondsUntilPaid) {
    Product purchase;
    mSandbox.Do([&] {
        purchase = ToProduct(mSandbox.world.Record<sandbox::StoreLedger>().Buy(product.id, payload, secondsUntilPaid));
    });
    if (secondsUntilPaid != 0) onDeferredPurchase(purchase);
    DeliverPaid();
}
