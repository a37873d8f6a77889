// Chooses and loads a ship's body: her own, or the one that her skin brings.
#pragma once

#include "base/tracked.h"

class AssetLoadKit;
class SceneObject;
class ShipItemData;
struct ShipCustomSkinConfigAsset;

// The body is null when it cannot be had. The skin is the one that is still to be put on it, or null.
using OnShipBodyLoaded = Callback<void(SceneObject* body, ShipCustomSkinConfigAsset* skin)>;

// Without a skin she wears her own. A level of detail below 0 leaves it to the distance.
void LoadShipBody(AssetLoadKit& loader, const ShipItemData* shipItemData, ShipCustomSkinConfigAsset* skinConfig,
                  OnShipBodyLoaded onLoaded, int specifiedLodLevel = -1);
void LoadNullShipBody(AssetLoadKit& loader, Callback<void(SceneObject*)> onLoaded);  // the placeholder
