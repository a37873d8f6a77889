/*
 * Keeps the purchases of the device's store in one list and writes the receipt that goes with
 * each. Buy adds an entry, which the two lookups find again, by id or by unconfirmed product.
 */
#include "sandbox/features/payments/store_ledger.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/entries.h"
#include "base/guid.h"
#include "sandbox/date.h"

namespace sandbox {

std::string Purchase::Receipt(int64_t now) const {
    constexpr int kPurchased = 0, kPending = 2;
    const nlohmann::ordered_json data{{"orderId", id},
                                      {"productId", productId},
                                      {"purchaseTime", paidAt * 1000},
                                      {"purchaseState", IsPaid(now) ? kPurchased : kPending},
                                      {"purchaseToken", id}};
    // The signed part holds the purchase as a string of JSON, and is itself a string in the outer
    // object, so a reader must parse three times.
    const nlohmann::ordered_json signedData{{"json", data.dump()}, {"signature", "sandbox"}};
    return nlohmann::ordered_json{{"Store", "GooglePlay"}, {"TransactionID", id}, {"Payload", signedData.dump()}}
        .dump();
}

const Purchase& StoreLedger::Buy(const std::string& productId, const std::string& payload, int secondsUntilPaid) {
    // The reference points into the vector, so the next Buy may invalidate it.
    return purchases.emplace_back(Purchase{NewGuid(), productId, payload, int64_t{NowInSeconds()} + secondsUntilPaid});
}

Purchase* StoreLedger::Find(const std::string& id) { return FindEntry(purchases, id, &Purchase::id); }

Purchase* StoreLedger::FindUnconfirmed(const std::string& productId) {
    const auto found = std::ranges::find_if(
        purchases, [&](const Purchase& one) { return !one.isConfirmed && one.productId == productId; });
    return found == purchases.end() ? nullptr : &*found;
}

}  // namespace sandbox
