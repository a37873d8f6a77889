// Paints and skins. Each ship draws with copies of her materials, so that what happens to her shows on no other.
#pragma once

#include <map>

#include "engine/render/renderer.h"

using MaterialPtr = std::shared_ptr<Material>;
using ShipMaterialMap = std::map<MaterialPtr, MaterialPtr>;  // from a material as it was made to one ship's copy

// The renderers of a part that were made with one material. Beside the ship's copy of it, the basic material, they may
// draw an effect, or that alone.
struct ShipMaterialCollector {
    MaterialPtr SharedMaterial;
    std::vector<Ref<Renderer>> MeshRenderers;
    FIELDS(SharedMaterial, MeshRenderers)

    const MaterialPtr& BasicSharedMatInstant() const { return mBasic; }
    void InitBasicMaterial(MaterialPtr tempMaterial);
    void RevertMaterial();
    void ReplaceSharedMaterial(const MaterialPtr& skin);  // null changes nothing

    void SetEffectMaterial(MaterialPtr effectMaterial);
    void AddBasicMaterial() { Show(true); }
    void RemoveBasicMaterial();  // unless there is no effect to show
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

// Of the hull, a weapon or an attachment. Without a map every group gets a copy of its own.
struct ShipPaintTillingConfig {
    std::vector<Vector2> TillingConfigList;  // by the index of a paint
    std::vector<ShipMaterialCollector> MaterialList;
    FIELDS(TillingConfigList, MaterialList)

    void ApplyPaintConfig(int index, const ShipPaintConfig* paintConfig, ShipMaterialMap* matDict);
    void InitNoPaintMaterials(ShipMaterialMap* matDict) { ApplyPaintConfig(0, nullptr, matDict); }
    void ApplyCustomSkinConfig(const std::vector<MaterialPtr>& materials);  // one a group
    void ApplyCustomSkinConfig(const MaterialPtr& material);
    void RevertPaintConfig();
    Vector2 GetPaintTillingConfig(int index) const;  // the first for an index beyond them
};

struct ShipPaintController : IShipMeshRenderCollector {  // of the hull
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
    std::string ShipBodyName;  // of another hull, which comes as it is
    MaterialPtr ShipBodyMaterial;
    std::vector<ShipAttachmentSkinConfig> ShipWeaponsSkin;
    ShipAttachmentSkinConfig ShipAntiAirGunSkin, ShipMiscSkin;
    FIELDS(ShipBodyName, ShipBodyMaterial, ShipWeaponsSkin, ShipAntiAirGunSkin, ShipMiscSkin)

    std::string ShipBodyPrefab() const;  // empty without a name
};
