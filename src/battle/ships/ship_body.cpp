/*
 * Loads a ship's body and reports it together with the skin to apply. The skin is the caller's or
 * else comes from the ship's customization or default path, and it has to be loaded before the
 * body because it can name a body of its own.
 */
#include "battle/ships/ship_body.h"

#include "battle/ships/ship_config.h"
#include "config/ship_info_raw.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"

namespace {

// Customization counts only with a skin id above 0. An id of 0 leads to the default path, as does
// a ship without customization.
std::string SkinPathOf(const ShipItemData& ship) {
    const ShipCustomizationData* dress = ship.CustomizationData();
    return dress && dress->ShipSkinId() > 0 ? dress->CustomSkinConfigPath() : ship.DefaultSkinConfigPath();
}

void LoadBodyForSkin(AssetLoadKit& loader, const std::string& normalBody, Ref<ShipCustomSkinConfigAsset> skin,
                     const OnShipBodyLoaded& onLoaded, int lodLevel) {
    const std::string skinsBody = skin ? skin->ShipBodyPrefab() : "";
    // A skin that brings its own body isn't passed on, so onLoaded gets that body with a null
    // skin.
    if (!skinsBody.empty()) skin = nullptr;
    loader.LoadGameObject(skinsBody.empty() ? normalBody : skinsBody,
                          Unguarded([skin, onLoaded, lodLevel](SceneObject* body) {
                              const auto* config = body ? body->GetComponent<ShipConfig>() : nullptr;
                              // Set before onLoaded, so the callback already finds the level
                              // fixed.
                              if (config && config->LodController()) config->LodController()->FixedLodIndex = lodLevel;
                              onLoaded(body, skin);
                          }));
}

}  // namespace

void LoadShipBody(AssetLoadKit& loader, const ShipItemData* shipItemData, ShipCustomSkinConfigAsset* skinConfig,
                  OnShipBodyLoaded onLoaded, int specifiedLodLevel) {
    if (!shipItemData) return onLoaded(nullptr, nullptr);
    const std::string normalBody = GlobalDefine::SHIP_BODY_PREFAB_PATH + shipItemData->ShipInfoRaw()->prefab_name;
    const std::string skinPath = skinConfig ? "" : SkinPathOf(*shipItemData);
    // The path is empty when the caller gave a skin or the ship has none. The body can then load
    // at once, with skinConfig as it is, even if null.
    if (skinPath.empty()) return LoadBodyForSkin(loader, normalBody, skinConfig, onLoaded, specifiedLodLevel);
    const auto loadBody = [=, &loader](ShipCustomSkinConfigAsset* skin) {
        LoadBodyForSkin(loader, normalBody, skin, onLoaded, specifiedLodLevel);
    };
    // Needs no guard, because a destroyed loader does not call back.
    loader.LoadAsync<ShipCustomSkinConfigAsset>(skinPath, Unguarded(loadBody));
}

void LoadNullShipBody(AssetLoadKit& loader, Callback<void(SceneObject*)> onLoaded) {
    loader.LoadGameObject(GlobalDefine::SHIP_BODY_PREFAB_PATH + std::string("NullShip"), std::move(onLoaded));
}
