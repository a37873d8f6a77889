#include "startup/managers.h"

#include "framework/assets/version_manager.h"
#include "framework/player_prefs_manager.h"
#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "net/system_event_manager.h"

namespace {

template <class... Managers>
std::vector<IMgr*> InstancesOf() {
    return {&Managers::Instance()...};
}

struct ManagerLists : Singleton<ManagerLists> {
    const std::vector<IMgr*> all = InstancesOf<
        TimeManager,
        PlayerPrefsManager,
        SystemEventManager,
        VersionManager,
        NetworkManager>();
    const std::vector<IMgr*> driven = InstancesOf<
        TimeManager,  // first: timers fire before the messages of the same frame are handled
        NetworkManager,
        SystemEventManager,
        PlayerPrefsManager>();
};

}  // namespace

const std::vector<IMgr*>& AllManagers() { return ManagerLists::Instance().all; }
const std::vector<IMgr*>& DrivenManagers() { return ManagerLists::Instance().driven; }
