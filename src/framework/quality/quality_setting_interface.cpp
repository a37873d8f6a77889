/*
 * Applies shadow settings for the current tier and fits the shadow distance to a camera.
 */
#include "framework/quality/quality_setting_interface.h"

#include "engine/render/camera.h"

void QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario scenario) {
    if (const QualitySettingConfig* config = CurrentQualityConfig()) config->SwitchShadowScenario(scenario);
}

void QualitySettingInterface::SetShadowDistance(const Camera* camera) {
    if (!camera) camera = Camera::Main();
    if (!camera) return;
    const float height = camera->Owner().Position().y, pitch = camera->Owner().EulerAngles().x;
    // This is the cosine of the angle between straight down and the view's upper edge. With pitch
    // 60 and field of view 40 the angle is 50 degrees, so a height of 50 gives 50 / 0.643, about
    // 78. At 90 degrees or more the edge never meets the sea and the greatest distance applies.
    const float slope = std::cos((90 - pitch + camera->FieldOfViewOnScreen() / 2) * 0.017453292f);
    const bool meetsTheSea = height > 0 && slope > 0;
    SetShadowDistance(meetsTheSea ? std::min(height / slope, kGreatestShadowDistance) : kGreatestShadowDistance);
}
