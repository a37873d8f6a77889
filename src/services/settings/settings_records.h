// The settings that belong to the device, not to the account, and the JSON text that they are kept as.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "framework/quality/quality_type.h"

ENUM(FrameTypeEnum, FPS30, FPS60)

struct AudioSettingSaveData {
    float MusicVolume = 1, SfxVolume = 1;
    FIELDS(MusicVolume, SfxVolume)
};

struct CustomFrameSaveData {
    bool IsAutoFrame = true;  // follows the automatic tier
    FrameTypeEnum FrameType = FrameTypeEnum::FPS30;
    FIELDS(IsAutoFrame, FrameType)
};

struct CustomQualitySaveData {
    bool IsAutoQuality = true;   // the tier is chosen anew when the list of devices changes
    int AutoQualityVersion = 0;  // of that list, at the last choice
    QualityTypeEnum QualityType = QualityTypeEnum::Low;
    QualityTypeEnum ShadowQualityType = QualityTypeEnum::Low;  // written like the other, never read
    FIELDS(IsAutoQuality, AutoQualityVersion, QualityType, ShadowQualityType)
};

struct NotificationSettingSaveData {
    FIELDS()
};

struct AppRateSettingSaveData {
    int TenDrawsTime = -1;  // since the player was last asked for a rating; -1: never asked
    FIELDS(TenDrawsTime)
};

struct SystemConfigSaveData {  // a block that is null is absent
    std::shared_ptr<AudioSettingSaveData> AudioSetting;
    std::shared_ptr<CustomFrameSaveData> FrameSetting;
    std::shared_ptr<CustomQualitySaveData> QualitySetting;
    std::shared_ptr<NotificationSettingSaveData> NotificationSetting;
    std::shared_ptr<AppRateSettingSaveData> AppRateSetting;
    FIELDS(AudioSetting, FrameSetting, QualitySetting, NotificationSetting, AppRateSetting)

    std::string ToJson() const;
    static SystemConfigSaveData FromJson(const std::string& text);  // skips unknown keys; throws when it is damaged
};

// The block, made with its defaults when it is absent.
template <class Block>
Block& Present(std::shared_ptr<Block>& block) {
    if (!block) block = std::make_shared<Block>();
    return *block;
}
