// A store without real payments: every purchase succeeds, without a receipt.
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
