// The poster of a summons activity: a tap on it leads to the pool. Its data is an ActivityInfo*. No screen opens it.
#pragma once

#include "protocol/activity/activity_types.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_GachaSlapface_Main;
}

class UIGachaSlapfaceWindow : public WindowOf<lobby::UI_GachaSlapface_Main> {
public:
    void SetData(std::any data) override;
    void Hide() override;  // not while the poster loads

private:
    void Init() override;
    void OnShow() override;
    void SetWaiting(bool waiting);
    void OnPosterLoaded();
    void OnPosterClick();

    protocol::ActivityType mActivityType = protocol::AtNone;
    int mActivityId = 0;
    bool mWaiting = false;
};
