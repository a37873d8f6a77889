#include "startup/managers.h"

#include "framework/assets/version_manager.h"
#include "framework/download_image_helper.h"
#include "framework/gyro_manager.h"
#include "framework/notch_screen_ui_adaptor.h"
#include "framework/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "net/system_event_manager.h"
#include "scenes/scene_load_manager.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/service_manager.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"

namespace {

template <class... Managers>
std::vector<IMgr*> InstancesOf() {
    return {&Managers::Instance()...};
}

struct ManagerLists : Singleton<ManagerLists> {
    const std::vector<IMgr*> all = InstancesOf<
        TimeManager,
        GyroManager,
        NotchScreenUIAdaptor,
        PlayerPrefsManager,
        SceneLoadManager,
        SceneViewManager,
        UIViewManager,
        UIWindowManager,
        NavigatorManager,
        SystemEventManager,
        BackstageDataManager,
        DownloadImageHelper,
        VersionManager,
        ServiceManager,
        NetworkManager>();
    const std::vector<IMgr*> driven = InstancesOf<
        TimeManager,  // first: timers fire before the messages of the same frame are handled
        NetworkManager,
        UIWindowManager,
        UIViewManager,
        SceneViewManager,
        NavigatorManager,
        SystemEventManager,
        ServiceManager,
        BackstageDataManager,
        NotchScreenUIAdaptor,
        PlayerPrefsManager>();
};

}  // namespace

const std::vector<IMgr*>& AllManagers() { return ManagerLists::Instance().all; }
const std::vector<IMgr*>& DrivenManagers() { return ManagerLists::Instance().driven; }
