/*
 * Builds two lists of pointers to the manager singletons: 20 for initialisation and start, and 15
 * of these for the frame updates. The position in a list is the order of the calls, so moving an
 * entry changes the behaviour of the game.
 */
#include "startup/managers.h"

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
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/red_point/red_point_manager.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Expands the type list into one pointer for each type. A braced list is evaluated from left to
// right, so the Instance() calls happen in the written order too. Each type must convert to IMgr*.
template <class... Managers>
std::vector<IMgr*> InstancesOf() {
    return {&Managers::Instance()...};
}

}  // namespace

std::vector<IMgr*> AllManagers() {
    return InstancesOf<TimeManager, GyroManager, NotchScreenUIAdaptor, PlayerPrefsManager, SceneViewManager,
                       UIViewManager, UIWindowManager, NavigatorManager, SystemEventManager, BackstageDataManager,
                       PlatformStoreManager, ChatManager, RedPointManager, SceneLoadManager, ServiceManager,
                       TutorialManager, DownloadImageHelper, SystemConfigManager, VersionManager, NetworkManager>();
}

// TimeManager is first, so that timers fire before the messages of the same frame are handled.
std::vector<IMgr*> DrivenManagers() {
    // NetworkManager is second here but last in AllManagers, since the two orders are independent.
    // A new manager that needs frames must be entered in both lists.
    return InstancesOf<TimeManager, NetworkManager, UIWindowManager, UIViewManager, SceneViewManager, NavigatorManager,
                       SystemEventManager, ServiceManager, RedPointManager, BackstageDataManager, TutorialManager,
                       NotchScreenUIAdaptor, PlayerPrefsManager, ChatManager, PlatformStoreManager>();
}
