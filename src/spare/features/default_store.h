// A store that takes no money: whatever is asked for counts as paid, without a receipt. No client uses it by itself.
#pragma once

#include "services/payments/platform_store.h"

class DefaultStore : public PlatformStoreBase {
public:
    void Initialize() override {
        PlatformStoreBase::Initialize();
        OnInitializeCallback(PlatformStoreRet::Ok);
    }

    void Pay(int rechargeId, const std::string& payload, const protocol::RechargeInfoRaw* = nullptr) override {
        const PayProduct payProduct{GetIAPId(rechargeId), "", payload};
        if (!payProduct.IapId.empty()) OnPayProcessPurchaseCallback(payProduct);
    }
};
