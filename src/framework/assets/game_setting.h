// The versions set by the build, from Resources/GameSetting.asset.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

struct ClientHotFixVersionInfo {
    uint32_t BigVersion = 0;
    uint32_t SubVersion = 0;
    uint32_t ScriptVersion = 0;
    uint32_t DataVersion = 0;
    uint32_t ResVersion = 0;
    uint32_t OnDemandResVersion = 0;
    FIELDS(BigVersion, SubVersion, ScriptVersion, DataVersion, ResVersion, OnDemandResVersion)
};

struct PlatformAppVersionConfig {
    int PlatformType = 0;
    uint32_t AppVersion = 0;
    FIELDS(PlatformType, AppVersion)
};

struct GameSettingAsset : DataAsset {
    static const GameSettingAsset& Instance();

    // Returns 0 if the build sets no version of the program.
    uint32_t CurrentPlatformAppVersion() const;

    std::vector<PlatformAppVersionConfig> PlatformAppVersionConfigs;
    ClientHotFixVersionInfo HotFixVersionInfo;
    FIELDS(PlatformAppVersionConfigs, HotFixVersionInfo)
};
