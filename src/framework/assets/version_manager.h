// The versions that the client has, and what it needs according to the account server.
#pragma once

#include <string>
#include <vector>

#include "base/event.h"
#include "framework/assets/game_setting.h"
#include "framework/manager_base.h"

// What the account server asks of a client.
struct ChannelVersionConfig {
    int ChannelType = 0;
    uint32_t TargetAppVersion = 0;  // the newest one
    uint32_t AppCurrVersion = 0;    // the released one
    uint32_t AppMinVersion = 0;     // older ones may not play
    uint32_t DataVersion = 0;
    uint32_t ResVersion = 0;
    uint32_t ScriptVersion = 0;
    std::string CdnUrl;
    std::string AppStoreUrl;
    std::string AdhocServerUrl;  // another server to ask, for clients newer than the released one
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
    std::string GetClientVersionDesc() const;  // as the player sees it

    bool NeedToDownloadNewClient(const ChannelVersionConfig& version) const;
    std::vector<std::string> GetNeedUpdateManifests(const ChannelVersionConfig& version) const;

    // After a passed check: what is installed now counts.
    void UpdateAndSave(const ChannelVersionConfig& version);
    void Clear();

    Event<> OnVersionUpdated;

private:
    void Load();

    ClientHotFixVersionInfo mVersion;
};
