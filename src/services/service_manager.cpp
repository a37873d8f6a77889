/*
 * Creates the registered services once and passes logins, logouts and changes of connection on to
 * them in the order of their creation. mServices owns the services, while mByClass only points to
 * them for the lookup by class.
 */
#include "services/service_manager.h"

#include <algorithm>

#include "base/class_name.h"
#include "base/log.h"
#include "services/session_service.h"

void ServiceManager::Init() {
    if (!mServices.empty()) return;
    std::vector<ServiceClass> classes;
    RunGathered(classes);
    // Sorting by the pair makes the order among equal numbers repeatable: 40 comes before 50, and
    // two services with 50 follow their class names.
    std::ranges::sort(classes, {}, [](const ServiceClass& one) { return std::pair(one.order, ClassName(*one.type)); });
    for (const ServiceClass& one : classes) {
        LogInfo("Register service:{}", ClassName(*one.type));
        ServiceBase* const service = one.create();
        mServices.emplace_back(service);
        mByClass[*one.type] = service;
    }
    // Must come after the loop, because these functions look up services that have to exist by
    // then.
    RunGathered(*this);
}

void ServiceManager::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    for (const auto& service : mServices) service->InitOnLogin(answer);
}

void ServiceManager::ClearOnLogout() {
    for (const auto& service : mServices) {
        // Waiting tasks are stopped first, so none of them resumes with data that the next line
        // has cleared.
        if (auto* talking = dynamic_cast<SessionService*>(service.get())) talking->StopWaiting();
        service->ClearOnLogout();
    }
}

void ServiceManager::ClearServices(ServerType server) {
    for (const auto& entry : mServices)
        if (auto* service = dynamic_cast<SessionService*>(entry.get()); service && service->Server() == server)
            service->Clear();
}

void ServiceManager::InitSessionServices(ServerType server) {
    ClearServices(server);
    for (const auto& entry : mServices)
        if (auto* service = dynamic_cast<SessionService*>(entry.get()); service && service->Server() == server)
            service->Init();
}
