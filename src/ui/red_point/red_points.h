// The badges of one window, which are refreshed and removed together.
//
//     mRedPoints.Add<MailButtonRedPointController>(mailType, tab.m_RedPoint);  // in OnShow
//     mRedPoints.Clear();                                                      // in OnHide
#pragma once

#include "ui/red_point/red_point_manager.h"

class RedPoints {
public:
    template <class Controller, class... Args>
    Controller& Add(Args&&... args) {
        Controller& added = RedPointManager::Instance().Register<Controller>(std::forward<Args>(args)...);
        mControllers.emplace_back(&added);
        return added;
    }

    void Refresh() const {
        for (const auto& controller : mControllers)
            if (controller) controller->Refresh();
    }

    void Clear() {
        for (const auto& controller : std::exchange(mControllers, {}))
            if (controller) RedPointManager::Instance().Remove(*controller);
    }

private:
    std::vector<Ref<RedPointBaseController>> mControllers;  // the manager destroys them at logout
};
