// Fixed bundles of up to ten items: rewards and prices.
#pragma once

#include "config/item_list.h"
#include "config/item_package_columns.h"

struct item_package_raw : Record<item_package_raw, item_package_columns> {
    UniversalItemList GetPackageItemDataList(int amount) const;
    UniversalItemList GetNeedResourceItemList(int amount) const;  // of a price: its resources…
    UniversalItemList GetNeedConsumeItemList(int amount) const;   // …and the rest

    // Boxes among them stay closed.
    CommonItemList GetPackageCommonItemDataList(int amount) const { return GetPackageCommonItemDataList(0, amount); }
    CommonItemList GetPackageCommonItemDataList(int ignoreId, int amount) const;

    // Adds everything that the package can yield, with the contents of all packages and pools in it.
    static void CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items);
};
