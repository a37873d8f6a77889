// The device's store, with its purchases. No real money is involved. It is part of the saved file, so that purchases
// survive a restart until the game handles them.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Purchase {
    std::string id;  // unguessable, so that it proves the payment
    std::string productId, payload;
    int64_t paidAt = 0;  // seconds; later for a deferred purchase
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
    Purchase* FindUnconfirmed(const std::string& productId);  // such a product cannot be bought again yet
};

}  // namespace sandbox
