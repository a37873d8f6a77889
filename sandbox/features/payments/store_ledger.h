// The device's store: what has been paid there. No real money is. It stands in the saved file, so that a purchase waits
// for the game over any restart.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Purchase {
    std::string id;  // nobody can guess it: who knows it has paid
    std::string productId, payload;
    int64_t paidAt = 0;  // seconds; a deferred purchase is paid later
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
