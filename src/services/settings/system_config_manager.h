// The device's settings: volumes, frame rate and quality tier. They survive logouts.
#pragma once

#include <filesystem>

#include "framework/manager_base.h"
#include "services/settings/settings_records.h"

class SystemConfigManager : public ManagerBase<SystemConfigManager> {
public:
    SystemConfigManager();

    void Init() override;
    void OnPlayerLogin();  // chooses the quality tier again if the table of device models has changed

    // Null before Init.
    AudioSettingSaveData* AudioSetting() const { return mCurrentSystemConfigData.AudioSetting.get(); }
    // Null until the tiers were loaded.
    CustomQualitySaveData* QualitySetting() const { return mCurrentSystemConfigData.QualitySetting.get(); }
    CustomFrameSaveData& FrameSetting();
    AppRateSettingSaveData& AppRateSetting();

    void ChangeFrame(FrameTypeEnum type);                        // the caller must save the change
    void SwitchFrameType(CustomFrameSaveData* block = nullptr);  // null: use the current settings

    void SaveSystemConfigToSaveData();

    // Reads only the file, not the current settings. Logs failures.
    std::optional<SystemConfigSaveData> LoadSystemConfigSaveData() const;
    void SaveSystemConfigSaveData(const SystemConfigSaveData& record) const;

private:
    SystemConfigSaveData mCurrentSystemConfigData;
    const std::filesystem::path mSaveDataPath;
};
