// Loads the five quality tiers, chooses one for this device, and applies it.
#pragma once

#include <array>

#include "base/event.h"
#include "framework/assets/asset_load_kit.h"
#include "services/settings/settings_records.h"

struct QualityConfigListAsset;
struct QualitySettingConfig;

class QualitySettingManager : public Singleton<QualitySettingManager>, public Tracked {
public:
    static constexpr const char* QUALITY_CONFIG_LIST_PATH =
        "Assets/InnerResources/QualitySettings/QualityConfigList.asset";

    void Initialize(Callback<void()> onLoaded);  // never calls back if the list of tiers is missing

    QualityTypeEnum CurrentQualityType() const { return mCurrentQualityConfigType; }
    // force: applies the tier even if it is already active.
    void ChangeQualitySetting(QualityTypeEnum tier, bool force);

    // Chooses the tier by the published list of devices, or else by the processor.
    QualityTypeEnum AutoSelectQualityType() const;
    static QualityTypeEnum TierOfProcessor(int score);
    std::optional<QualityTypeEnum> tierOfUnlistedDevice;  // if empty, the processor decides the tier
    int DeviceListVersion() const;

    // Applies the tier of the saved settings. Returns true if it has created or changed them.
    bool LoadQualitySetting(std::shared_ptr<CustomQualitySaveData>& block);
    void SaveQualitySettings(SystemConfigSaveData& record) const;

    bool ShouldUsePostProcess(QualityTypeEnum tier) const;  // pass QualityTypeEnum::Count for the saved tier

private:
    void LoadTiers(const QualityConfigListAsset& list, Callback<void()> onLoaded);
    std::shared_ptr<QualitySettingConfig>& Slot(QualityTypeEnum tier);

    AssetLoadKit mKit;
    int mMissingTiers = 0;
    std::array<std::shared_ptr<QualitySettingConfig>, static_cast<size_t>(QualityTypeEnum::Count)>
        mPredefinedQualitySettings;
    std::shared_ptr<QualitySettingConfig> mCurrentQualityConfig;
    QualityTypeEnum mCurrentQualityConfigType = QualityTypeEnum::Low;
};
