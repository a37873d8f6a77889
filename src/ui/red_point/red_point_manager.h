// Owns the badges of all screens between login and logout.
//
//     RedPointManager::Instance().Register<MailAndTempBagRedPointController>(m_RedPoint);
#pragma once

#include "framework/manager_base.h"
#include "ui/red_point/red_point_base_controller.h"

class RedPointManager : public ManagerBase<RedPointManager> {
public:
    template <class Controller, class... Args>
    Controller& Register(Args&&... args) {
        auto controller = std::make_unique<Controller>(std::forward<Args>(args)...);
        Controller& registered = *controller;
        Register(std::move(controller));
        return registered;
    }
    void Remove(RedPointBaseController& controller);

    // Returns null if there is no controller with this name, or it is not a T.
    template <class T>
    T* Get(const std::string& name) const {
        return dynamic_cast<T*>(Find(name));
    }

    void ClearOnLogout() override;

private:
    void Register(std::unique_ptr<RedPointBaseController> controller);
    RedPointBaseController* Find(const std::string& name) const;

    std::vector<std::unique_ptr<RedPointBaseController>> mRedPointControllerList;
};
