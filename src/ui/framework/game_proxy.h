// Connects a window to the services, and listens to them while it is visible.
#pragma once

#include <any>
#include <string>
#include <utility>

#include "base/tracked.h"

class GameProxy : public Tracked {
public:
    explicit GameProxy(std::string name) : ProxyName(std::move(name)) {}
    virtual ~GameProxy() = default;
    virtual void SetData(std::any data) { Data = std::move(data); }
    virtual void Init() {}
    virtual void OnViewShow() { RegisterMessageOnShow(); }
    virtual void OnViewHide() { UnregisterMessageOnHide(); }
    virtual void RegisterMessageOnShow() {}
    virtual void UnregisterMessageOnHide() {}

    const std::string ProxyName;
    std::any Data;
};
