// All services, found by their class. services_table.cpp lists them.
#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "framework/manager_base.h"
#include "net/network_manager.h"
#include "services/service_base.h"

class ServiceManager : public ManagerBase<ServiceManager> {
public:
    void Init() override;
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // For the table. Services with a lower order are created earlier and hear of the login earlier.
    template <class Service>
    void Add(int order) {
        Add(order, typeid(Service), std::make_unique<Service>());
    }

    // Null for a class that the table lacks.
    template <class Service>
    Service* GetService() const {
        const auto found = mByClass.find(typeid(Service));
        return found == mByClass.end() ? nullptr : static_cast<Service*>(found->second);
    }

    // Binds the services of this server to its new connection.
    void InitSessionServices(ServerType server);

private:
    struct Entry {
        int order;
        std::unique_ptr<ServiceBase> service;
    };

    void Add(int order, const std::type_info& type, std::unique_ptr<ServiceBase> service);

    std::vector<Entry> mServices;
    std::unordered_map<std::type_index, ServiceBase*> mByClass;
};

void AddServices(ServiceManager& services);
