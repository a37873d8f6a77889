// The poster of a summoning event. SetData takes an ActivityInfo*. Not used yet.
#pragma once

#include "protocol/activity/activity_types.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_GachaSlapface_Main;
}

class UIGachaSlapfaceWindow : public WindowOf<lobby::UI_GachaSlapface_Main> {
public:
    void SetData(std::any data) override;
    void Hide() override;  // does nothing while the poster is loading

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
