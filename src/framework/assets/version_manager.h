// The client's versions, and those that the account server requires.
#pragma once

#include <string>
#include <vector>

#include "base/event.h"
#include "framework/assets/game_setting.h"
#include "framework/manager_base.h"

struct ChannelVersionConfig {
    int ChannelType = 0;
    uint32_t TargetAppVersion = 0;  // newest version of the program
    uint32_t AppCurrVersion = 0;    // released version of the program
    uint32_t AppMinVersion = 0;     // older versions can't play
    uint32_t DataVersion = 0;
    uint32_t ResVersion = 0;
    uint32_t ScriptVersion = 0;
    std::string CdnUrl;
    std::string AppStoreUrl;
    std::string AdhocServerUrl;  // an alternative server for clients newer than the released version
    bool IsOpenAdhocServer = false;
    bool EnableFullDownload = true;
};

class VersionManager : public ManagerBase<VersionManager> {
public:
    void Init() override;

    const ClientHotFixVersionInfo& Version() const { return mVersion; }
    static uint32_t CurrentPlatformAppVersion() { return GameSettingAsset::Instance().CurrentPlatformAppVersion(); }
    std::string GetCodeVersionStr() const;
    std::string GetResVersionStr() const;
    std::string GetAppVersionStr() const;
    std::string GetClientVersionDesc() const;

    bool NeedToDownloadNewClient(const ChannelVersionConfig& version) const;
    std::vector<std::string> GetNeedUpdateManifests(const ChannelVersionConfig& version) const;

    // Call this after a successful check for updates.
    void UpdateAndSave(const ChannelVersionConfig& version);
    void Clear();

    Event<> OnVersionUpdated;

private:
    void Load();

    ClientHotFixVersionInfo mVersion;
};
