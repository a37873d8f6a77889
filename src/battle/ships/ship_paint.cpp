/*
 * Gives a ship its own materials and paints them. Each group of renderers has a shared original, a
 * basic copy of it and an optional effect material, and Show puts the current choice on the
 * renderers. Painting looks up the original in the ship's map, so groups with the same original
 * share one copy.
 */
#include "battle/ships/ship_paint.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "framework/assets/asset_paths.h"

namespace {

void PaintMaterial(Material& material, const ShipPaintConfig& paint, const Vector2& tiling) {
    static const int sShipColorId = ShaderPropertyId("_ShipColor"), sShipPaintColorId = ShaderPropertyId("_PaintColor"),
                     sPaintTexId = ShaderPropertyId("_PaintMap"), sPaintTillingId = ShaderPropertyId("_PaintTiling");
    material.SetKeyword("_PAINT_ON", true);
    material.Set(sShipColorId, paint.ShipColor);
    material.Set(sShipPaintColorId, paint.PaintColor);
    material.Set(sPaintTillingId, Vector4(tiling, 0, 0));
    material.Set(sPaintTexId, paint.PaintTexture);
    material.SetTextureScale(sPaintTexId, tiling);
}

}  // namespace

void ShipMaterialCollector::InitBasicMaterial(MaterialPtr tempMaterial) {
    mBasic = std::move(tempMaterial);
    // Besides dropping the effect, this calls Show, which puts the new basic material on the
    // renderers.
    RemoveEffectMaterial();
}

void ShipMaterialCollector::RevertMaterial() { InitBasicMaterial(nullptr); }

void ShipMaterialCollector::ReplaceSharedMaterial(const MaterialPtr& skin) {
    if (!skin) return;
    SharedMaterial = skin;
    // The old copy was made from the previous material, so it is dropped and the skin itself is
    // shown until paint is applied.
    RevertMaterial();
}

void ShipMaterialCollector::SetEffectMaterial(MaterialPtr effectMaterial) {
    mEffect = std::move(effectMaterial);
    Show(true);
}

void ShipMaterialCollector::RemoveBasicMaterial() {
    if (mEffect) Show(false);
}

void ShipMaterialCollector::Show(bool withBasic) {
    std::vector<MaterialPtr> materials;
    // Without a copy, the renderers use the shared original.
    if (withBasic) materials.push_back(mBasic ? mBasic : SharedMaterial);
    if (mEffect) materials.push_back(mEffect);
    for (Renderer* renderer : MeshRenderers)
        if (renderer) renderer->materials = materials;
}

void ShipPaintTillingConfig::ApplyPaintConfig(int index, const ShipPaintConfig* paintConfig, ShipMaterialMap* matDict) {
    for (ShipMaterialCollector& group : MaterialList) {
        if (!group.SharedMaterial) continue;
        MaterialPtr own;
        // The reference points into the map, so filling it below also records the copy for later
        // groups. Without a map, each group gets a copy of its own.
        MaterialPtr& copy = matDict ? (*matDict)[group.SharedMaterial] : own;
        if (!copy) {  // the ship has no copy of this material yet
            copy = std::make_shared<Material>(*group.SharedMaterial);
            // Only a new copy is painted, so groups that share it also share the tiling of the
            // first one.
            if (paintConfig) PaintMaterial(*copy, *paintConfig, GetPaintTillingConfig(index));
        }
        group.InitBasicMaterial(copy);
    }
}

void ShipPaintTillingConfig::ApplyCustomSkinConfig(const std::vector<MaterialPtr>& materials) {
    // Stops at the shorter list; groups without a matching material keep theirs.
    for (size_t i = 0; i < MaterialList.size() && i < materials.size(); ++i)
        MaterialList[i].ReplaceSharedMaterial(materials[i]);
}

void ShipPaintTillingConfig::ApplyCustomSkinConfig(const MaterialPtr& material) {
    for (ShipMaterialCollector& group : MaterialList) group.ReplaceSharedMaterial(material);
}

void ShipPaintTillingConfig::RevertPaintConfig() {
    for (ShipMaterialCollector& group : MaterialList) group.RevertMaterial();
}

Vector2 ShipPaintTillingConfig::GetPaintTillingConfig(int index) const {
    if (TillingConfigList.empty()) return Vector2(1);
    // An index out of range uses the first entry: with two entries, index 5 gives entry 0.
    return TillingConfigList[index >= 0 && index < std::ssize(TillingConfigList) ? index : 0];
}

std::string ShipCustomSkinConfigAsset::ShipBodyPrefab() const {
    return ShipBodyName.empty() ? "" : GlobalDefine::SHIP_BODY_PREFAB_PATH + ShipBodyName;
}

GATHERED(TextTypes& types) {
    types.AddRecord<ShipPaintConfigAsset>("ShipPaintConfigAsset");
    types.AddRecord<ShipCustomSkinConfigAsset>("ShipCustomSkinConfigAsset");
}
