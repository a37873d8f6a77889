/*
 * Attaches copies of loaded prefabs to a ship's hull and passes skins and paint on to them.
 * LoadAttachments gathers its loads in a Batch, which calls back once they have all reported,
 * whatever they found. LoadPart stores each copy in mParts, from which the LOD collectors are
 * added, and keeps the config components that the skin and paint methods use. Those methods
 * therefore affect only what has been loaded before they are called.
 */
#include "battle/ships/ship_attachments.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "battle/ships/ship_layers.h"
#include "battle/weapons/anti_air_guns.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/asset_paths.h"
#include "framework/scene/lod_controller.h"

namespace {

// Returns null if the prefab isn't loaded or the ship was destroyed.
SceneObject* AttachCopy(const Prefab* prefab, SceneObject* parent) {
    if (!prefab || !parent) return nullptr;
    SceneObject& part = SceneObject::Instantiate(*prefab->root, parent);
    SetLayerRecursively(part, ShipLayers::SHIP_OBJECT_NO_REFLECTION);
    return &part;
}

}  // namespace

void ShipAttachmentConfig::LoadAttachments(AssetLoadKit& loader, int nation, float flagScale,
                                           Callback<void()> callback) {
    // Each callback from Join has to be called even when a load fails, or the batch would not
    // finish.
    Batch loads;
    LoadPart(loader, MiscPrefabPath, loads.Join());
    LoadPart(loader, AntiAircraftPrefabPath, loads.Join());
    // Nation 0 has no flag, so nothing is joined for it.
    if (FlagPoint && nation != 0) LoadNationFlag(loader, nation, flagScale, loads.Join());
    loads.Then(std::move(callback));
}

// Serves both prefabs, so it looks for either config on the copy and keeps what it finds. The
// guard is needed because the callback writes to members of this object.
void ShipAttachmentConfig::LoadPart(AssetLoadKit& loader, const std::string& path, Callback<void()> done) {
    loader.LoadPrefab(GetPathWithoutExt(path), Guard(this, [this, done](Prefab* prefab) {
                          if (SceneObject* part = AttachCopy(prefab, AttachmentRoot)) {
                              mParts.emplace_back(part);
                              if (auto* misc = part->GetComponent<ShipMiscConfig>()) {
                                  MiscConfig = misc;
                                  misc->SetEnabled(false);
                              }
                              if (auto* guns = part->GetComponent<ShipAntiAirGunConfig>()) {
                                  AntiAirGunConfig = guns;
                                  guns->SetEnabled(false);
                              }
                          }
                          done();
                      }));
}

// Loads in two steps, since the texture needs a flag to go on. The loader is captured by reference
// and must still exist when the prefab arrives.
void ShipAttachmentConfig::LoadNationFlag(AssetLoadKit& loader, int nation, float flagScale, Callback<void()> done) {
    const auto onFlagLoaded = Guard(this, [=, this, &loader](Prefab* prefab) {
        const Ref<SceneObject> flag = AttachCopy(prefab, FlagPoint);
        if (!flag) return done();
        flag->SetLocalScale(Vector3(flagScale));
        // The nation is padded to three digits: 7 gives 007 and 12 gives 012.
        loader.LoadTexture(fmt::format("{}{:03}", GlobalDefine::SHIP_FLAG_PATH, nation),
                           Unguarded([flag, done](Image* texture) {
                               // The flag may have been destroyed while its texture was loading.
                               auto* cloth = flag ? flag->GetComponentInChildren<Renderer>(Inactive::Include) : nullptr;
                               if (texture && cloth)
                                   cloth->OwnMaterial().Set("_BaseMap", Assets::Instance().Load<Image>(texture->path));
                               done();
                           }));
    });
    loader.LoadPrefab(GlobalDefine::SHIP_FLAG_PREFAB_PATH + std::string("FlagWindy"), onFlagLoaded);
}

void ShipAttachmentConfig::LoadCustomizationFlag(AssetLoadKit& loader, int flagPointIndex,
                                                 const std::string& flagPrefab, Callback<void()> callback) {
    // A bad index or an empty point still calls back, so the caller isn't left waiting.
    if (flagPointIndex < 0 || flagPointIndex >= std::ssize(CustomizationFlagPoints)) return callback();
    const Ref<SceneObject> point = CustomizationFlagPoints[flagPointIndex];
    if (!point) return callback();
    // Takes the old flag down at once, without waiting for the new one to load.
    DeleteChildren(*point);
    // Uses only the captured point and callback, so it needs no guard for this object.
    loader.LoadPrefab(GlobalDefine::SHIP_FLAG_PREFAB_PATH + flagPrefab, Unguarded([point, callback](Prefab* prefab) {
                          if (point) DeleteChildren(*point);  // another flag may have been added during loading
                          if (SceneObject* flag = AttachCopy(prefab, point)) {
                              // Drops any offset and rotation stored in the prefab, so that the
                              // flag sits exactly on its point.
                              flag->SetLocalPosition(Vector3(0));
                              flag->SetLocalRotation(kNoRotation);
                          }
                          callback();
                      }));
}

// Covers the copies made by LoadPart. Flags aren't in mParts, so they get no collector here.
void ShipAttachmentConfig::AddLodCollectorsTo(LodController& controller) const {
    for (const SceneObject* part : mParts)
        if (part) controller.AddLodCollectorOf(*part);
}

void ShipAttachmentConfig::ApplyShipCustomSkin(const ShipCustomSkinConfigAsset& skin) {
    if (AntiAirGunConfig)
        AntiAirGunConfig->ShipPaintTillingConfig.ApplyCustomSkinConfig(skin.ShipAntiAirGunSkin.MaterialsList);
    if (MiscConfig) MiscConfig->ShipPaintTillingConfig.ApplyCustomSkinConfig(skin.ShipMiscSkin.MaterialsList);
}

void ShipAttachmentConfig::ApplyPaintConfig(int index, const ShipPaintConfig* paintConfig, ShipMaterialMap* matDict) {
    if (AntiAirGunConfig) AntiAirGunConfig->ShipPaintTillingConfig.ApplyPaintConfig(index, paintConfig, matDict);
    if (MiscConfig) MiscConfig->ShipPaintTillingConfig.ApplyPaintConfig(index, paintConfig, matDict);
}

GATHERED(TextTypes& types) { types.AddComponent<ShipMiscConfig>("ShipMiscConfig"); }
