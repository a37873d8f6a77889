// Contents of packages (fixed bundles) and pools (random rewards).
#pragma once

#include "items/item_list.h"

struct item_package_raw;
struct item_pool_raw;

UniversalItemList GetPackageItemDataList(const item_package_raw& package, int amount);
UniversalItemList GetNeedResourceItemList(const item_package_raw& price, int amount);  // only the package's resources
UniversalItemList GetNeedConsumeItemList(const item_package_raw& price, int amount);   // all items except resources

// Lists the items of a package. A box among them stays one item, and its contents are not listed.
CommonItemList ItemsOfPackage(int packageId);  // contents of one package; empty if there is no such package
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int amount);
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int ignoreId, int amount);

// Adds the items of the package. Replaces packages and pools among them by their contents.
void CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items);

void InitItemsPool();
const CommonItemList* GetItemPoolCommonItems(int itemPoolId);  // null if the pool is unknown

// Adds what one row can contain: its item, or the contents of its package or pool.
void CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items);
