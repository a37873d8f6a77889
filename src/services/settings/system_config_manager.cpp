/*
 * Holds the device's settings in memory and stores them as JSON in the writable folder. Init reads
 * the file, passes on the volumes and sets the frame rate at once, while the quality tier has to
 * wait until the tiers are loaded. Before a save, the audio and quality managers write their
 * current values into the record.
 */
#include "services/settings/system_config_manager.h"

#include "engine/application.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "services/audio/audio_manager.h"
#include "services/settings/quality_setting_manager.h"

SystemConfigManager::SystemConfigManager() : mSaveDataPath(Folders::Instance().writable / "local_system_config.bin") {}

void SystemConfigManager::Init() {
    const auto loaded = LoadSystemConfigSaveData();
    mCurrentSystemConfigData = loaded.value_or(SystemConfigSaveData());
    AudioManager::Instance().LoadAudioSetting(mCurrentSystemConfigData.AudioSetting);
    // isFirstTime is also true after a failed read, so the file is then written anew.
    QualitySettingManager::Instance().Initialize(Guard(this, [this, isFirstTime = !loaded] {
        // LoadQualitySetting must stand first: behind isFirstTime, || would skip it on a first
        // start and no tier would be applied.
        if (QualitySettingManager::Instance().LoadQualitySetting(mCurrentSystemConfigData.QualitySetting) ||
            isFirstTime)
            SaveSystemConfigToSaveData();
    }));
    SwitchFrameType();
}

void SystemConfigManager::OnPlayerLogin() {
    QualitySettingManager& tiers = QualitySettingManager::Instance();
    const CustomQualitySaveData* block = QualitySetting();
    // A null block means that the callback from Init has not run yet; it will make the choice
    // itself.
    if (!block || !block->IsAutoQuality || block->AutoQualityVersion == tiers.DeviceListVersion()) return;
    if (tiers.LoadQualitySetting(mCurrentSystemConfigData.QualitySetting)) SaveSystemConfigToSaveData();
}

CustomFrameSaveData& SystemConfigManager::FrameSetting() {
    CustomFrameSaveData& block = Present(mCurrentSystemConfigData.FrameSetting);
    // In automatic mode the type is computed again on each call and replaces the saved one. The
    // tier that suits the device counts, not the tier that is applied.
    if (block.IsAutoFrame)
        block.FrameType = QualitySettingManager::Instance().AutoSelectQualityType() >= QualityTypeEnum::High
                              ? FrameTypeEnum::FPS60
                              : FrameTypeEnum::FPS30;
    return block;
}

AppRateSettingSaveData& SystemConfigManager::AppRateSetting() {
    auto& block = mCurrentSystemConfigData.AppRateSetting;
    if (!block) {
        Present(block);
        SaveSystemConfigToSaveData();
    }
    return *block;
}

void SystemConfigManager::ChangeFrame(FrameTypeEnum type) {
    CustomFrameSaveData* block = mCurrentSystemConfigData.FrameSetting.get();
    // Picking the type that is already set leaves the automatic mode on.
    if (!block || block->FrameType == type) return;
    *block = {.IsAutoFrame = false, .FrameType = type};
    SwitchFrameType(block);
}

void SystemConfigManager::SwitchFrameType(CustomFrameSaveData* block) {
    if (!block) block = &FrameSetting();
    if (block->FrameType == FrameTypeEnum::FPS60 || block->FrameType == FrameTypeEnum::FPS30) {
        FrameRate::Instance().target = block->FrameType == FrameTypeEnum::FPS60 ? 60 : 30;
        return;
    }
    LogError("FrameType {} is illegal!", static_cast<int>(block->FrameType));
    // For the current settings, automatic mode makes FrameSetting() compute a legal type in the
    // next call, so the recursion ends there.
    block->IsAutoFrame = true;
    SwitchFrameType();
}

void SystemConfigManager::SaveSystemConfigToSaveData() {
    AudioManager::Instance().SaveAudioSetting(mCurrentSystemConfigData);
    QualitySettingManager::Instance().SaveQualitySettings(mCurrentSystemConfigData);
    SaveSystemConfigSaveData(mCurrentSystemConfigData);
}

std::optional<SystemConfigSaveData> SystemConfigManager::LoadSystemConfigSaveData() const {
    try {
        // A missing file is normal on a first start and is not logged.
        if (!std::filesystem::exists(mSaveDataPath)) return std::nullopt;
        const auto text = ReadFile(mSaveDataPath);
        if (!text) throw std::runtime_error("the file cannot be read");
        return SystemConfigSaveData::FromJson(*text);
    } catch (const std::exception& error) {
        LogError("SystemConfigSaveData load failed! {}", error.what());
        return std::nullopt;
    }
}

// Errors end here, so a failed write does not interrupt the caller and the settings in memory stay
// in use.
void SystemConfigManager::SaveSystemConfigSaveData(const SystemConfigSaveData& record) const {
    try {
        WriteFile(mSaveDataPath, record.ToJson());
    } catch (const std::exception& error) {
        LogError("SystemConfigSaveData save failed! {}", error.what());
    }
}
