#include "startup/game_entry.h"

#include "base/gathered.h"
#include "base/log.h"
#include "config/system_config.h"
#include "framework/assets/version_manager.h"
#include "framework/device/gyro_manager.h"
#include "framework/device/notch_screen_ui_adaptor.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "net/system_event_manager.h"
#include "scenes/scene_load_manager.h"
#include "services/chat/chat_manager.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/download_image_helper.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"
#include "startup/hotfix_game_start.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/red_point/red_point_manager.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

template <class... Managers>
std::vector<IMgr*> InstancesOf() {
    return {&Managers::Instance()...};
}

// In the order in which they are initialised, and then started.
std::vector<IMgr*> AllManagers() {
    return InstancesOf<TimeManager, GyroManager, NotchScreenUIAdaptor, PlayerPrefsManager, SceneViewManager,
                       UIViewManager, UIWindowManager, NavigatorManager, SystemEventManager, BackstageDataManager,
                       PlatformStoreManager, ChatManager, RedPointManager, SceneLoadManager, ServiceManager,
                       TutorialManager, DownloadImageHelper, SystemConfigManager, VersionManager, NetworkManager>();
}

}  // namespace

void BDLauncherBridge::Start() {
    const std::vector<IMgr*> managers = AllManagers();
    LogInfo("管理器数量 ={}", managers.size());
    RunGathered(UIWindowManager::Instance());
    RunGathered(SceneLoadManager::Instance());
    RunGathered(SceneViewManager::Instance());
    SystemConfig::Initialize();
    for (IMgr* manager : managers) manager->Init();
    LogInfo("管理器初始化完成!");
    HotfixGameStart::Instance().Start();
    LogInfo("游戏生命周期准备完毕!");
    for (IMgr* manager : managers) manager->Start();
    LogInfo("管理器开始工作!");
}
