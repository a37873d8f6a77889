// The purchases in the device's store; no real money is involved. Saved, so that purchases survive a restart.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Purchase {
    std::string id;  // cannot be guessed, so it proves the payment
    std::string productId, payload;
    int64_t paidAt = 0;  // time in seconds; in the future for a deferred payment
    bool isConfirmed = false;
    FIELDS(id, productId, payload, paidAt, isConfirmed)

    bool IsPaid(int64_t now) const { return paidAt <= now; }
    std::string Receipt(int64_t now) const;
};

struct StoreLedger {
    static constexpr char kName[] = "store";
    std::vector<Purchase> purchases;
    FIELDS(purchases)

    const Purchase& Buy(const std::string& productId, const std::string& payload, int secondsUntilPaid = 0);
    Purchase* Find(const std::string& id);
    // Until a purchase is confirmed, its product cannot be bought again.
    Purchase* FindUnconfirmed(const std::string& productId);
};

}  // namespace sandbox
