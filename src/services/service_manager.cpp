#include "services/service_manager.h"

#include <algorithm>

#include "base/class_name.h"
#include "base/log.h"
#include "services/session_service.h"

void ServiceManager::Init() {
    if (mServices.empty()) AddServices(*this);
}

void ServiceManager::Add(int order, const std::type_info& type, std::unique_ptr<ServiceBase> service) {
    LogInfo("Register service:{}", ClassName(type));
    mByClass[type] = service.get();
    const auto next = std::ranges::upper_bound(mServices, order, {}, &Entry::order);
    mServices.insert(next, {order, std::move(service)});
}

void ServiceManager::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    for (const auto& entry : mServices) entry.service->InitOnLogin(answer);
}

void ServiceManager::ClearOnLogout() {
    for (const auto& entry : mServices) entry.service->ClearOnLogout();
}

void ServiceManager::InitSessionServices(ServerType server) {
    for (const auto& entry : mServices)
        if (auto* service = dynamic_cast<SessionService*>(entry.service.get()); service && service->Server() == server)
            service->Init();
}
