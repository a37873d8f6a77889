/*
 * Creates the in-app purchasing store together with the manager.
 */
#include "services/payments/platform_store_manager.h"

#include "services/payments/in_app_purchasing_store.h"

PlatformStoreManager::PlatformStoreManager() : mStore(std::make_unique<InAppPurchasingStore>()) {}
