/*
 * Chooses between level 0 and level 1 by a distance from a shared settings asset, or by the
 * default in LodSettings if the asset is null.
 */
#include "framework/scene/lod_settings.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

namespace {

struct LoadedLodSettings : Singleton<LoadedLodSettings> {
    std::shared_ptr<LodSettings> settings = Assets::Instance().Load<LodSettings>("Resources/LodSettings.asset");
};

}  // namespace

int LodSettings::GetLodIndex(float sqrDisToCamera) {
    const auto& loaded = LoadedLodSettings::Instance().settings;
    const float distance = loaded ? loaded->Lod1CameraDistance : LodSettings().Lod1CameraDistance;
    // Comparing squares avoids a square root. With a distance of 50, a squared distance of 2500
    // already gives level 1.
    return distance * distance <= sqrDisToCamera ? 1 : 0;
}

GATHERED(TextTypes& types) { types.AddRecord<LodSettings>("LodSettings"); }
