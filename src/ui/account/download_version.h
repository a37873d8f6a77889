// The first window of the game. It asks the account server whether this client is supported, updates the assets, and
// then lets the player log in.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include "base/task.h"
#include "framework/assets/download.h"
#include "framework/assets/version_manager.h"
#include "ui/framework/ui_window.h"

namespace login {
class UI_Component_DownloadVersion;
}

class UIDownloadVersion : public WindowOf<login::UI_Component_DownloadVersion> {
private:
    void OnShow() override;
    void OnUpdate();

    Task<> SendLoginCheckRequest();
    void TakeCheckedVersion(const nlohmann::json& data);
    void TakeAddresses(const nlohmann::json& addresses);
    static ChannelVersionConfig ReadChannelConfig(const nlohmann::json& config);
    void ShowAnnouncement(const nlohmann::json& notice);

    Task<> UpdateVersion();
    // Returns whether the manifests have changed, or std::nullopt after an error.
    Task<std::optional<bool>> UpdateManifests(std::vector<std::string> names);
    Task<bool> DownloadBundles(std::vector<DownloadInfo> bundles);  // after an error, shows a message and returns false
    void ShowDownloadAppMessage();
    void ShowUpdateError(const std::string& what);
    void ShowProgress(const DownloadVersions& download);

    ChannelVersionConfig mChannelVersionConfig;
    std::string mAssetUpdateUrl;
    int64_t mLastDownloadedBytes = 0;
    double mLastSampleTime = 0;
};
