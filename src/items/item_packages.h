// Contents of packages (fixed bundles of up to ten items, for rewards and prices) and pools (random rewards).
#pragma once

#include "items/item_list.h"

struct item_package_raw;
struct item_pool_raw;

UniversalItemList GetPackageItemDataList(const item_package_raw& package, int amount);
UniversalItemList GetNeedResourceItemList(const item_package_raw& price, int amount);  // only the package's resources
UniversalItemList GetNeedConsumeItemList(const item_package_raw& price, int amount);   // all items except resources

// These return the items of a package. Boxes among them are not opened.
CommonItemList ItemsOfPackage(int packageId);  // amount 1; empty if there is no such row
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int amount);
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int ignoreId, int amount);

// Adds all items that the package can contain, including the contents of its packages and pools.
void CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items);

void InitItemsPool();                                          // creates the items of all pools
const CommonItemList* GetItemPoolCommonItems(int itemPoolId);  // null if the pool is unknown

// Adds what one row can contain: its item, or the contents of its package or pool.
void CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items);
