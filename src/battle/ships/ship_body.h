// Loads the body of a ship: its own, or the one from its skin.
#pragma once

#include "base/tracked.h"

class AssetLoadKit;
class SceneObject;
class ShipItemData;
struct ShipCustomSkinConfigAsset;

// `body` is null if it can't be loaded. `skin` is null if there is none, or if the body already includes it.
using OnShipBodyLoaded = Callback<void(SceneObject* body, ShipCustomSkinConfigAsset* skin)>;

// If skinConfig is null, uses the ship's current skin. If specifiedLodLevel is negative, the level of detail depends on
// the distance.
void LoadShipBody(AssetLoadKit& loader, const ShipItemData* shipItemData, ShipCustomSkinConfigAsset* skinConfig,
                  OnShipBodyLoaded onLoaded, int specifiedLodLevel = -1);
void LoadNullShipBody(AssetLoadKit& loader, Callback<void(SceneObject*)> onLoaded);  // loads a placeholder model
