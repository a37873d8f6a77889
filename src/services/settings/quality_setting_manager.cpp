/*
 * Loads one quality config per tier asynchronously and keeps a clone of each in an array indexed
 * by the tier. Applying a tier makes its slot the shared current config, loads the lobby scenario
 * into it and publishes it through QualitySettingInterface. The automatic choice asks the device
 * list first, then tierOfUnlistedDevice, then the processor's score. Saved settings repeat that
 * choice only if the list's version differs from the one they hold.
 */
#include "services/settings/quality_setting_manager.h"

#include "engine/draw/graphics_card.h"
#include "framework/quality/quality_setting_interface.h"
#include "platform/system_information.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/device_performance_config_data.h"
#include "services/settings/system_config_manager.h"

namespace {

const DevicePerformanceConfigData& DeviceList() {
    return BackstageDataManager::Instance().GetData<DevicePerformanceConfigData>();
}

// Tiers from the save file and the device list are plain numbers cast to the enum. Out-of-range
// ones must become Low here, because Slot() throws on them.
QualityTypeEnum TierOrLow(QualityTypeEnum value) { return IsQualityTier(value) ? value : QualityTypeEnum::Low; }

}  // namespace

void QualitySettingManager::Initialize(Callback<void()> onLoaded) {
    mKit.Dispose();
    mKit.LoadAsync<QualityConfigListAsset>(QUALITY_CONFIG_LIST_PATH, Guard(this, [this, onLoaded](auto* list) {
                                               if (list) LoadTiers(*list, onLoaded);
                                           }));
}

void QualitySettingManager::LoadTiers(const QualityConfigListAsset& list, Callback<void()> onLoaded) {
    const std::pair<QualityTypeEnum, std::string> paths[] = {
        {QualityTypeEnum::Extreme, list.ExtremeQualityConfigAssetPath},
        {QualityTypeEnum::Ultra, list.UltraQualityConfigAssetPath},
        {QualityTypeEnum::High, list.HighQualityConfigAssetPath},
        {QualityTypeEnum::Medium, list.MediumQualityConfigAssetPath},
        {QualityTypeEnum::Low, list.LowQualityConfigAssetPath}};
    // The full count is set before the first request. If it grew with each request, a callback
    // that ran at once would bring it to 0 and report too early.
    mMissingTiers = std::size(paths);
    for (const auto& [tier, path] : paths) {
        const auto onTier = [this, tier = tier, onLoaded](QualitySettingConfigAsset* asset) {
            // A tier that fails to load still counts down, so one missing asset cannot hold back
            // onLoaded. Its slot stays as it was.
            if (asset) Slot(tier) = asset->QualitySettingConfig.DeepClone();
            if (--mMissingTiers > 0) return;
            mKit.Release();
            onLoaded();
        };
        mKit.LoadAsync<QualitySettingConfigAsset>(path, Guard(this, onTier));
    }
}

std::shared_ptr<QualitySettingConfig>& QualitySettingManager::Slot(QualityTypeEnum tier) {
    return mPredefinedQualitySettings.at(static_cast<size_t>(tier));
}

void QualitySettingManager::ChangeQualitySetting(QualityTypeEnum tier, bool force) {
    if (tier == mCurrentQualityConfigType && !force) return;
    // Slot() throws for a value such as Count, and does so before any member has changed.
    auto& slot = Slot(tier);
    mCurrentQualityConfigType = tier;
    // The substitute is a clone of the active config, or else of the device's own tier, or else
    // plain defaults. As slot is a reference, the substitute stays in the array and is reused next
    // time.
    if (!slot) {
        const auto& other = mCurrentQualityConfig ? mCurrentQualityConfig : Slot(AutoSelectQualityType());
        slot = other ? other->DeepClone() : std::make_shared<QualitySettingConfig>();
    }
    mCurrentQualityConfig = slot;
    mCurrentQualityConfig->LoadQualityConfig(ShadowQualityScenario::Lobby);
    QualitySettingInterface::SetCurrentQualityConfig(mCurrentQualityConfig);
    QualitySettingInterface::OnQualityChanged(tier);
}

QualityTypeEnum QualitySettingManager::AutoSelectQualityType() const {
    const int listed =
        DeviceList().TryGetPerformanceConfig(DeviceProperties::OfThisMachine(GraphicsCard::Instance().name));
    if (listed >= 0) return TierOrLow(static_cast<QualityTypeEnum>(listed));
    if (tierOfUnlistedDevice) return *tierOfUnlistedDevice;
    return TierOfProcessor(SystemInformation::Instance().ProcessorTotalFrequency());
}

// The bounds are inclusive: 15000 gives High, 14999 Medium and 11999 Low. Extreme is never chosen
// by the processor.
QualityTypeEnum QualitySettingManager::TierOfProcessor(int score) {
    if (score >= 18000) return QualityTypeEnum::Ultra;
    if (score >= 15000) return QualityTypeEnum::High;
    return score >= 12000 ? QualityTypeEnum::Medium : QualityTypeEnum::Low;
}

int QualitySettingManager::DeviceListVersion() const {
    return static_cast<int>(std::strtoul(DeviceList().Version().c_str(), nullptr, 10));
}

bool QualitySettingManager::LoadQualitySetting(std::shared_ptr<CustomQualitySaveData>& block) {
    // Must be read before Present() fills the pointer.
    const bool isNew = !block;
    Present(block);
    // With version 3 saved and version 4 in the list, the tier is chosen again and 4 is stored, so
    // the next call keeps the tier.
    const bool chooses =
        block->IsAutoQuality && DeviceList().IsDataLoaded() && block->AutoQualityVersion != DeviceListVersion();
    if (chooses) block->AutoQualityVersion = DeviceListVersion();
    block->QualityType = chooses ? AutoSelectQualityType() : TierOrLow(block->QualityType);
    // Forced, because the saved tier may equal the initial Low while no config has been applied
    // yet.
    ChangeQualitySetting(block->QualityType, true);
    return isNew || chooses;
}

void QualitySettingManager::SaveQualitySettings(SystemConfigSaveData& record) const {
    CustomQualitySaveData& block = Present(record.QualitySetting);
    // Until a tier has been applied, the member holds only its initial Low, which must not
    // overwrite the saved tier.
    if (mCurrentQualityConfig) block.QualityType = mCurrentQualityConfigType;
    block.ShadowQualityType = block.QualityType;
}

bool QualitySettingManager::ShouldUsePostProcess(QualityTypeEnum tier) const {
    if (tier != QualityTypeEnum::Count) return tier == QualityTypeEnum::Extreme;
    const CustomQualitySaveData* saved = SystemConfigManager::Instance().QualitySetting();
    return saved && saved->QualityType == QualityTypeEnum::Extreme;
}
