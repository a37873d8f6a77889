/*
 * Registers the two font asset types under their own type names.
 */
#include "framework/text/fonts_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddRecord<FontAsset>("FontAsset");
    types.AddRecord<UIFontsConfigAssets>("UIFontsConfigAssets");
}
