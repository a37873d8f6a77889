// All services, found by their class. Each is entered by the last line of its .cpp file:
//     SERVICE(MailService, 50)
// No service knows a window. What has to be shown whenever a service tells of it is entered beside the window:
//     GATHERED(ServiceManager&) {
//         auto& tower = Service<DoomTowerService>();
//         tower.OnFragmentsFound.Add(&tower, UIDoomTowerReceiveFragmentBox::Show);
//     }
#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "base/gathered.h"
#include "framework/manager_base.h"
#include "net/network_manager.h"
#include "services/service_base.h"

struct PlayerWaits;

struct ServiceFailure {   // of whatever else a service does
    std::string Command;  // what has failed, for the support
    int Code = 0;
    std::string TextKey;  // what the player reads
    std::string Details;  // for the support
};

class ServiceManager : public ManagerBase<ServiceManager> {
public:
    void Init() override;
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Null for a class that is not entered.
    template <class Service>
    Service* GetService() const {
        const auto found = mByClass.find(typeid(Service));
        return found == mByClass.end() ? nullptr : static_cast<Service*>(found->second);
    }

    // Binds the services of this server to its new connection.
    void InitSessionServices(ServerType server);
    void ClearServices(ServerType server);  // their handlers hear nothing more

    // What the player has to know of requests that no window has sent (player_waits.h): ui/common/ask_server.cpp shows
    // it.
    Event<const PlayerWaits*, bool> onPlayerWaits;                     // whether this wait begins or ends
    Event<uint16_t, protocol::RetCode, const std::string&> onRefusal;  // the answer's id, its code, a text key
    Event<const ServiceFailure&> onFailure;

private:
    std::vector<std::unique_ptr<ServiceBase>> mServices;
    std::unordered_map<std::type_index, ServiceBase*> mByClass;
};

// The one service of this class: Service<MailService>().DeleteReadMails()
template <class T>
T& Service() {
    return *ServiceManager::Instance().GetService<T>();
}

struct ServiceClass {
    int order;
    const std::type_info* type;
    ServiceBase* (*create)();
};

// Services with a lower order are created earlier and hear of the login earlier; equal ones go by their names.
#define SERVICE(Class, order)                                                                   \
    GATHERED(std::vector<ServiceClass>& classes) {                                              \
        classes.push_back({order, &typeid(Class), []() -> ServiceBase* { return new Class; }}); \
    }
