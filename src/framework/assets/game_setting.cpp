/*
 * Gives access to the settings asset of the build and registers its type under the name used for
 * reading it as text.
 */
#include "framework/assets/game_setting.h"

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"

const GameSettingAsset& GameSettingAsset::Instance() {
    return KeptAsset<GameSettingAsset>("Resources/GameSetting.asset");
}

uint32_t GameSettingAsset::CurrentPlatformAppVersion() const {
    constexpr int kGooglePlay = 101;
    uint32_t version = 0;
    // If several entries match, the last one wins; without a match the result stays 0.
    for (const auto& config : PlatformAppVersionConfigs)
        if (config.PlatformType == kGooglePlay) version = config.AppVersion;
    return version;
}

GATHERED(TextTypes& types) { types.AddRecord<GameSettingAsset>("GameSettingAsset"); }
