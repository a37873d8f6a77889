// The current quality tier, for cameras and scenes.
#pragma once

#include "base/event.h"
#include "framework/quality/quality_config.h"
#include "framework/quality/quality_type.h"

class Camera;

class QualitySettingInterface : public Singleton<QualitySettingInterface> {
public:
    static constexpr float kGreatestShadowDistance = 200;

    // Returns null before the first tier is set.
    static QualitySettingConfig* CurrentQualityConfig() { return Instance().mConfig.get(); }
    static void SetCurrentQualityConfig(std::shared_ptr<QualitySettingConfig> config) {
        Instance().mConfig = std::move(config);
    }

    // The listener function may take the new quality tier as its argument.
    template <class T, class Function>
    static void AddOnQualityChangedListener(T* receiver, Function function) {
        Instance().mOnQualityChanged.Add(receiver, std::move(function));
    }
    static void RemoveOnQualityChangedListener(const Tracked* receiver) {
        Instance().mOnQualityChanged.Remove(receiver);
    }
    static void OnQualityChanged(QualityTypeEnum tier) { Instance().mOnQualityChanged.Raise(tier); }

    static void SwitchShadowScenario(ShadowQualityScenario scenario);

    // Sets the shadow distance to where the upper edge of the camera's view meets the sea. Null means the main camera.
    static void SetShadowDistance(const Camera* camera);
    static void SetShadowDistance(float distance) { RenderSettings::Instance().quality.shadowDistance = distance; }
    static float GetCurrentShadowDistance() { return RenderSettings::Instance().quality.shadowDistance; }

private:
    std::shared_ptr<QualitySettingConfig> mConfig;
    Event<QualityTypeEnum> mOnQualityChanged;
};
