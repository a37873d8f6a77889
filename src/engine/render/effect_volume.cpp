/*
 * Keeps the enabled volumes in the order in which they were enabled. Disabling one removes it from
 * any position, so if it was the last, the one enabled before it applies again.
 */
#include "engine/render/effect_volume.h"

#include "base/gathered.h"
#include "base/singleton.h"
#include "engine/scene/prefab.h"

namespace {
struct EffectVolumes : Singleton<EffectVolumes> {
    std::vector<EffectVolume*> all;
};
}  // namespace

const EffectVolume* EffectVolume::InForce() {
    const auto& all = EffectVolumes::Instance().all;
    return all.empty() ? nullptr : all.back();
}

void EffectVolume::OnEnable() { EffectVolumes::Instance().all.push_back(this); }

void EffectVolume::OnDisable() { std::erase(EffectVolumes::Instance().all, this); }

GATHERED(TextTypes& types) { types.AddComponent<EffectVolume>("EffectVolume"); }
