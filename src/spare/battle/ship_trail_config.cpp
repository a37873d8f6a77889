#include "spare/battle/ship_trail_config.h"

#include "framework/assets/asset_paths.h"

void ShipTrailConfig::Initialize() {
    if (TrailWavePrefabPath.empty()) return;
    mEmitters.resize(1);
    mEmitters[0].InitializeGlobalEmitter(GetPathWithoutExt(TrailWavePrefabPath), TrailPosition, nullptr);
}
