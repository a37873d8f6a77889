/*
 * Keeps one shared copy of the battle settings and turns the camera's Z and field of view into the
 * height of a ship's status bar.
 */
#include "battle/stage/battle_common_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

namespace {

struct SharedCommonConfig : Singleton<SharedCommonConfig> {
    std::unique_ptr<BattleCommonConfigAsset> asset;
};

// Values outside the range count as 0 or 1, so 15 in {10, 30} gives 0.25 and 50 gives 1. The two
// limits must differ, as their difference is the divisor.
float ShareOf(float value, const Vector2& minMax) {
    return std::clamp((value - minMax.x) / (minMax.y - minMax.x), 0.0f, 1.0f);
}

}  // namespace

float ShipNamePositionConfig::GetShipNamePositionHeight(float currentCameraZ, float currentCameraFov) const {
    const float z = ShareOf(currentCameraZ, MinMaxCameraZ), fov = ShareOf(currentCameraFov, MinMaxCameraFov);
    const Vector2 &height = MinMaxPositionHeight, &byFov = MinMaxHeightOffsetByFov;
    return height.x + ShipNamePositionCurve.At(z) * (height.y - height.x) + byFov.x +
           ShipNamePositionFovCurve.At(z) * fov * (byFov.y - z * MaxHeightOffsetByFov * fov - byFov.x);
}

const BattleCommonConfigAsset* BattleCommonConfigAsset::sInstance() {
    return SharedCommonConfig::Instance().asset.get();
}

void BattleCommonConfigAsset::sInitialize(const BattleCommonConfigAsset& asset) {
    auto& shared = SharedCommonConfig::Instance().asset;
    // Later calls copy into the same object, so pointers from sInstance() stay valid.
    if (!shared) shared = std::make_unique<BattleCommonConfigAsset>();
    CopyFields(asset, *shared);
}

GATHERED(TextTypes& types) { types.AddRecord<BattleCommonConfigAsset>("BattleCommonConfigAsset"); }
