// The store of the game hall, which shows its own payment window.
#pragma once

#include "base/task.h"
#include "services/payments/platform_store.h"

class QQStore : public PlatformStoreBase {
public:
    void Initialize() override {
        PlatformStoreBase::Initialize();
        OnInitializeCallback(PlatformStoreRet::Ok);
    }

    void Pay(int rechargeId, const std::string& payload, const protocol::RechargeInfoRaw* row = nullptr) override;

private:
    Task<> Order(std::string payload, std::string payItem, int rechargeId);
};
