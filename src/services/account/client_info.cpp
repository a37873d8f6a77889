/*
 * Fills the client details of a login message from the session, the analytics, the version manager
 * and the device.
 */
#include "services/account/client_info.h"

#include "base/names.h"
#include "engine/device.h"
#include "framework/assets/version_manager.h"
#include "framework/settings/global_define.h"
#include "net/socket_session.h"
#include "platform/platform_manager.h"
#include "platform/system_information.h"
#include "protocol/player/client_info_data.pb.h"
#include "services/analytics/track_analysis_manager.h"

void InitializeClientInfo(protocol::ClientInfo& info, const std::string& account) {
    // Each call replaces the session id, so a second call for the same login would change it.
    info.set_session(SocketSession::RefreshSessionId());
    info.set_distinct(TrackAnalysisManager::Instance().DistinctId());
    info.set_codename(GlobalDefine::SERVER_CODE_NAME);
    info.set_acct(account);
    // mutable_dev_info creates the nested message if it is absent. The reference writes directly
    // into info, so nothing has to be copied back.
    protocol::DevInfo& device = *info.mutable_dev_info();
    device.set_device_id(TrackAnalysisManager::Instance().DeviceId());
    device.set_os(SystemInformation::Instance().OperationSystem);
    device.set_os_ver(OperatingSystem());
    device.set_device_model(DeviceModel());
    device.set_app_version(VersionManager::Instance().GetCodeVersionStr());
    device.set_res_version(VersionManager::Instance().GetResVersionStr());
    device.set_zone_offset(DeviceUtcOffsetHours());
    // Without a login platform, the channel is left as it is in the message.
    if (const ThirdPlatform* platform = PlatformManager::Instance().LoginPlatform())
        device.set_channel(ChannelName(platform->ChannelType));
    // Unlike the channel above, this does not depend on the login platform.
    device.set_download_channel(EnumName(EChannelType::GooglePlay));
}
