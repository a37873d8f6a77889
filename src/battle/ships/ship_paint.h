// Each ship uses copies of its materials, so that changes don't affect other ships.
#pragma once

#include <map>

#include "engine/render/renderer.h"

using MaterialPtr = std::shared_ptr<Material>;
using ShipMaterialMap = std::map<MaterialPtr, MaterialPtr>;  // from the original material to the ship's copy

// Renderers of a ship that use the same material.
struct ShipMaterialCollector {
    MaterialPtr SharedMaterial;
    std::vector<Ref<Renderer>> MeshRenderers;
    FIELDS(SharedMaterial, MeshRenderers)

    const MaterialPtr& BasicSharedMatInstant() const { return mBasic; }
    void InitBasicMaterial(MaterialPtr tempMaterial);
    void RevertMaterial();
    void ReplaceSharedMaterial(const MaterialPtr& skin);  // ignores nullptr

    void SetEffectMaterial(MaterialPtr effectMaterial);
    void AddBasicMaterial() { Show(true); }
    void RemoveBasicMaterial();  // ignored without an effect material, so that the ship stays visible
    void RemoveEffectMaterial() { SetEffectMaterial(nullptr); }

private:
    void Show(bool withBasic);

    MaterialPtr mBasic, mEffect;
};

class IShipMeshRenderCollector {
public:
    virtual std::vector<ShipMaterialCollector>& GetShipMaterialCollectors() = 0;

protected:
    ~IShipMeshRenderCollector() = default;
};

struct ShipPaintConfig {
    Color ShipColor, PaintColor;
    std::shared_ptr<Image> PaintTexture;
    FIELDS(ShipColor, PaintColor, PaintTexture)
};

struct ShipPaintConfigAsset : DataAsset {
    ShipPaintConfig PaintConfig;
    FIELDS(PaintConfig)
};

struct ShipPaintTillingConfig {
    std::vector<Vector2> TillingConfigList;  // texture tiling for each paint
    std::vector<ShipMaterialCollector> MaterialList;
    FIELDS(TillingConfigList, MaterialList)

    void ApplyPaintConfig(int index, const ShipPaintConfig* paintConfig, ShipMaterialMap* matDict);
    void InitNoPaintMaterials(ShipMaterialMap* matDict) { ApplyPaintConfig(0, nullptr, matDict); }
    void ApplyCustomSkinConfig(const std::vector<MaterialPtr>& materials);  // one for each entry of MaterialList
    void ApplyCustomSkinConfig(const MaterialPtr& material);
    void RevertPaintConfig();
    Vector2 GetPaintTillingConfig(int index) const;
};

struct ShipPaintController : IShipMeshRenderCollector {  // paints the hull
    ShipPaintTillingConfig ShipBodyPaintTillingConfig;
    FIELDS(ShipBodyPaintTillingConfig)

    int ShipPaintId = 0;
    std::shared_ptr<ShipPaintConfigAsset> PaintConfig;

    std::vector<ShipMaterialCollector>& GetShipMaterialCollectors() override {
        return ShipBodyPaintTillingConfig.MaterialList;
    }
};

struct ShipAttachmentSkinConfig {
    std::vector<MaterialPtr> MaterialsList;
    FIELDS(MaterialsList)
};

struct ShipCustomSkinConfigAsset : DataAsset {
    std::string ShipBodyName;  // hull that replaces the ship's own
    MaterialPtr ShipBodyMaterial;
    std::vector<ShipAttachmentSkinConfig> ShipWeaponsSkin;
    ShipAttachmentSkinConfig ShipAntiAirGunSkin, ShipMiscSkin;
    FIELDS(ShipBodyName, ShipBodyMaterial, ShipWeaponsSkin, ShipAntiAirGunSkin, ShipMiscSkin)

    std::string ShipBodyPrefab() const;  // empty if the skin has no hull of its own
};
