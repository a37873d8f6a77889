// The version check: the first window of the game. It asks the account server whether this client may go on, brings the
// assets up to date, and then lets the player log in.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <string>
#include <vector>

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
    void TakeVersion(const nlohmann::json& answer);
    void TakeAddresses(const nlohmann::json& addresses);
    static ChannelVersionConfig ReadChannelConfig(const nlohmann::json& config);
    void ShowAnnouncement(const nlohmann::json& notice);

    Task<> UpdateVersion();
    Task<std::optional<bool>> UpdateManifests(std::vector<std::string> manifests);
    Task<> DownloadBundles(std::vector<DownloadInfo> bundles);
    void ShowDownloadAppMessage();
    void ShowUpdateError(const std::string& what);
    void ShowProgress(const DownloadVersions& download);

    ChannelVersionConfig mChannelVersionConfig;
    std::string mAssetUpdateUrl;
    int64_t mLastDownloadedBytes = 0;
    double mLastSampleTime = 0;
};
