// What is in the packages (fixed bundles of up to ten items: rewards and prices) and in the pools (random rewards).
#pragma once

#include "items/item_list.h"

struct item_package_raw;
struct item_pool_raw;

UniversalItemList GetPackageItemDataList(const item_package_raw& package, int amount);
UniversalItemList GetNeedResourceItemList(const item_package_raw& price, int amount);  // its resources…
UniversalItemList GetNeedConsumeItemList(const item_package_raw& price, int amount);   // …and the rest

// Boxes among them stay closed.
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int amount);
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int ignoreId, int amount);
CommonItemList ItemsOfPackage(int packageId);  // one of it; none for an unknown one

// Adds everything that the package can yield, with the contents of all packages and pools in it.
void CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items);

void InitItemsPool();                                          // prepares the items of all pools
const CommonItemList* GetItemPoolCommonItems(int itemPoolId);  // null for an unknown pool

// Adds what one row can yield: its item, or the contents of its package or pool.
void CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items);
