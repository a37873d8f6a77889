// All services, accessible by class. Each is registered by the last line of its .cpp file:
//     SERVICE(MailService, 50)
// Services do not know windows. A window that is shown on a service's event adds its listener in its own file:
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

struct ServiceFailure {
    std::string Command;  // name of the failed operation, for the support team
    int Code = 0;
    std::string TextKey;  // key of the text shown to the player
    std::string Details;  // more about the error, for the support team
};

class ServiceManager : public ManagerBase<ServiceManager> {
public:
    void Init() override;
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Null if the class is not registered.
    template <class Service>
    Service* GetService() const {
        const auto found = mByClass.find(typeid(Service));
        return found == mByClass.end() ? nullptr : static_cast<Service*>(found->second);
    }

    // Binds the services of this server to its new connection.
    void InitSessionServices(ServerType server);
    void ClearServices(ServerType server);  // removes the message handlers of this server's services

    // Services raise these events to show a busy indicator or an error. ui/common/ask_server.cpp shows them.
    Event<const PlayerWaits*, bool> onPlayerWaits;                     // true when this wait begins, false when it ends
    Event<uint16_t, protocol::RetCode, const std::string&> onRefusal;  // the answer's id, its code, a text key
    Event<const ServiceFailure&> onFailure;

private:
    std::vector<std::unique_ptr<ServiceBase>> mServices;
    std::unordered_map<std::type_index, ServiceBase*> mByClass;
};

// Returns the service of this class: Service<MailService>().DeleteReadMails()
template <class T>
T& Service() {
    return *ServiceManager::Instance().GetService<T>();
}

struct ServiceClass {
    int order;
    const std::type_info* type;
    ServiceBase* (*create)();
};

// Services with a lower order are created first, and notified of the login first. Equal ones are sorted by name.
#define SERVICE(Class, order)                                                                   \
    GATHERED(std::vector<ServiceClass>& classes) {                                              \
        classes.push_back({order, &typeid(Class), []() -> ServiceBase* { return new Class; }}); \
    }
