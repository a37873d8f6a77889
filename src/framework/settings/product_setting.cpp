/*
 * Provides the product's settings from one kept asset, and registers their type by name.
 */
#include "framework/settings/product_setting.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

const ProductSetting& ProductSetting::Instance() { return KeptAsset<ProductSetting>("Resources/ProductSetting.asset"); }

GATHERED(TextTypes& types) { types.AddRecord<ProductSetting>("ProductSetting"); }
