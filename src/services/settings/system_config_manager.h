// Keeps the device's settings: volumes, frame rate, quality tier, and when to ask for a rating. They stay at logout.
#pragma once

#include <filesystem>

#include "framework/manager_base.h"
#include "services/settings/settings_records.h"

class SystemConfigManager : public ManagerBase<SystemConfigManager> {
public:
    SystemConfigManager();

    void Init() override;
    void OnPlayerLogin();  // the list of devices may be new

    // Null before Init.
    AudioSettingSaveData* AudioSetting() const { return mCurrentSystemConfigData.AudioSetting.get(); }
    // Null until the tiers have loaded.
    CustomQualitySaveData* QualitySetting() const { return mCurrentSystemConfigData.QualitySetting.get(); }
    CustomFrameSaveData& FrameSetting();
    AppRateSettingSaveData& AppRateSetting();

    void ChangeFrame(FrameTypeEnum type);                        // the caller saves
    void SwitchFrameType(CustomFrameSaveData* block = nullptr);  // null: that of the settings

    void SaveSystemConfigToSaveData();  // all as it is now

    // The file alone. Failures are logged.
    std::optional<SystemConfigSaveData> LoadSystemConfigSaveData() const;
    void SaveSystemConfigSaveData(const SystemConfigSaveData& record) const;

private:
    SystemConfigSaveData mCurrentSystemConfigData;
    const std::filesystem::path mSaveDataPath;
};
