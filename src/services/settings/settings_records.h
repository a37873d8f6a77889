// Settings that the device stores as JSON. They apply to all accounts on the device.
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
    bool IsAutoFrame = true;  // whether the frame rate is chosen for the device
    FrameTypeEnum FrameType = FrameTypeEnum::FPS30;
    FIELDS(IsAutoFrame, FrameType)
};

struct CustomQualitySaveData {
    bool IsAutoQuality = true;   // whether new versions of the downloaded device list may change QualityType
    int AutoQualityVersion = 0;  // version of the list of devices from which the tier was chosen
    QualityTypeEnum QualityType = QualityTypeEnum::Low;
    QualityTypeEnum ShadowQualityType = QualityTypeEnum::Low;  // a copy of QualityType, never read
    FIELDS(IsAutoQuality, AutoQualityVersion, QualityType, ShadowQualityType)
};

struct NotificationSettingSaveData {
    FIELDS()
};

struct AppRateSettingSaveData {
    int TenDrawsTime = -1;  // consecutive tenfold summons since the player was asked for a rating; -1: never asked
    FIELDS(TenDrawsTime)
};

struct SystemConfigSaveData {  // a group of settings is null if the file does not contain it
    std::shared_ptr<AudioSettingSaveData> AudioSetting;
    std::shared_ptr<CustomFrameSaveData> FrameSetting;
    std::shared_ptr<CustomQualitySaveData> QualitySetting;
    std::shared_ptr<NotificationSettingSaveData> NotificationSetting;
    std::shared_ptr<AppRateSettingSaveData> AppRateSetting;
    FIELDS(AudioSetting, FrameSetting, QualitySetting, NotificationSetting, AppRateSetting)

    std::string ToJson() const;
    static SystemConfigSaveData FromJson(const std::string& text);  // skips unknown keys; throws if the text is damaged
};

// Returns this group of settings, and creates it with default values if it is missing.
template <class Block>
Block& Present(std::shared_ptr<Block>& block) {
    if (!block) block = std::make_shared<Block>();
    return *block;
}
