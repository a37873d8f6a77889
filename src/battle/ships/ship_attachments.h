// Attachments of a ship's hull: boats, aircraft, anti-air guns and flags.
#pragma once

#include "battle/ships/ship_paint.h"

class AssetLoadKit;
class LodController;
class ShipAntiAirGunConfig;

// Exposes the materials of its paint config to code that knows only the collector interface. The
// list is returned by reference, so changes made through it change the config.
class ShipMiscConfig : public Component, public IShipMeshRenderCollector {
public:
    ::ShipPaintTillingConfig ShipPaintTillingConfig;
    FIELDS(ShipPaintTillingConfig)

    std::vector<ShipMaterialCollector>& GetShipMaterialCollectors() override {
        return ShipPaintTillingConfig.MaterialList;
    }
};

struct ShipAttachmentConfig : Tracked {
    Ref<SceneObject> AttachmentRoot;
    Ref<SceneObject> FlagPoint;
    std::vector<Ref<SceneObject>> CustomizationFlagPoints;
    std::string MiscPrefabPath, AntiAircraftPrefabPath;
    FIELDS(AttachmentRoot, FlagPoint, CustomizationFlagPoints, MiscPrefabPath, AntiAircraftPrefabPath)

    // Null until loaded.
    Ref<ShipMiscConfig> MiscConfig;
    Ref<ShipAntiAirGunConfig> AntiAirGunConfig;

    // Also calls back if attachments are missing.
    void LoadAttachments(AssetLoadKit& loader, int nation, float flagScale, Callback<void()> callback);
    // Replaces whatever hangs at the point with this index. flagPrefab is a path below
    // SHIP_FLAG_PREFAB_PATH.
    void LoadCustomizationFlag(AssetLoadKit& loader, int flagPointIndex, const std::string& flagPrefab,
                               Callback<void()> callback);
    void AddLodCollectorsTo(LodController& controller) const;

    // Like ApplyPaintConfig, this skips a config that is still null and doesn't catch up later, so
    // call it after LoadAttachments has called back.
    void ApplyShipCustomSkin(const ShipCustomSkinConfigAsset& skin);
    void ApplyPaintConfig(int index, const ShipPaintConfig* paintConfig, ShipMaterialMap* matDict);
    void InitNoPaintMaterials(ShipMaterialMap* matDict) { ApplyPaintConfig(0, nullptr, matDict); }

private:
    void LoadPart(AssetLoadKit& loader, const std::string& path, Callback<void()> done);
    void LoadNationFlag(AssetLoadKit& loader, int nation, float flagScale, Callback<void()> done);

    // Copies of the misc and anti-air prefabs. An entry may be null once its part is destroyed, so
    // test it before use.
    std::vector<Ref<SceneObject>> mParts;
};
