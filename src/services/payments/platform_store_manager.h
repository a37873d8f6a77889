// Owns the store that processes this client's payments.
#pragma once

#include <memory>

#include "framework/manager_base.h"
#include "services/payments/platform_store.h"

// Passes login and logout on to a single store. The store exists from construction on, so Store()
// can be called before the login, when it has no recharge data yet.
class PlatformStoreManager : public ManagerBase<PlatformStoreManager> {
public:
    PlatformStoreManager();
    PlatformStoreBase& Store() const { return *mStore; }

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override { mStore->PlayerLogin(answer); }
    void ClearOnLogout() override { mStore->PlayerLogout(); }

private:
    std::unique_ptr<PlatformStoreBase> mStore;
};
