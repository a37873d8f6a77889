/*
 * Keeps an effect volume in step with the current quality tier while the component is enabled.
 */
#include "framework/quality/post_process_quality_control.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"
#include "framework/quality/quality_setting_interface.h"

void PostProcessQualityControl::OnEnable() {
    // A volume found here is kept for later enabling. Without one the component does not subscribe
    // at all.
    if (!mVolume) mVolume = Owner().GetComponent<EffectVolume>();
    if (!mVolume) return;
    // The event reports only later changes, so the tier already in force is applied here.
    FollowTier();
    QualitySettingInterface::AddOnQualityChangedListener(this, &PostProcessQualityControl::FollowTier);
}

void PostProcessQualityControl::OnDisable() { QualitySettingInterface::RemoveOnQualityChangedListener(this); }

void PostProcessQualityControl::FollowTier() {
    const QualitySettingConfig* config = QualitySettingInterface::CurrentQualityConfig();
    // Before the first tier is set there is no config, and the volume keeps its own settings.
    if (!config || !mVolume) return;
    const PostProcessingQualityConfig& effects = config->PostProcessingQualityConfig;
    mVolume->SetEnabled(effects.EnablePostProcess);
    mVolume->bloom.active = effects.EnableBloom;
    mVolume->vignette.active = effects.EnableVignette;
}

GATHERED(TextTypes& types) { types.AddComponent<PostProcessQualityControl>("PostProcessQualityControl"); }
